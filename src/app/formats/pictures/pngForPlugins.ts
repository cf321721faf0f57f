/*
 * Wraps the byte-based PNG functions for callers that hold text, and puts them on the editor class
 * when the module is loaded.
 */
import { fromBase64, toBase64 } from '../../../core/io/base64';
import { Editor } from '../../../editor/ui/Editor';
import { addToPng, updateCRC } from './pngChunks';

/** The same as `addToPng` for plug-ins, which give a data URI or Base64. */
function writeGraphModelToPng(
  data: string,
  type: string,
  key: string,
  value: string | number,
  error?: (() => void) | null,
): string | undefined {
  // Without a comma the index is -1, so the text is taken from 0, as plain Base64.
  const bytes = addToPng(fromBase64(data.substring(data.indexOf(',') + 1)), type, key, value, error);
  // Undefined is passed on when no image data was found.
  return bytes && `data:image/png;base64,${toBase64(bytes)}`;
}

declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    let updateCRC: (crc: number, data: string) => number;
    let writeGraphModelToPng: (
      data: string,
      type: string,
      key: string,
      value: string | number,
      error?: (() => void) | null,
    ) => string | undefined;
  }
}
Object.assign(Editor, { updateCRC, writeGraphModelToPng });
