import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { paletteFamilies } from './families';
import { Sidebar } from './Sidebar';
import type { LibraryReference } from './shownTitles';

/** A library: one palette with its id, or those whose ids are the prefix and one of the names. */
interface LibraryConfiguration {
  id: string;
  prefix?: string;
  libs?: string[];
}

/** A shape of a library file: an image as a data address, or cells as XML, which may be compressed. */
export interface ShapeRecord {
  data?: string;
  xml?: string;
  w: number;
  h: number;
  title?: string;
  tags?: string;
  /** "fixed" keeps the proportions of an image. */
  aspect?: string;
  /** Follows the style of an image. */
  style?: string;
}

/** Libraries that a deployment adds. The palettes have the id of the entry, a dot and their index as ids. */
interface CustomSection {
  entries: { id: string; libs: { title: string; data: ShapeRecord[] }[] }[];
}

/** Libraries are shown and hidden as a whole. */
const libraries = feature<Sidebar>()({
  /** Prepares what is known of the libraries, before the palettes are built. */
  updateEntries(): void {
    this.configuration = [
      { id: 'search' },
      ...paletteFamilies.map(({ id, prefix, palettes }) => {
        const libs = palettes.flatMap(({ name }) => name ?? []);
        return libs.length ? { id, prefix: prefix ?? id, libs } : { id };
      }),
    ];
  },

  getConfigurationById(id: string): LibraryConfiguration | null {
    const known = this.configuration.find(item => item.id === id);
    if (known) return known;
    const custom = this.getCustomEntries().find(entry => entry.id === id);
    return custom ? { id, prefix: `${id}.`, libs: custom.libs.map((_library, index) => String(index)) } : null;
  },

  getCustomEntries(): CustomSection['entries'] {
    return (this.customEntries ?? []).flatMap(section => section?.entries ?? []);
  },

  /** Shows or hides a palette; without a state, it changes. */
  showPalette(id: string, visible?: boolean | null): HTMLElement[] | undefined {
    const elements = this.palettes[id];
    if (!elements) return undefined;
    const shown = visible ?? elements[0].style.display === 'none';
    for (const element of elements) {
      element.style.display = shown ? 'block' : 'none';
      element.hidden = !shown;
    }
    return elements;
  },

  showPalettes(prefix: string, libs: string[], visible?: boolean | null): void {
    for (const name of libs) this.showPalette(prefix + name, visible);
  },

  /** Whether the library with this id is shown. Its first palette tells. */
  isEntryVisible(id: string): boolean {
    const isShown = (paletteId: string): boolean => this.palettes[paletteId]?.[0].style.display !== 'none';
    const known = this.configuration.find(item => item.id === id);
    const first = known && (known.libs ? (known.prefix ?? '') + known.libs[0] : id);
    if (first && this.palettes[first]) return isShown(first);
    const custom = this.getCustomEntries().find(entry => entry.id === id);
    return !!custom?.libs.length && !!this.palettes[`${id}.0`] && isShown(`${id}.0`);
  },

  getUniqueLibraries(libs: LibraryReference[]): LibraryReference[] {
    return [...new Map(libs.map(library => [`${library.id}\n${library.lib ?? ''}`, library])).values()];
  },

  /** Shows and opens libraries and scrolls to the first. */
  openLibraries(libs: LibraryReference[]): void {
    let first: HTMLElement[] | undefined;
    for (const { id, lib } of this.getUniqueLibraries(libs)) {
      const configuration = this.getConfigurationById(id);
      const elements = configuration && this.openLibrary(configuration, lib ?? id);
      if (elements) first ??= elements;
    }
    if (first) this.scrollToPalette(first);
  },

  /** Brings a palette into view whose elements have just been shown: they have their places only later. */
  scrollToPalette(elements: HTMLElement[]): void {
    // Titles stay in view by themselves: what counts is the content
    window.setTimeout(() => elements[1].scrollIntoView({ block: 'nearest', behavior: 'smooth' }), 0);
  },

  openLibrary({ id, prefix, libs }: LibraryConfiguration, lib: string): HTMLElement[] | undefined {
    this.showPalettes(prefix ?? '', libs ?? [id], true);
    const elements = this.showPalette(lib, true);
    const content = elements?.[1]?.firstElementChild as HTMLElement | null | undefined;
    if (content && (content.style.display === 'none' || !content.firstChild)) elements![0].click();
    return elements;
  },

  /** Offers to open the libraries that an item belongs to. */
  showPopupMenuForEntry(elt: HTMLElement, libs: LibraryReference[], evt: Event): void {
    if (!libs.length) return;
    const { left, bottom } = elt.getBoundingClientRect();
    const fill = (menu: qzPopupMenu): void => {
      menu.addItem(qzResources.get('openLibrary'), null, () => this.openLibraries(libs));
    };
    this.editorUi.showPopupMenu(fill, left + window.scrollX, bottom + window.scrollY, evt);
    qzEvent.consume(evt);
  },
});

type Libraries = typeof libraries;
declare module './Sidebar' {
  interface Sidebar extends Libraries {
    configuration: LibraryConfiguration[];
    /** Set on the prototype before the window opens. */
    customEntries: (CustomSection | null)[] | null;
  }
}
extend(Sidebar, libraries);
Object.assign(Sidebar.prototype, { configuration: [], customEntries: null });
