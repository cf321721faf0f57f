/*
 * Gives the window one accessor pair for its open document; setting replaces the reference and
 * does nothing else, so callers handle the previous file themselves.
 */
import { extend, feature } from '../../../core/compose';
import { type DocumentFile, EditorUi } from './EditorUi';

const currentFile = feature<EditorUi>()({
  /** The file of the open document, or null. */
  getCurrentFile(): DocumentFile | null {
    return this.currentFile;
  },

  setCurrentFile(file: DocumentFile | null): void {
    this.currentFile = file;
  },
});

type CurrentFile = typeof currentFile;
declare module './EditorUi' {
  interface EditorUi extends CurrentFile {}
}
extend(EditorUi, currentFile);
