import type { EditorUi } from '../../editor/ui/EditorUi';
import { readContent } from './fileContents';

/** Lets a text area show the text of a file that is dropped on it. The window would open that as a document. */
export function takeDroppedFiles(ui: EditorUi, textarea: HTMLTextAreaElement): void {
  const show = (text: string): void => {
    textarea.value = text;
  };
  for (const name of ['dragover', 'drop'] as const) {
    textarea.addEventListener(name, event => {
      if (!event.dataTransfer?.types.includes('Files')) return;
      event.preventDefault();
      event.stopPropagation();
      const [file] = event.dataTransfer.files;
      if (name === 'drop' && file) readContent(file).then(show, error => ui.handleError(error));
    });
  }
}
