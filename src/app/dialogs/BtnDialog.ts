import { qzResources } from '../../core/util/qzResources';
import { createDialogTitle } from '../../editor/ui/dialogParts';
import type { App } from '../App/App';
import { storageServices } from '../storage/services';
import { createIcon } from './elements';

/** Tells that the user has signed in to a storage, and goes on with what needed it: browsers want a click for that. */
export class BtnDialog {
  readonly container = document.createElement('div');

  /** `peer` is the client of the storage. */
  constructor(editorUi: App, peer: unknown, btnLbl: string, fn: () => void) {
    const service = storageServices.find(({ client }) => peer && editorUi[client] === peer);
    const name = service ? editorUi.getTitleForService(service.mode) : 'Unknown';
    this.container.className = 'geBtnDialog';
    const text = document.createElement('p');
    text.textContent = qzResources.get('authorizedIn', [name], 'You are now authorized in {1}');
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBigButton';
    if (service) button.append(createIcon(service.logo));
    button.append(btnLbl);
    button.addEventListener('click', fn);
    this.container.append(createDialogTitle(qzResources.get('done')), text, button);
  }
}
