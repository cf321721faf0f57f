/*
 * Wraps the value of a cell in a UserObject element that carries the label, layer tags, custom
 * properties, tooltip and link of its shape. The helpers turn what the shape stores, such as layer
 * numbers and page links, into attribute values. Cells whose layers are all hidden are also noted
 * in hiddenCells, which hideLayers later reads and empties.
 */
import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzResources } from '../../../../../core/util/qzResources';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { PAGE_LINK } from '../../../../../editor/graph/links/linkKinds';
import { meaningfulAttributes } from '../../../meaningfulAttributes';
import type { VsdxShape } from '../../shape/VsdxShape';
import { qzVsdxCodec } from './qzVsdxCodec';

/** Data must not take these. */
const ownNames = new Set(['id', ...meaningfulAttributes]);

/**
 * The key "Cost (EUR)" gives Cost_EUR_, "2nd" gives _2nd and "id" gives _id. Keys that end up the
 * same share one attribute, where the last value stays.
 */
const toAttributeName = (key: string): string => {
  const name = key.trim().replace(/[^\p{L}\p{N}_.-]+/gu, '_');
  return ownNames.has(name) || !/^[\p{L}_]/u.test(name) ? `_${name}` : name;
};

/** Takes over what shapes carry besides their looks. */
const cellData = feature<qzVsdxCodec>()({
  addCellData(cell: qzCell, shape: VsdxShape): void {
    const data = this.document.createElement('UserObject');
    data.setAttribute('label', cell.getValue() ?? '');
    const layers = this.getLayers(shape);
    // One visible layer is enough to keep a shape in sight, and so is having none. The first layer
    // decides where hideLayers puts the cell.
    if (layers.length && layers.every(layer => this.hiddenLayers.has(layer))) this.hiddenCells.push([cell, layers[0]]);
    // Spaces separate the tags, so "Floor plan" has to become Floor_plan to remain one tag.
    const tags = this.layerIndexToNames(layers.map(String)).map(name => name.trim().replace(/\s+/g, '_'));
    data.setAttribute('tags', tags.join(' '));
    for (const { key, val } of shape.getProperties()) {
      if (key && val) data.setAttribute(toAttributeName(key), val);
    }
    const tooltip = shape.getAttribute('Comment', 'V', '');
    if (tooltip) data.setAttribute('tooltip', qzUtils.htmlEntities(tooltip, false));
    const link = this.getLink(shape);
    if (link) data.setAttribute('link', link);
    // The cell is new: nothing has to be told.
    cell.setValue(data);
  },

  /** The numbers of the layers that a shape lies on. */
  getLayers(shape: VsdxShape): number[] {
    const list = shape.getValue(shape.getCellElement('LayerMember'));
    // The list "0;2" gives 0 and 2. Blank parts are dropped, as they would become NaN.
    return list.split(';').flatMap(index => (index.trim() ? [Number.parseInt(index, 10)] : []));
  },

  getLink(shape: VsdxShape): string | null {
    const { extLink, pageLink } = shape.getHyperlink();
    if (extLink) return pageLink ? `${extLink}#${pageLink}` : extLink;
    // A place in the document starts with the name of its page.
    const pages = [...this.vsdxModel.getPages().values()];
    // Of "Page-1/Sheet.5" only "Page-1" is compared; without such a page there is no link.
    const page = pageLink && pages.find(candidate => candidate.getPageName() === pageLink.split('/')[0]);
    return page ? PAGE_LINK + page.getDiagramId() : null;
  },

  layerIndexToNames(indexes: string[]): string[] {
    const names = indexes.map(index => this.layerNames.get(Number.parseInt(index, 10)));
    // Numbers without a name are left out, and the background stands in only when no name remains.
    const known = names.filter(name => name !== undefined);
    return known.length ? known : [qzResources.get('background', null, 'Background')];
  },
});

type CellData = typeof cellData;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends CellData {}
}
extend(qzVsdxCodec, cellData);
