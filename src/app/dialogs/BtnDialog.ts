import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import { createServiceMessage } from './serviceMessage';

/** Tells that the user has signed in to a storage, and goes on with what needed it: browsers want a click for that. */
export class BtnDialog {
  readonly container: HTMLElement;

  /** `peer` is the client of the storage. */
  constructor(editorUi: App, peer: unknown, btnLbl: string, fn: () => void) {
    this.container = createServiceMessage(editorUi, peer, {
      title: qzResources.get('done'),
      getText: name => qzResources.get('authorizedIn', [name], 'You are now authorized in {1}'),
      button: btnLbl,
      run: fn,
    });
  }
}
