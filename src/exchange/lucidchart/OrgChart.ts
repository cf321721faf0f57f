/*
 * Builds an organisation chart inside a group cell, with a node for each row and an edge from each
 * parent that can be found. The constructor settles what the nodes share: the columns shown, their
 * text styles and whether there is room for an image. build then creates the nodes, which enter
 * the importer's lookup under prefixed ids, connects them by the parent ids noted on the way, and
 * runs the layout last. findRows brings an object's data into the list that the constructor takes.
 */
import { qzOrgChartLayout } from '../../core/layout/qzOrgChartLayout';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../../editor/graph';
import { toStyleAddress } from '../../editor/ui/toStyleAddress';
import type { LucidConverter } from './LucidConverter';
import { fix1Digit, isObject, type Properties } from './lucidTypes';

export type Row = Record<string, unknown>;

/** What the columns with the data of the chart itself are called; they aren't shown. */
const PARENT = /__ParentId__$|^(parent ?id|manager( id)?|supervisor( id)?|reports to)$/i;
/**
 * Finds "018__ImageUrl__" by its ending, but "ID" and "Image" only as whole names, in any case.
 */
const INTERNAL = /__\w+__$|^(id|image)$/i;
const EDGE_STYLE = 'html=1;endArrow=none;edgeStyle=orthogonalEdgeStyle;rounded=0;';

/** Builds an organisation chart out of rows of data. */
export class OrgChart {
  /**
   * Prefixed id of a node to the prefixed id of its parent; createNode fills it and build reads
   * it.
   */
  readonly parents = new Map<string, string>();
  readonly fields: string[];
  /**
   * Runs parallel to fields: the style at an index belongs to the field at that index.
   */
  readonly txtStyles: string[];
  marginW = 24;
  marginH = 16;
  cellStyle: string;
  readonly hasImage: boolean;
  /**
   * Stands in for rows without an image. It is read when a node is created, so it has to be set
   * before build.
   */
  defImg = '';

  constructor(
    private readonly importer: LucidConverter,
    private readonly graph: Graph,
    private readonly chartGroup: qzCell,
    private readonly idPrefix: string,
    private readonly rows: Row[],
    defaultStyle: Properties,
  ) {
    // Collected over all rows in order of first appearance, since a row may lack some columns.
    const names = [...new Set(rows.flatMap(row => Object.keys(row)))];
    this.fields = names.filter(name => !PARENT.test(name) && !INTERNAL.test(name));
    this.txtStyles = this.fields.map(name => this.getLineTxtStyle(defaultStyle, name));
    this.cellStyle = `rounded=1;absoluteArcSize=1;arcSize=${importer.arcSize};html=1;whiteSpace=wrap;`;
    this.hasImage = rows.some(row => this.getImage(row));
    // One row with an image is enough to give every node the space. The style ends in an open
    // "image=", which createNode completes, so nothing may be appended in between.
    if (this.hasImage) this.cellStyle += 'shape=label;imageWidth=32;imageHeight=32;spacingLeft=44;image=';
  }

  private getImage(row: Row): string {
    return String(row['Image'] || row['018__ImageUrl__'] || '');
  }

  createNode(key: string, parentId: string | null, row: Row): qzCell {
    const id = this.idPrefix + key;
    // Only noted here, because the row of the parent may come later.
    if (parentId) this.parents.set(id, this.idPrefix + parentId);
    // An empty field still gets a line, so a field stands on the same line in each node. The
    // number 0 is a value and is shown.
    const label = this.fields
      .map((field, i) => {
        const value = row[field];
        const text = value == null || value === '' ? '&nbsp;' : qzUtils.htmlEntities(String(value));
        return `<div style="${this.txtStyles[i]}">${text}</div>`;
      })
      .join('');
    const { width, height } = qzUtils.getSizeForString(label);
    const image = this.hasImage ? toStyleAddress(this.importer.mapImgUrl(this.getImage(row) || this.defImg)) : '';
    // The same 44 as spacingLeft in cellStyle; the two have to change together.
    const imageSpace = this.hasImage ? 44 : 0;
    const geometry = new qzGeometry(0, 0, width + this.marginW + imageSpace, height + this.marginH);
    const node = new qzCell(label, geometry, this.cellStyle + image);
    node.setVertex(true);
    // When a key is repeated, the later node takes the entry, and edges lead to that one.
    this.importer.lookup.set(id, node);
    return this.graph.addCell(node, this.chartGroup);
  }

  /**
   * Builds the declarations for one column from the entry named "t_" plus the field name. If a
   * setting fails, those gathered before it are kept.
   */
  getLineTxtStyle(defaultStyle: Properties, fieldName: string): string {
    let css = '';
    try {
      const pairs: [string, Properties][] = defaultStyle['text'] ?? [];
      const settings = pairs.find(([name]) => name === `t_${fieldName}`)?.[1] ?? {};
      const { font, bold, italic, underline, size, color, fill, align } = settings;
      const { importer } = this;
      if (font) css += importer.mapFontFamily(font);
      if (bold) css += 'font-weight: bold;';
      if (italic) css += 'font-style: italic;';
      if (underline) css += 'text-decoration: underline;';
      if (size) css += `font-size:${fix1Digit((Number(size) || 0) * importer.scale)}px;`;
      if (color) css += `color:${importer.getColor(color)};`;
      if (fill) css += `background-color:${importer.getColor(fill)};`;
      if (align) css += `text-align:${align};`;
    } catch (error) {
      console.warn(error);
    }
    // The result stands in a style attribute in double quotes, which these characters could end.
    return css.replace(/["<>&]/g, '');
  }

  /** Adds the nodes with their lines, and arranges them. */
  build(): void {
    for (const [i, row] of this.rows.entries()) {
      const parent = Object.keys(row).find(name => PARENT.test(name));
      // A row without an id goes by its index. An empty parent is falsy to createNode, so that row
      // becomes a root.
      this.createNode(String(row['id'] ?? row['ID'] ?? i), parent ? String(row[parent] ?? '') : null, row);
    }
    // A second pass, when all nodes exist. A parent id that no row has gives no edge, and the node
    // stays unconnected.
    for (const [id, parentId] of this.parents) {
      const [source, target] = [this.importer.lookup.get(parentId), this.importer.lookup.get(id)];
      if (source && target) this.graph.insertEdge(this.chartGroup, null, '', source, target, EDGE_STYLE);
    }
    new qzOrgChartLayout(this.graph).execute(this.chartGroup);
  }
}

/** The data of a chart: a list of rows, or rows by their keys. */
export const findRows = (properties: Properties): Row[] => {
  const data = properties['Data'];
  // Data without Rows inside is itself taken as the rows, unless the properties have Rows.
  const rows = data?.Rows ?? properties['Rows'] ?? data;
  if (!isObject(rows)) return [];
  // Keyed rows get their key as id, but an id of their own wins because it is spread later: { 7: {
  // name: "x" } } gives { id: "7", name: "x" }.
  return Array.isArray(rows)
    ? rows.filter(isObject)
    : Object.entries(rows)
        .filter(([, row]) => isObject(row))
        .map(([id, row]) => ({ id, ...row }));
};
