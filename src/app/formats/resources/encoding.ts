import { toBase64 } from '../../../core/io/base64';
import { Editor } from '../../../editor/ui/Editor';
import { readCsvFields } from './csvFields';

const statics = {
  /** Base64 of a text that holds a byte in the low 8 bits of every character, as binary answers do. */
  base64Encode(text: string): string {
    const bytes = new Uint8Array(text.length);
    for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
    return toBase64(bytes);
  },
};

const csvToArray = (text: string, separator?: string): string[] => (text ? readCsvFields(text, separator).fields : []);

declare module '../../../editor/ui/Editor/Editor' {
  interface Editor {
    csvToArray: typeof csvToArray;
  }
  namespace Editor {
    let base64Encode: (typeof statics)['base64Encode'];
  }
}
Object.assign(Editor, statics);
Editor.prototype.csvToArray = csvToArray;
