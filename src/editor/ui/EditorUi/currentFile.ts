import { extend, feature } from '../../../core/compose';
import { EditorUi } from './EditorUi';

const currentFile = feature<EditorUi>()({
  /** The file of the open document, or null. */
  getCurrentFile(): any {
    return this.currentFile;
  },

  setCurrentFile(file: any): void {
    this.currentFile = file;
  },
});

type CurrentFile = typeof currentFile;
declare module './EditorUi' {
  interface EditorUi extends CurrentFile {}
}
extend(EditorUi, currentFile);
