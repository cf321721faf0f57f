import { extend, feature } from '../../core/compose';
import { Editor } from '../ui/Editor';
import { createCells } from './createCells';
import type { PaletteEntry } from './paletteTypes';
import { type EntryFunction, Sidebar } from './Sidebar';
import { getShownTitle, type LibraryReference } from './shownTitles';

/** Icons that bring their name as label need no other title. */
const getNameInLabel = (entry: PaletteEntry): string | undefined =>
  ('value' in entry && entry.value?.replaceAll(/\s+/g, ' ')) || undefined;

/** Most words are those of many entries. */
const sounds = new Map<string, string>();

/** The form that a word shares with those that sound like it; "item1" sounds like "item". */
export function getSound(word: string): string {
  let sound = sounds.get(word);
  if (sound === undefined) {
    sound = Editor.soundex(word.replace(/\.*\d*$/, ''));
    sounds.set(word, sound);
  }
  return sound;
}

/** What can be found, by which words, and where it belongs. */
const entries = feature<Sidebar>()({
  /** Registers the function that makes an item under each word of the tags and under how the word sounds. */
  addEntry(tags: string | null | undefined, fn: EntryFunction): EntryFunction {
    const library = this.currentSearchEntryLibrary;
    if (library) this.unknownStyles.set(fn, library);
    if (this.taglist && tags) {
      if (library) fn.parentLibraries = [library];
      const words = new Set<string>();
      for (const word of tags
        .toLowerCase()
        .replace(/[/,()]/g, ' ')
        .split(' ')) {
        words.add(word);
        const sound = getSound(word);
        if (sound) words.add(sound);
      }
      for (const word of words) this.addEntryForTag(word, fn);
    }
    if (this.isBuilding) this.builtEntries.add(fn);
    return fn;
  },

  addEntryForTag(tag: string, fn: EntryFunction): void {
    if (!this.taglist) return;
    this.taggedEntries.add(fn);
    const known = this.taglist[tag];
    if (!known) this.taglist[tag] = { entries: [fn] };
    else if (!known.entries.includes(fn)) known.entries.push(fn);
  },

  /**
   * Registers an entry under its title as well. Its items are made as part of its library, which may have names of its
   * own.
   */
  addTitledEntry(title: string | null | undefined, tags: string | null | undefined, fn: EntryFunction): EntryFunction {
    const library = this.currentSearchEntryLibrary;
    const create: EntryFunction = content => this.inLibrary(library, () => fn(content));
    this.addLocalizedShapeName(title, create);
    return this.addEntry(tags || title?.toLowerCase(), create);
  },

  /** Registers a row of a palette's table. */
  createEntry(entry: PaletteEntry): EntryFunction {
    if ('section' in entry) return this.createSection(getShownTitle(entry.section, this.currentSearchEntryLibrary));
    const { size, showLabel, showTitle } = entry;
    const title = entry.title ?? getNameInLabel(entry);
    const tags = entry.tags && this.getTags(entry.tags);
    if ('style' in entry) {
      return this.createVertexTemplateEntry(entry.style, ...size, entry.value, title, showLabel, showTitle, tags);
    }
    if ('edge' in entry) {
      return this.createEdgeTemplateEntry(entry.edge, ...size, entry.value, title, showLabel, tags);
    }
    return this.addTitledEntry(title, tags, () => {
      if ('data' in entry) return this.createVertexTemplateFromData(entry.data, ...size, title, showLabel, showTitle);
      const { cells: source } = entry;
      const cells = typeof source === 'function' ? source(this.graph) : createCells(source);
      return cells.length === 1 && cells[0].edge
        ? this.createEdgeTemplateFromCells(cells, ...size, title, showLabel, null, null, showTitle)
        : this.createVertexTemplateFromCells(cells, ...size, title, showLabel, showTitle);
    });
  },

  /** Entries can be found by a part of the name that users see, and of their title. */
  addLocalizedShapeName(title: string | null | undefined, fn: EntryFunction): void {
    if (!title) return;
    const names = this.localizedShapeByName;
    const shown = getShownTitle(title, this.currentSearchEntryLibrary);
    for (const name of new Set([shown, title])) {
      const known = names.get(name);
      if (known) known.push(fn);
      else names.set(name, [fn]);
    }
  },

  /** Entries registered from now on belong to this library, or to none. */
  setCurrentSearchEntryLibrary(id?: string | null, lib?: string): void {
    this.currentSearchEntryLibrary = id ? { id, lib } : null;
  },

  /** Registers entries of a library, or makes their items. */
  inLibrary<T>(library: LibraryReference | null, register: () => T): T {
    const previous = this.currentSearchEntryLibrary;
    this.currentSearchEntryLibrary = library;
    try {
      return register();
    } finally {
      this.currentSearchEntryLibrary = previous;
    }
  },

  // The following operations tell which libraries offer a shape. Many windows are never asked.

  /** Learns the styles of an entry's vertices from the cells that it would make an item of. */
  recordStyles(fn: EntryFunction, library: LibraryReference): void {
    this.itemRecorder = cells => {
      for (const cell of cells) {
        const keyStyle = cell.vertex ? this.getKeyStyle(cell.style) : '';
        // Plain boxes and texts are everywhere
        if (keyStyle) this.addLibForStyle(keyStyle, library);
      }
    };
    try {
      fn();
    } catch (error) {
      console.error('An entry of the sidebar fails', error);
    } finally {
      this.itemRecorder = null;
    }
  },

  /** The part of a style that tells which shape it is. */
  getKeyStyle(style: string | null | undefined): string {
    return (style ?? '')
      .split(';')
      .map(item => item.split('='))
      .filter(([key, value]) => value !== undefined && !this.ignoredStyles.includes(key))
      .map(([key, value]) => `${key}=${value}`)
      .join(';');
  },

  addLibForStyle(keyStyle: string, library: LibraryReference): void {
    const known = this.libraryByStyle.get(keyStyle);
    if (!known) this.libraryByStyle.set(keyStyle, [library]);
    else if (!known.some(({ id, lib }) => id === library.id && lib === library.lib)) known.push(library);
  },

  getLibsForStyle(keyStyle: string): LibraryReference[] | null {
    this.finishRegistration();
    for (const [fn, library] of this.unknownStyles) this.recordStyles(fn, library);
    this.unknownStyles.clear();
    return this.libraryByStyle.get(keyStyle) ?? null;
  },

  extractShapeStyle(style: string | null | undefined): string | null {
    return /(?:^|;)shape=([^;]*)/.exec(style ?? '')?.[1] ?? null;
  },
});

type Entries = typeof entries;
declare module './Sidebar' {
  interface Sidebar extends Entries {}
}
extend(Sidebar, entries);
