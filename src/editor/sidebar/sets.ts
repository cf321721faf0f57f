/*
 * Builds sidebar palettes from a list of image files or from a stencil file. Stencil shapes take
 * one of two paths: with `addStencilsToIndex` set, the file is requested at once and its shapes
 * become entries; otherwise it is loaded when the palette gets its content. After either path,
 * `collectForIndex` writes plain records to `createdSearchIndex` if there is one. The methods are
 * handed to the Sidebar by the `extend` call at the end.
 */
import { extend, feature } from '../../core/compose';
import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import { type EntryFunction, type SearchIndexRecord, Sidebar } from './Sidebar';

/** Pictures below this folder have names that say little. */
const CLIP_ART = 'img/lib/clip_art/';

type Maybe<T> = T | null | undefined;
/** Makes an item of a stencil from its package, name, and size. */
type StencilItem<T> = (style: string, width: number, height: number, title: string, tags: string[]) => T;

/** "icons/Router_Icon-2.png" says "Router Icon 2". */
const getWordsOfFile = (name: string): string => {
  // Without a slash, `lastIndexOf` gives -1 and the slice starts at 0, so the whole name stays.
  const file = name.slice(name.lastIndexOf('/') + 1);
  const end = file.lastIndexOf('.');
  // The test for a missing dot matters: `slice(0, -1)` would cut off the last letter.
  return (end < 0 ? file : file.slice(0, end)).replace(/[-_]/g, ' ');
};

/** Palettes of whole sets of shapes or images. */
const sets = feature<Sidebar>()({
  addImagePalette(
    id: string | null,
    title: string,
    prefix: string,
    postfix: string,
    items: string[],
    titles?: Maybe<string[]>,
    tags?: Maybe<Record<string, string>>,
  ): void {
    const entries = items.map((item, index) => {
      // `titles` runs parallel to `items`; an item without a title there has its label turned off
      // too.
      const itemTitle = titles?.[index];
      // Given tags win over the words of the file name; clip art without tags passes null on.
      const words = tags?.[item] ?? (prefix.startsWith(CLIP_ART) ? null : getWordsOfFile(item));
      return this.createVertexTemplateEntry(
        `image;html=1;image=${prefix}${item}${postfix}`,
        this.defaultImageWidth,
        this.defaultImageHeight,
        '',
        itemTitle,
        itemTitle != null,
        null,
        this.filterTags(words),
      );
    });
    this.addPaletteFunctions(id, title, false, entries);
  },

  /** All shapes of a stencil file, after the entries that `customFns` make. */
  addStencilPalette(
    id: string | null,
    title: string,
    stencilFile: string,
    style?: Maybe<string>,
    ignore?: Maybe<string[]>,
    onInit?: Maybe<(content: HTMLElement) => void>,
    scale?: Maybe<number>,
    tags?: Maybe<Record<string, string>>,
    customFns?: Maybe<EntryFunction[]>,
    groupId?: Maybe<string>,
  ): void {
    const factor = scale ?? 1;
    // Read now, because the callbacks below can run later, when the field may name another
    // library.
    const library = this.currentSearchEntryLibrary;
    const load = <T>(create: StencilItem<T>, done: (made: T) => void, isAsync: boolean): void => {
      const report = (packageName: string, name: string, _displayName: string, w: number, h: number): void => {
        if (ignore?.includes(name)) return;
        const words = this.getTagsForStencil(packageName, name);
        // `hasOwn` keeps a shape called "constructor" from picking up an inherited member.
        if (tags && Object.hasOwn(tags, name)) words.push(tags[name]);
        // Names are compared with `ignore` and `tags` as they are written, but go into the style
        // in lower case. Sizes are rounded after scaling: a width of 33 with factor 0.5 gives 17.
        done(
          create(
            `shape=${packageName}${name.toLowerCase()}${style ?? ''}`,
            Math.round(w * factor),
            Math.round(h * factor),
            name.replaceAll('_', ' '),
            words,
          ),
        );
      };
      qzStencilRegistry.loadStencilSet(stencilFile, report, true, isAsync);
    };

    if (this.addStencilsToIndex) {
      // A copy, since shapes are pushed into it and the caller's `customFns` must not grow.
      const entries = [...(customFns ?? [])];
      let shown: HTMLElement | null = null;
      this.addPalette(id, title, false, content => {
        shown = content;
        // Holds what has arrived so far. Later shapes are appended one by one below, so none
        // appears twice.
        this.fillPalette(content, [...entries]);
      });
      load(
        (itemStyle, width, height, itemTitle, words) =>
          this.inLibrary(library, () =>
            this.createVertexTemplateEntry(
              itemStyle,
              width,
              height,
              '',
              itemTitle,
              null,
              null,
              this.filterTags(words.join(' ')),
            ),
          ),
        entry => {
          entries.push(entry);
          // The palette was open before the file arrived
          shown?.append(entry());
        },
        true,
      );
    } else {
      this.addPalette(id, title, false, content => {
        onInit?.(content);
        const items = [...(customFns ?? [])];
        // Loaded synchronously: `items` has to be complete when `fillPalette` gets it.
        load(
          (itemStyle, width, height, itemTitle): EntryFunction =>
            () =>
              this.inLibrary(library, () => this.createVertexTemplate(itemStyle, width, height, '', itemTitle, true)),
          item => items.push(item),
          false,
        );
        this.fillPalette(content, items);
      });
    }
    this.collectForIndex(stencilFile, { style, ignore, factor, tags, id: groupId, lib: id });
  },

  /** Notes what the search can know of the shapes without their file. */
  collectForIndex(
    stencilFile: string,
    palette: {
      style: Maybe<string>;
      ignore: Maybe<string[]>;
      factor: number;
      tags: Maybe<Record<string, string>>;
      id: Maybe<string>;
      lib: string | null;
    },
  ): void {
    // Without an index under construction there is nothing to note, and the file isn't requested
    // here.
    const records = this.createdSearchIndex;
    if (!records) return;
    const { style, ignore, factor, tags, id, lib } = palette;
    qzStencilRegistry.loadStencilSet(
      stencilFile,
      (packageName, name, _displayName, w, h) => {
        if (ignore?.includes(name)) return;
        const record: SearchIndexRecord = {
          style: `shape=${packageName}${name}${style ?? ''}`,
          w: Math.round(w * factor),
          h: Math.round(h * factor),
        };
        if (tags && Object.hasOwn(tags, name)) record.tags = tags[name];
        // Both references are set together or not at all: a palette without a group leaves its
        // records without `lib` too.
        if (id != null) Object.assign(record, { id, lib });
        records.push(record);
      },
      true,
    );
  },
});

type Sets = typeof sets;
declare module './Sidebar' {
  interface Sidebar extends Sets {}
}
extend(Sidebar, sets);
