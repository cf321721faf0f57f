import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { Graph } from '../../editor/graph';
import { Sidebar } from '../../editor/sidebar/Sidebar';

/** A shape of a library file: an image as a data address, or cells as XML, which may be compressed. */
export interface ShapeRecord {
  data?: string;
  xml?: string;
  w: number;
  h: number;
  title?: string;
  tags?: string;
  aspect?: string;
}

/** What the window does for library files. */
interface LibraryWindow {
  convertDataUri(uri: string): string;
  stringToCells(xml: string): qzCell[];
}

const shapeRecords = feature<Sidebar>()({
  /** Makes the shapes of a library file known to the search. */
  addEntries(images: ShapeRecord[]): void {
    const ui = this.editorUi as unknown as LibraryWindow;
    for (const { data, xml, w, h, title = '', tags, aspect } of images) {
      const words = tags ? `${title} ${tags}` : title;
      if (!words) continue;
      if (data) {
        const style =
          'shape=image;verticalLabelPosition=bottom;verticalAlign=top;imageAspect=0;' +
          `${aspect === 'fixed' ? 'aspect=fixed;' : ''}image=`;
        this.addEntry(words, () =>
          this.createVertexTemplate(style + ui.convertDataUri(data), w, h, '', title, false, false, true),
        );
      } else if (xml) {
        this.addEntry(words, () => {
          const cells = ui.stringToCells(xml.startsWith('<') ? xml : Graph.decompress(xml));
          return this.createVertexTemplateFromCells(cells, w, h, title, true, false, true);
        });
      }
    }
  },
});

type ShapeRecords = typeof shapeRecords;
declare module '../../editor/sidebar/Sidebar' {
  interface Sidebar extends ShapeRecords {}
}
extend(Sidebar, shapeRecords);
