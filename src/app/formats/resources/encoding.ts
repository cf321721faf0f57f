import { toBase64 } from '../../../core/io/base64';
import { Editor } from '../../../editor/ui/Editor';

const statics = {
  /** Base64 of a text that holds a byte in the low 8 bits of every character, as binary answers do. */
  base64Encode(text: string): string {
    const bytes = new Uint8Array(text.length);
    for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
    return toBase64(bytes);
  },
};

/** The fields of one line of separated values. Quotes inside quoted fields are doubled. */
function csvToArray(text: string, separator = ','): string[] {
  if (!text) return [];
  const fields = [''];
  let isQuoted = false;
  let previous = '';
  for (const character of text) {
    if (character === '"') {
      if (!isQuoted && previous === '"') fields[fields.length - 1] += character;
      isQuoted = !isQuoted;
    } else if (character === separator && !isQuoted) {
      fields.push('');
      previous = '';
      continue;
    } else {
      fields[fields.length - 1] += character;
    }
    previous = character;
  }
  return fields;
}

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
