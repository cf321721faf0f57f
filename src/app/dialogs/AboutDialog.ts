/*
 * Builds the content of the dialog that names the program, its version and that of the graph
 * library beneath it. The constructor does all the work but shows nothing: whoever creates the
 * dialog has to open its container, while the close button hides it through the editor's user
 * interface.
 */
import { qzClient } from '../../core/util/qzClient';
import { qzResources } from '../../core/util/qzResources';
import { createDialogButton, createDialogTitle } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';

/** Which program this is, in which version. */
export class AboutDialog {
  readonly container = document.createElement('div');

  constructor(editorUi: EditorUi) {
    this.container.className = 'geAboutDialog';
    const logo = document.createElement('img');
    logo.src = `${IMAGE_PATH}/kestle.svg`;
    // The empty text marks the logo as decoration, so screen readers pass over it; the title
    // already names the program.
    logo.alt = '';
    const version = document.createElement('p');
    version.textContent = qzResources.get('versionNumber', [EditorUi.VERSION]);
    const core = document.createElement('p');
    core.className = 'geDialogHint';
    core.textContent = `Powered by qzGraph ${qzClient.VERSION}`;
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const close = createDialogButton(qzResources.get('close'), () => editorUi.hideDialog());
    close.classList.add('gePrimaryBtn');
    buttons.append(close);
    const title = createDialogTitle(`${qzResources.get('about')} ${Editor.appName}`);
    this.container.append(title, logo, version, core, buttons);
  }
}
