import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { SaveDialog } from './SaveDialog';

/** Exports go to any place that this window can reach. */
EditorUi.prototype.askForPlace = function (filename, disabledModes, save, content) {
  const use = (input: HTMLInputElement, mode: string, folderId?: string | null): void => {
    this.hideDialog();
    save(input.value, mode, folderId);
  };
  const { data = null, mimeType = 'application/pdf', base64Encoded = false } = content ?? {};
  const dialog = new SaveDialog(this as unknown as App, filename, use, disabledModes, data, mimeType, base64Encoded);
  this.openDialog(dialog.container, { width: 420, closable: false });
  dialog.init();
};

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Exports can be shown in windows of their own. */
    let popupsAllowed: boolean;
  }
}
Editor.popupsAllowed = true;
