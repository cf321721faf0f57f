import { qzResources } from '../../core/util/qzResources';
import { createDialogTitle } from '../../editor/ui/dialogParts';
import type { App } from '../App/App';
import { storageServices } from '../storage/services';
import { createIcon } from './elements';

/** Asks the user to sign in to a storage. A click is needed: browsers open the service's window only then. */
export class AuthDialog {
  readonly container = document.createElement('div');

  /** `peer` is the client of the storage; `fn` gets whether the sign-in is to be remembered. */
  constructor(editorUi: App, peer: unknown, showRememberOption: boolean, fn: (remember: boolean) => void) {
    const service = storageServices.find(({ client }) => peer && editorUi[client] === peer);
    const name = service ? editorUi.getTitleForService(service.mode) : 'Unknown';
    this.container.className = 'geBtnDialog';
    const text = document.createElement('p');
    text.textContent = qzResources.get('authorizeThisAppIn', [name]);
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBigButton';
    if (service) button.append(createIcon(service.logo));
    button.append(qzResources.get('authorize'));
    const option = document.createElement('p');
    const remember = showRememberOption ? editorUi.addCheckbox(option, qzResources.get('rememberMe'), true) : null;
    button.addEventListener('click', () => fn(!!remember?.checked));
    this.container.append(createDialogTitle(qzResources.get('authorizationRequired')), text, button, option);
  }
}
