import type { EditorUi } from '../../editor/ui/EditorUi';
import { EmbedDialog } from './EmbedDialog';

/** Shows a text that users take with them. `preview` opens what it makes of another page. */
export function offerText(ui: EditorUi, title: string, text: string, preview?: () => void): void {
  const dialog = new EmbedDialog(ui, text, null, null, preview, title);
  ui.openDialog(dialog.container, { width: 450, height: 240 });
  dialog.init();
}
