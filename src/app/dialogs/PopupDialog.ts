import { qzResources } from '../../core/util/qzResources';
import { createDialogButton } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

type Action = (() => void) | null;

/** Tells that the browser has opened no new window, and offers to open it by this click, or to go on in this one. */
export class PopupDialog {
  readonly container = document.createElement('div');

  /** `pre` runs before the address is opened, `fallback` in place of that. */
  constructor(editorUi: EditorUi, url: string, pre?: Action, fallback?: Action, hideDialog = true) {
    const message = document.createElement('p');
    message.textContent = qzResources.get('allowPopups');
    const createButton = (key: string, action: () => void): HTMLButtonElement =>
      createDialogButton(qzResources.get(key), () => {
        if (hideDialog) editorUi.hideDialog();
        action();
      });
    const other = createButton('openInNewWindow', () => {
      pre?.();
      // The new window takes the document from this one.
      editorUi.openLink(url, '_blank', true);
    });
    other.classList.add('gePrimaryBtn');
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(
      createButton('openInThisWindow', () => fallback?.()),
      other,
    );
    this.container.append(message, buttons);
  }
}
