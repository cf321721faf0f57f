/*
 * Adds to a shape what the value of its cell holds in attributes: the tooltip becomes a Comment
 * cell, the link a Hyperlink row and other data Property rows. A cell whose value isn't an
 * element, such as a plain label, leaves its shape as it was. Both sections are filled apart from
 * the shape and join it at the end.
 */
import { extend, feature } from '../../../../core/compose';
import type { qzCell } from '../../../../core/model/qzCell';
import { Graph } from '../../../../editor/graph';
import { getLinkedPageId } from '../../../../editor/graph/links/linkKinds';
import { meaningfulAttributes } from '../../meaningfulAttributes';
import type { SheetElement } from '../SheetDocument';
import { createElement, createTextValue, setCells, sortChildren } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

/** The text of a tooltip, which packages hold without markup. */
const toPlainText = (markup: string): string =>
  new DOMParser().parseFromString(markup.replace(/<br\b[^>]*>/gi, '\n'), 'text/html').body.textContent.trim();

/** Takes along what cells carry besides their looks: their tooltip, their link and their data. */
const cellData = feature<VsdxExport>()({
  addCellData(cell: qzCell, shape: SheetElement): void {
    if (!(cell.value instanceof Element)) return;
    const { ownerDocument: doc } = shape;
    const addRow = (section: SheetElement, cells: Record<string, string>, ...values: SheetElement[]): void => {
      // Names follow the count of rows so far, Row_1 and then Row_2, so they are unique within
      // their section.
      const row = createElement(doc, 'Row', { N: `Row_${section.childElementCount + 1}` });
      row.append(...values);
      setCells(row, cells);
      section.append(row);
    };
    const tooltip = toPlainText(cell.value.getAttribute('tooltip') ?? '');
    if (tooltip) setCells(shape, { Comment: tooltip });
    const links = createElement(doc, 'Section', { N: 'Hyperlink' });
    const link = cell.value.getAttribute('link');
    // A page link whose page isn't found falls through to the other case and is written unchanged
    // as an address.
    const page = link && Graph.isPageLink(link) ? this.editorUi.getPageById(getLinkedPageId(link)) : null;
    if (link) addRow(links, page ? { Address: '', SubAddress: page.getName() ?? '' } : { Address: link });
    const properties = createElement(doc, 'Section', { N: 'Property' });
    for (const { name, value } of cell.value.attributes) {
      if (!meaningfulAttributes.includes(name)) addRow(properties, { Label: name }, createTextValue(doc, value));
    }
    // Sections without rows are left out.
    shape.append(...[links, properties].filter(section => section.firstChild));
    sortChildren(shape);
  },
});

type CellData = typeof cellData;
declare module './VsdxExport' {
  interface VsdxExport extends CellData {}
}
extend(VsdxExport, cellData);
