import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { getFolder } from '../graph/pageGlobals';
import type { FamilyOptions, Palette, PaletteFamily, PaletteTitle } from './paletteTypes';
import './palettes';
import { applyArguments } from './parameters';
import { type EntryFunction, Sidebar } from './Sidebar';
import type { LibraryReference } from './shownTitles';

const { addPaletteFunctions } = Sidebar.prototype;

/** In the order in which the sidebar shows them: that in which their files are loaded. */
export const paletteFamilies: PaletteFamily[] = [];

export const getTitle = (title: PaletteTitle): string => (typeof title === 'string' ? title : title());

/** A title that has a text of its own in each language. */
export const text = (key: string) => (): string => qzResources.get(key);

/** What stands above a palette. The parts of titles such as "Cisco / Routers" may have texts: here `palette.Routers`. */
const getHeading = (palette: Palette): string =>
  getTitle(palette.title)
    .split(' / ')
    .map(part => qzResources.get(`palette.${part}`, null, part))
    .join(' / ');

/** The id of a palette: what shows it, and where its entries belong. */
export const getPaletteId = (family: PaletteFamily, palette: Palette): string =>
  palette.name === undefined ? family.id : (family.prefix ?? family.id) + palette.name;

/** What the entries of a palette belong to. */
export function getLibrary(family: PaletteFamily, palette: Palette): LibraryReference {
  const id = getPaletteId(family, palette);
  return palette.library ?? { id: family.id, lib: id === family.id ? undefined : id };
}

/** Offers the palettes of a family, and gives the sidebar the operations that add them. */
export function registerPalettes(family: PaletteFamily): void {
  paletteFamilies.push(family);
  const operations: Record<string, (this: Sidebar, ...args: any[]) => unknown> = {
    [family.operation](...args) {
      const options = Object.fromEntries((family.parameters ?? []).map((name, index) => [name, args[index]]));
      this.addPaletteFamily(family, options);
    },
  };
  for (const palette of family.palettes) {
    const { operation, lister, parameters, entries } = palette;
    if (operation && parameters && entries) {
      operations[operation] = function (...args) {
        const changed = args.length
          ? { ...palette, entries: () => applyArguments(entries(), parameters, args) }
          : palette;
        this.addFamilyPalette(family, changed);
      };
    } else if (operation) {
      operations[operation] = function (expanded?: boolean) {
        this.addFamilyPalette(family, palette, { expanded });
      };
    }
    if (lister) {
      operations[lister] = function () {
        return this.createEntries(palette);
      };
    }
  }
  extend(Sidebar, operations);
}

const families = feature<Sidebar>()({
  addPaletteFamily(family: PaletteFamily, options: FamilyOptions): void {
    const { names } = options;
    const choose = family.choose ?? (() => family.palettes.filter(({ name = '' }) => names?.includes(name)));
    for (const palette of names ? choose(names) : family.palettes) {
      const { id, lib } = getLibrary(family, palette);
      this.setCurrentSearchEntryLibrary(id, lib);
      // The operation is called by its name, since plug-ins replace it.
      if (palette.operation) (this as any)[palette.operation]();
      else this.addFamilyPalette(family, palette, options);
    }
    this.setCurrentSearchEntryLibrary();
  },

  createEntries({ entries }: Palette): EntryFunction[] {
    return entries?.().map(entry => this.createEntry(entry)) ?? [];
  },

  addFamilyPalette(family: PaletteFamily, palette: Palette, options: FamilyOptions = {}): void {
    const { entries, stencils, images } = palette;
    const id = getPaletteId(family, palette);
    const title = getHeading(palette);
    const expanded = options.expanded ?? palette.expanded ?? false;
    const folder = options.folder ?? getFolder('STENCIL_PATH');
    if (stencils) {
      const { file, style, ignore, scale, tags } = stencils;
      const own = entries && this.createEntries(palette);
      this.addStencilPalette(id, title, `${folder}/${file}`, style, ignore, null, scale, tags, own, family.id);
    } else if (images) {
      const { prefix, postfix, items, titles, tags } = images;
      this.addImagePalette(id, title, `${folder}/${prefix}`, postfix, items, titles, tags);
    } else if (entries) {
      let functions: EntryFunction[] | null = null;
      const getFunctions = this.registerLater(() => {
        functions ??= palette.lister ? (this as any)[palette.lister]() : this.createEntries(palette);
        return functions!;
      });
      // Plug-ins that replace the operation want to see the entries, which can wait otherwise
      if (this.addPaletteFunctions !== addPaletteFunctions) {
        this.addPaletteFunctions(id, title, expanded, getFunctions());
      } else this.addPalette(id, title, expanded, content => this.fillPalette(content, getFunctions()));
    }
  },
});

type Families = typeof families;
declare module './Sidebar' {
  interface Sidebar extends Families {}
}
extend(Sidebar, families);
