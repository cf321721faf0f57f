/*
 * Turns the records of library files into sidebar entries. `initPalettes` first does its former
 * work, then adds the custom libraries, whose records each serve as a palette item and, if they
 * have words and content, as a search entry. Both are functions that build the shape through
 * `createRecordItem` only when called.
 */
import { extend, feature, wrap } from '../../core/compose';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import { getImageStyle } from '../libraries/entryItems';
import { expandXml } from '../libraries/libraryText';

const shapeRecords = feature<Sidebar>()({
  createRecordItem({ data, xml, w, h, title = '', aspect }: ShapeRecord): HTMLElement {
    if (data) {
      return this.createVertexTemplate(getImageStyle(this, data, aspect), w, h, '', title, false, false, true);
    }
    const cells = xml ? this.editorUi.stringToCells(expandXml(xml)) : null;
    return this.createVertexTemplateFromCells(cells, w, h, title, true, false, true);
  },

  /** Makes the shapes of a library file known to the search. */
  addEntries(images: ShapeRecord[]): void {
    for (const image of images) {
      const { data, xml, title = '', tags } = image;
      const words = tags ? `${title} ${tags}` : title;
      if (words && (data || xml)) this.addEntry(words, () => this.createRecordItem(image));
    }
  },

  addCustomEntries(): void {
    for (const { id, libs } of this.getCustomEntries()) {
      libs.forEach(({ title, data }, index) => {
        // The second library of `abc` becomes `abc.1`. `showEntries` builds the same id to show or
        // hide it, so the two have to agree.
        const paletteId = `${id}.${index}`;
        this.setCurrentSearchEntryLibrary(id, paletteId);
        this.addEntries(data);
        // Clearing the library keeps entries that are registered later from being counted as part
        // of this palette.
        this.setCurrentSearchEntryLibrary();
        const items = data.map(image => () => this.createRecordItem(image));
        this.addPaletteFunctions(paletteId, title, false, items);
      });
    }
  },
});

type ShapeRecords = typeof shapeRecords;
declare module '../../editor/sidebar/Sidebar' {
  interface Sidebar extends ShapeRecords {}
}
extend(Sidebar, shapeRecords);

wrap(
  Sidebar.prototype,
  'initPalettes',
  previous =>
    function () {
      previous.call(this);
      this.addCustomEntries();
    },
);
