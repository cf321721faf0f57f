import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import { createServiceMessage } from './serviceMessage';

/** Asks the user to sign in to a storage. A click is needed: browsers open the service's window only then. */
export class AuthDialog {
  readonly container: HTMLElement;

  /** `peer` is the client of the storage; `fn` gets whether the sign-in is to be remembered. */
  constructor(editorUi: App, peer: unknown, showRememberOption: boolean, fn: (remember: boolean) => void) {
    const option = document.createElement('p');
    const remember = showRememberOption ? editorUi.addCheckbox(option, qzResources.get('rememberMe'), true) : null;
    this.container = createServiceMessage(editorUi, peer, {
      title: qzResources.get('authorizationRequired'),
      getText: name => qzResources.get('authorizeThisAppIn', [name]),
      button: qzResources.get('authorize'),
      run: () => fn(!!remember?.checked),
    });
    this.container.append(option);
  }
}
