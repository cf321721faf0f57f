/*
 * Turns a byte count into short text in steps of 1024 and installs the function on EditorUi.
 */
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const units = ['B', 'KB', 'MB', 'GB'];

/** A number of bytes as people read it. */
function formatFileSize(size: number): string {
  // The clamp keeps 0, whose logarithm is -Infinity, in B, and 1024 GB or more in GB; 1536 gives
  // power 1, so 1.5 KB.
  const power = Math.max(0, Math.min(units.length - 1, Math.floor(Math.log(size) / Math.log(1024))));
  const value = size / 1024 ** power;
  return `${value.toLocaleString(qzLanguage, { maximumFractionDigits: value < 10 ? 1 : 0 })} ${units[power]}`;
}

declare module '../../editor/ui/EditorUi/EditorUi' {
  namespace EditorUi {
    let formatFileSize: (size: number) => string;
  }
}
EditorUi.formatFileSize = formatFileSize;
