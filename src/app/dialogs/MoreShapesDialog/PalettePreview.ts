/*
 * Draws the shapes of a library into an element of its own, using the sidebar's own methods on an
 * object derived from the sidebar. The palettes are added one by one from a timer. Each new
 * preview first clears the last one and stops its timer, so two libraries can't mix in the
 * element.
 */
import { getLibrary, paletteFamilies } from '../../../editor/sidebar/families';
import type { Sidebar } from '../../../editor/sidebar/Sidebar';
import { createEntryItem } from '../../libraries/entryItems';

/** Shows the shapes of a library that may not be open in the sidebar. */
export class PalettePreview {
  readonly element = document.createElement('div');
  private timer: number | undefined;

  constructor(private readonly sidebar: Sidebar) {
    this.element.className = 'gePalettePreview';
  }

  show(id: string): void {
    this.clear();
    const sidebar = this.createSidebar();
    // A built-in family wins over a custom library with the same id. An id that is neither leaves
    // both queues empty, and nothing is drawn.
    const family = paletteFamilies.find(item => item.id === id);
    const palettes = [...(family?.palettes ?? [])];
    const custom = family ? undefined : this.sidebar.getCustomEntries().find(entry => entry.id === id);
    const records = [...(custom?.libs ?? [])];
    // One palette after the other, since some load a file
    const addNext = (): void => {
      const palette = palettes.shift();
      const library = records.shift();
      if (palette) sidebar.inLibrary(getLibrary(family!, palette), () => sidebar.addFamilyPalette(family!, palette));
      else if (library) {
        // Entries with neither image data nor XML have nothing to draw and are left out.
        const items = library.data
          .filter(({ data, xml }) => data || xml)
          .map(record => () => createEntryItem(sidebar, record)!);
        sidebar.addPaletteFunctions(null, library.title, false, items);
      } else return;
      // Also set after the last palette: with two palettes, the third run finds both queues empty
      // and ends the chain.
      this.timer = window.setTimeout(addNext, 50);
    };
    addNext();
  }

  clear(): void {
    window.clearTimeout(this.timer);
    this.element.replaceChildren();
  }

  /** Draws with the sidebar's means, but into this element, and what it registers is forgotten with it. */
  private createSidebar(): Sidebar {
    const { sidebar, element } = this;
    // These values hide those of the real sidebar, and everything else is read through the
    // prototype. A collection that sidebar methods write to must be listed here, or the preview
    // would change the real one.
    const own: Partial<Sidebar> = {
      container: element,
      wrapper: element,
      palettes: Object.create(null),
      expandLibraries: true,
      taglist: null,
      localizedShapeByName: new Map(),
      laterWork: new Map(),
      builtEntries: new Set(),
      unknownStyles: new Map(),
      isBuilding: false,
      addPalette(this: Sidebar, id, title, _expanded, onInit) {
        // Called on the derived object, so the palette lands in the preview, and passed true so
        // that it is open from the start.
        return sidebar.addPalette.call(this, id, title, true, onInit);
      },
    };
    return Object.assign(Object.create(sidebar) as Sidebar, own);
  }
}
