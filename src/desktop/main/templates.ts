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
const getAddress = (file: string): string => escapeAttribute(pathToFileURL(file).href);

const entryPattern = /<clibs[\s>].*?<\/clibs>|<template\s[^>]*>(?:\s*<\/template>)?/gs;
const readAddress = (entry: string): string => /^<template\s(?:[^>]*\s)?url="([^"]*)"/.exec(entry)?.[1] ?? '';
/** Templates of the program lie beside its pages. The user's own have whole addresses. */
const isOfProgram = (entry: string): boolean => /^(?![a-z]+:)./.test(readAddress(entry));
const isOwn = (entry: string): boolean => entry.includes('section="custom"');

function withEntries(index: string, entries: string[]): string {
  const end = index.lastIndexOf('</');
  return index.slice(0, end) + entries.map(entry => `  ${entry}\n`).join('') + index.slice(end);
}

function withFile(index: string, file: string): string {
  const url = getAddress(file);
  if (index.includes(`url="${url}"`)) return index;
  const title = escapeAttribute(path.basename(file, path.extname(file)));
  return withEntries(index, [`<template url="${url}" section="custom" title="${title}" />`]);
}

const readBundledIndex = (): string =>
  fs.existsSync(bundledIndex) ? fs.readFileSync(bundledIndex, 'utf8') : '<templates></templates>';

/**
 * An index keeps the program's templates of the version that has begun it, and the user's ones that were there. They give
 * way to those that there are now; only what lies elsewhere is known from the index alone. A list that somebody has made of
 * other sections stays as it is.
 */
function bringUpToDate(index: string): string {
  const entries = index.match(entryPattern) ?? [];
  const added = entries.filter(entry => !isOfProgram(entry));
  if (added.length === entries.length && !added.every(isOwn)) return index;
  const folder = getTemplatesDir();
  const files = fs.readdirSync(folder).filter(name => name !== 'index.xml');
  const addresses = files.map(name => getAddress(path.join(folder, name)));
  const isThere = (entry: string): boolean => {
    const address = readAddress(entry);
    return path.posix.dirname(address) !== getAddress(folder) || addresses.includes(address);
  };
  const own = files.filter(name => name.endsWith('.xml')).map(name => path.join(folder, name));
  return own.reduce(withFile, withEntries(readBundledIndex(), added.filter(isThere)));
}

const createIndex = (): string => bringUpToDate('');

/** The user's index, which replaces the bundled one; null when there is none. */
export function readTemplatesIndex(): string | null {
  if (!fs.existsSync(indexFile())) return null;
  const index = fs.readFileSync(indexFile(), 'utf8');
  return isWholeMarkup(index) ? bringUpToDate(index) : createIndex();
}

/** A template that would take the place of the list gets another name. */
function keepOffIndex(file: string): string {
  const isIndex = path.resolve(file).toLowerCase() === indexFile().toLowerCase();
  return isIndex ? path.join(getTemplatesDir(), `${path.basename(file, path.extname(file))} 1.xml`) : file;
}

/** Saves a diagram as a template; false when the user cancels. */
export async function showSaveDialogTemplate(
  window: AppWindow,
  data: string,
  name: string,
  title: string,
): Promise<boolean> {
  if (!checkFileContent(data)) throw new Error('Invalid file data');
  const chosen = await showSaveDialog(window, {
    title,
    defaultPath: path.join(getTemplatesDir(), path.basename(name)),
    filters: [{ name: 'XML', extensions: ['xml'] }],
  });
  if (!chosen) return false;
  const file = keepOffIndex(chosen);
  writeWholeSync(file, data);
  writeWholeSync(indexFile(), withFile(readTemplatesIndex() ?? createIndex(), file));
  return true;
}
