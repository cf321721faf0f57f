import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { getAppDataFolder } from '../platform/folders';
import { showSaveDialog } from '../platform/nativeDialogs';
import { checkFileContent } from './fileContent';

/** The user's own templates, with an index of the form that the new-diagram dialog reads. */

export function getTemplatesDir(): string {
  const folder = path.join(getAppDataFolder(), 'templates');
  fs.mkdirSync(folder, { recursive: true });
  return folder;
}

const indexFile = (): string => path.join(getTemplatesDir(), 'index.xml');

/** The user's index, which replaces the bundled one; null when there is none. */
export function readTemplatesIndex(): Buffer | null {
  try {
    return fs.readFileSync(indexFile());
  } catch {
    return null;
  }
}

const escapeAttribute = (text: string): string => text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`);

/** The index grows from the one that comes with the program, so that its templates stay on offer. */
function addToIndex(file: string, bundledIndex: string): void {
  const index =
    readTemplatesIndex()?.toString() ??
    (fs.existsSync(bundledIndex) ? fs.readFileSync(bundledIndex, 'utf8') : '<templates></templates>');
  const url = escapeAttribute(pathToFileURL(file).href);
  if (index.includes(`url="${url}"`)) return;
  const title = escapeAttribute(path.basename(file, path.extname(file)));
  const entry = `  <template url="${url}" section="custom" title="${title}" />\n`;
  const end = index.lastIndexOf('</');
  if (end < 0) throw new Error('The templates index is damaged');
  fs.writeFileSync(indexFile(), index.slice(0, end) + entry + index.slice(end));
}

/** Saves a diagram as a template; false when the user cancels. */
export async function showSaveDialogTemplate(data: string, title: string): Promise<boolean> {
  if (!checkFileContent(data)) throw new Error('Invalid file data');
  const file = await showSaveDialog({
    defaultPath: path.join(getTemplatesDir(), path.basename(title)),
    filters: [{ name: 'XML', extensions: ['xml'] }],
  });
  if (!file) return false;
  fs.writeFileSync(file, data);
  addToIndex(file, path.join(import.meta.dirname, '..', 'webapp', 'templates', 'index.xml'));
  return true;
}
