import { qzResources } from '../../core/util/qzResources';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import type { Sidebar } from '../../editor/sidebar/Sidebar';
import type { LibraryReference } from '../../editor/sidebar/shownTitles';
import { expandXml } from './libraryText';

const imageStyle = 'shape=image;verticalLabelPosition=bottom;verticalAlign=top;imageAspect=0;';

/** The style of an image that a library holds. */
export function getImageStyle(sidebar: Sidebar, data: string, aspect?: string): string {
  return `${imageStyle}${aspect === 'fixed' ? 'aspect=fixed;' : ''}image=${sidebar.editorUi.convertDataUri(data)}`;
}

const ownLibrary: LibraryReference = { id: '', isOwn: true };

function createItem(sidebar: Sidebar, entry: ShapeRecord, allowCellsInserted: boolean): HTMLElement | null {
  const { data, xml, w, h, title = '', aspect, style = '' } = entry;
  if (!data && !xml) return null;
  try {
    if (data) {
      const fullStyle = `${getImageStyle(sidebar, data, aspect)};${style}`;
      return sidebar.createVertexTemplate(fullStyle, w, h, '', title, false, !!title, allowCellsInserted);
    }
    const text = expandXml(xml!);
    const cells = sidebar.editorUi.stringToCells(text);
    // Cells of a page lie anywhere: moved to where items begin, they are inserted below the pointer
    const bounds = sidebar.editorUi.editor.graph.getBoundingBoxFromGeometry(cells, true);
    if (bounds) for (const cell of cells) cell.geometry?.translate(-bounds.x, -bounds.y);
    const shownTitle = cells.length ? title : qzResources.get('drawingEmpty');
    const isTypeset = /^<qzGraphModel [^>]*math="1"/.test(text);
    return sidebar.inLibrary({ ...ownLibrary, isTypeset }, () =>
      sidebar.createVertexTemplateFromCells(cells, w, h, shownTitle, true, !!title, allowCellsInserted),
    );
  } catch (error) {
    const message = (error as Error)?.message ?? String(error);
    return sidebar.createVertexTemplateFromCells(null, w, h, `${qzResources.get('error')}: ${message}`);
  }
}

/** Makes the palette item of an entry. One that can't be read says why; without anything in it, there is none. */
export function createEntryItem(sidebar: Sidebar, entry: ShapeRecord, allowCellsInserted = true): HTMLElement | null {
  return sidebar.inLibrary(ownLibrary, () => createItem(sidebar, entry, allowCellsInserted));
}
