/*
 * Turns finished cells into the XML text of a diagram file. Each page passes through writePage,
 * which hangs its outermost cells below the cell "1", and from there writeCell calls itself for
 * whatever a cell holds. Nesting in the data thus becomes a flat list in which cells name their
 * parents by id. Nothing is kept between calls.
 */
import { escapeAttribute } from './escapeHtml';
import type { KestleElement } from './KestleElement';

interface DiagramPageText {
  id: string;
  name: string;
  width: number;
  height: number;
  cells: KestleElement[];
}

type Attributes = Record<string, string | number>;

/**
 * Values go in as they are, so callers have to escape them first. The name and attributes come
 * back without angle brackets, which leaves it to the caller whether the tag closes itself.
 */
const tag = (name: string, attributes: Attributes): string =>
  [name, ...Object.entries(attributes).map(([key, value]) => `${key}="${value}"`)].join(' ');

/** The options of a new page. */
const pageOptions = {
  ...{ dx: 0, dy: 0, grid: 1, gridSize: 10, guides: 1, tooltips: 1, connect: 1, arrows: 1, fold: 1, page: 1 },
  pageScale: 1,
};

function getGeometry({ geometry, xPx, yPx, widthPx, heightPx }: KestleElement, isEdge: boolean): string[] {
  if (!isEdge) {
    const box = { x: xPx, y: yPx, width: widthPx, height: heightPx, as: 'geometry' };
    return [`          <${tag('qzGeometry', box)}/>`];
  }
  // The box of an edge isn't written, only the points on its way; without points the array is left
  // out.
  const points = (geometry?.points ?? []).map(
    point => `              <${tag('qzPoint', { x: point.xPx, y: point.yPx })} />`,
  );
  return [
    `          <${tag('qzGeometry', { relative: 1, as: 'geometry' })}>`,
    ...(points.length ? ['            <Array as="points">', ...points, '            </Array>'] : []),
    '          </qzGeometry>',
  ];
}

/** A cell and, behind it, everything in it. The first line follows the indentation that is there already. */
export function writeCell(element: KestleElement, parent: string): string {
  const { id, source, target, children = [] } = element;
  // It takes both ends to make an edge: a cell with a source alone is written as a vertex with its
  // box, and the source is dropped.
  const isEdge = !!source && !!target;
  // The label has been escaped but for what only matters in attributes.
  const shared = { id, value: element.value.replaceAll('"', '&quot;'), style: escapeAttribute(element.style) };
  const attributes: Attributes = isEdge
    ? { ...shared, edge: 1, parent, source, target }
    : { ...shared, parent, vertex: 1 };
  // Children come after the closing tag of their parent, not inside it, so the id handed down is
  // all that ties them to it.
  return [
    `<${tag('qzCell', attributes)}>`,
    ...getGeometry(element, isEdge),
    '        </qzCell>',
    ...children.map(child => `        ${writeCell(child, id)}`),
  ].join('\n');
}

const writePage = ({ id, name, width, height, cells }: DiagramPageText): string =>
  [
    `  <${tag('diagram', { id, name: escapeAttribute(name) })}>`,
    `    <${tag('qzGraphModel', { ...pageOptions, pageWidth: width, pageHeight: height, math: 0, shadow: 0 })}>`,
    '      <root>',
    '        <qzCell id="0"/>',
    '        <qzCell id="1" parent="0"/>',
    `        ${cells.map(cell => writeCell(cell, '1')).join('\n        ')}`,
    '      </root>',
    '    </qzGraphModel>',
    '  </diagram>',
  ].join('\n');

export function writeDiagramFile(pages: DiagramPageText[]): string {
  const file = {
    host: 'Kestle',
    modified: new Date().toISOString(),
    agent: 'svg2kestle',
    version: '21.1.1',
    type: 'device',
  };
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    `<${tag('qzfile', file)}>`,
    ...pages.map(writePage),
    '</qzfile>',
  ].join('\n');
}
