import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import type { AppWindow } from '../platform/AppWindow';
import { getAppDataFolder } from '../platform/folders';
import { showSaveDialog } from '../platform/nativeDialogs';
import { checkFileContent } from './fileContent';
import { writeWholeSync } from './wholeFiles';

/** The user's own templates, with an index of the form that the new-diagram dialog reads. */

export function getTemplatesDir(): string {
  const folder = path.join(getAppDataFolder(), 'templates');
  fs.mkdirSync(folder, { recursive: true });
  return folder;
}

const indexFile = (): string => path.join(getTemplatesDir(), 'index.xml');
const bundledIndex = path.join(import.meta.dirname, '..', 'webapp', 'templates', 'index.xml');

const escapeAttribute = (text: string): string => text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`);

function withEntry(index: string, file: string): string {
  const url = escapeAttribute(pathToFileURL(file).href);
  if (index.includes(`url="${url}"`)) return index;
  const title = escapeAttribute(path.basename(file, path.extname(file)));
  const entry = `  <template url="${url}" section="custom" title="${title}" />\n`;
  const end = index.lastIndexOf('</');
  return index.slice(0, end) + entry + index.slice(end);
}

const readBundledIndex = (): string =>
  fs.existsSync(bundledIndex) ? fs.readFileSync(bundledIndex, 'utf8') : '<templates></templates>';

/** Grows from the list that comes with the program, so that its templates stay on offer. */
function createIndex(): string {
  const own = fs.readdirSync(getTemplatesDir()).filter(name => name.endsWith('.xml') && name !== 'index.xml');
  return own.map(name => path.join(getTemplatesDir(), name)).reduce(withEntry, readBundledIndex());
}

const entryPattern = /<clibs[\s>].*?<\/clibs>|<template\s[^>]*>(?:\s*<\/template>)?/gs;
/** Templates of the program lie beside its pages. The user's own have whole addresses. */
const isOfProgram = (entry: string): boolean => /^<template\s(?:.*\s)?url="(?![a-z]+:)/s.test(entry);
const isOwn = (entry: string): boolean => entry.includes('section="custom"');

/**
 * An index keeps the program's templates of the version that has begun it, or none of them. They give way to those that
 * there are now. A list that somebody has made of other sections alone stays as it is.
 */
function withBundledTemplates(index: string): string {
  const entries = index.match(entryPattern) ?? [];
  const added = entries.filter(entry => !isOfProgram(entry));
  if (added.length === entries.length && !added.every(isOwn)) return index;
  const bundled = readBundledIndex();
  const end = bundled.lastIndexOf('</');
  return `${bundled.slice(0, end)}${added.map(entry => `  ${entry}\n`).join('')}${bundled.slice(end)}`;
}

/** The user's index, which replaces the bundled one; null when there is none. */
export function readTemplatesIndex(): string | null {
  if (!fs.existsSync(indexFile())) return null;
  const index = fs.readFileSync(indexFile(), 'utf8');
  return isWholeMarkup(index) ? withBundledTemplates(index) : createIndex();
}

/** Saves a diagram as a template; false when the user cancels. */
export async function showSaveDialogTemplate(
  window: AppWindow,
  data: string,
  name: string,
  title: string,
): Promise<boolean> {
  if (!checkFileContent(data)) throw new Error('Invalid file data');
  const file = await showSaveDialog(window, {
    title,
    defaultPath: path.join(getTemplatesDir(), path.basename(name)),
    filters: [{ name: 'XML', extensions: ['xml'] }],
  });
  if (!file) return false;
  writeWholeSync(file, data);
  writeWholeSync(indexFile(), withEntry(readTemplatesIndex() ?? createIndex(), file));
  return true;
}
