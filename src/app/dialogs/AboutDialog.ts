import { qzResources } from '../../core/util/qzResources';
import { createDialogButton, createDialogTitle } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';

/** Which program this is, in which version. */
export class AboutDialog {
  readonly container = document.createElement('div');

  constructor(editorUi: EditorUi) {
    this.container.className = 'geAboutDialog';
    const version = document.createElement('p');
    version.textContent = qzResources.get('versionNumber', [EditorUi.VERSION]);
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const close = createDialogButton(qzResources.get('close'), () => editorUi.hideDialog());
    close.classList.add('gePrimaryBtn');
    buttons.append(close);
    this.container.append(createDialogTitle(`${qzResources.get('about')} ${Editor.appName}`), version, buttons);
  }
}
