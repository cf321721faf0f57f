/*
 * Builds the content of a dialog about one storage: a title, a sentence that names the storage,
 * and a button with its logo that runs the caller's action. The caller has to show the returned
 * element.
 */
import { createDialogTitle } from '../../editor/ui/dialogParts';
import type { App } from '../App/App';
import { storageServices } from '../storage/services';
import { createIcon } from './elements';

interface ServiceMessage {
  title: string;
  getText: (serviceName: string) => string;
  button: string;
  run: () => void;
}

/** Says something about the storage that `peer` is the client of, above a button with its logo. */
export function createServiceMessage(ui: App, peer: unknown, message: ServiceMessage): HTMLElement {
  // Without the check of `peer`, a missing one could equal the field of a client that is missing
  // too, and the message would name that storage. With no match the name is 'Unknown' and the
  // button has no logo.
  const service = storageServices.find(({ client }) => peer && ui[client] === peer);
  const container = document.createElement('div');
  container.className = 'geBtnDialog';
  const text = document.createElement('p');
  text.textContent = message.getText(service ? ui.getTitleForService(service.mode) : 'Unknown');
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geBigButton';
  if (service) button.append(createIcon(service.logo));
  button.append(message.button);
  button.addEventListener('click', message.run);
  container.append(createDialogTitle(message.title), text, button);
  return container;
}
