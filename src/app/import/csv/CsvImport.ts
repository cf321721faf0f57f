import { qzParallelEdgeLayout } from '../../../core/layout/qzParallelEdgeLayout';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../../../editor/graph';
import { showPlainValue } from '../../../editor/graph/labels/plainValues';
import { goOn, headFor } from '../../../editor/ui/LongWork';
import { arrange, namedLayouts } from '../../layouts/arrange';
import { bringBends } from './bringBends';
import type { Connection, CsvSettings, EdgeLabel } from './settings';

/** Placeholders that mean something else in a shape, or nothing: they are filled when the shape is made. */
export const ownPlaceholders = ['id', 'label', 'placeholders', 'width', 'height', 'length', 'tooltip'];
/** Columns that can't be properties, since these say something about the shape itself. */
const reservedColumns = ['id', 'label', 'placeholders'];

const edgeLabelStyle = 'resizable=0;html=1;';

/** The value as a part of a label with this style. */
const toLabel = (value: string, style: string): string =>
  /(^|;)html=1(;|$)/.test(style) ? showPlainValue(value) : value;

/** The fields in which layouts keep the spaces between neighbours and between levels. */
const spacingFields: Record<string, [node: string, level: string]> = {
  qzHierarchicalLayout: ['intraCellSpacing', 'interRankCellSpacing'],
  qzCompactTreeLayout: ['nodeDistance', 'levelDistance'],
  qzRadialTreeLayout: ['nodeDistance', 'levelDistance'],
  qzOrgChartLayout: ['siblingSpacing', 'parentChildSpacing'],
};

interface Row {
  /** Holds the values of the row as its properties. */
  data: qzCell;
  vertex: qzCell;
}

/** One import of a table into an empty diagram: a shape for each row, and edges to the rows that it names. */
export class CsvImport {
  /** The vertices that were made. */
  readonly cells: qzCell[] = [];
  private readonly rows: Row[] = [];
  /** For each column in which names are looked up, the vertices by their values there. */
  private readonly lookups = new Map<string, Map<string, qzCell>>();

  /** `userGraph` is the diagram for which all this is. */
  constructor(
    private readonly graph: Graph,
    private readonly userGraph: Graph,
    private readonly settings: CsvSettings,
  ) {}

  /** `names` are those of the columns. */
  async run(names: string[], lines: string[][]): Promise<void> {
    const { model } = this.graph;
    const { connect, layout } = this.settings;
    model.beginUpdate();
    try {
      headFor(0.5);
      for (const [i, values] of lines.entries()) {
        this.addRow(names, values);
        await goOn(i, lines.length);
      }
      headFor(0.6);
      for (const { to } of connect) this.fillLookup(to);
      for (const [i, row] of this.rows.entries()) {
        for (const connection of connect) this.connect(row, connection);
        await goOn(i, lines.length);
      }
      // Where nothing is connected or a layout leaves shapes alone, they stand side by side.
      if (typeof layout === 'string') this.lineUp();
    } finally {
      model.endUpdate();
    }
    headFor(1);
    await goOn(0);
    this.arrange();
    await goOn();
  }

  private fill(cell: qzCell, text: string): string {
    return this.graph.replacePlaceholders(cell, text, this.settings.vars);
  }

  /** A property for which the row has no value is left out: colours without one are black. */
  private fillStyle(cell: qzCell, style: string): string {
    const entries = this.fill(cell, style).split(';');
    return entries.filter(entry => !/^[^=]+=$/.test(entry)).join(';');
  }

  private addRow(names: string[], values: string[]): void {
    const { graph, settings } = this;
    const data = new qzCell('');
    const vertex = new qzCell('', new qzGeometry(0, 0, 0, 0));
    vertex.vertex = true;
    names.forEach((name, i) => {
      const value = values[i] ?? '';
      graph.setAttributeForCell(data, name, value);
      if (name === 'id') data.setId(value);
      if (!reservedColumns.includes(name)) graph.setAttributeForCell(vertex, name, value);
    });

    const template = settings.label ?? `%${names[0]}%`;
    const label = template.replace(graph.placeholderPattern, (found, name: string) => {
      if (data.hasAttribute(name)) {
        return ownPlaceholders.includes(name) ? toLabel(data.getAttribute(name)!, settings.style) : found;
      }
      // The shape itself doesn't know the variables of the import.
      return Object.hasOwn(settings.vars, name) ? String(settings.vars[name]) : found;
    });
    graph.setAttributeForCell(vertex, 'label', label);
    graph.setAttributeForCell(vertex, 'placeholders', '1');
    const column = settings.stylecolumn && names.includes(settings.stylecolumn) ? settings.stylecolumn : null;
    const chosen = column ? data.getAttribute(column)! : '';
    const extra = Object.hasOwn(settings.styles, chosen) ? settings.styles[chosen] : '';
    const separator = /(^|;)\s*$/.test(settings.style) ? '' : ';';
    vertex.setStyle(this.fillStyle(data, settings.style + separator + extra));

    graph.addCell(vertex);
    this.setSize(vertex, settings.width, settings.height);
    this.rows.push({ data, vertex });
    this.cells.push(vertex);
  }

  private setSize(vertex: qzCell, width: CsvSettings['width'], height: CsvSettings['height']): void {
    const { graph, settings } = this;
    const geometry = vertex.geometry!.clone();
    const isAutomatic = width === 'auto' || height === 'auto';
    // With a given width, the label wraps.
    const wrapped = typeof width === 'number' ? Math.max(1, width - settings.padding) : null;
    const preferred = isAutomatic ? graph.getPreferredSizeForCell(vertex, wrapped) : null;
    geometry.width = width === 'auto' ? (preferred?.width ?? 0) + settings.padding : width;
    geometry.height = height === 'auto' ? (preferred?.height ?? 0) + settings.padding : height;
    graph.model.setGeometry(vertex, geometry);
  }

  private fillLookup(column: string): void {
    if (this.lookups.has(column)) return;
    const values = this.rows.map(({ data, vertex }) => [data.getAttribute(column), vertex] as const);
    this.lookups.set(column, new Map(values.filter((entry): entry is [string, qzCell] => entry[0] !== null)));
  }

  /** A shape for a name that no row has. All rows that name it share it. */
  private addUnknown(name: string, data: qzCell, lookup: Map<string, qzCell>): qzCell | null {
    const { graph, settings } = this;
    if (settings.unknownstyle === null) return null;
    const style = this.fillStyle(data, settings.unknownstyle);
    const vertex = graph.insertVertex(null, name, toLabel(name, style), 0, 0, 0, 0, style);
    this.setSize(vertex, 'auto', 'auto');
    lookup.set(name, vertex);
    this.cells.push(vertex);
    return vertex;
  }

  private connect({ data, vertex }: Row, connection: Connection): void {
    const { graph } = this;
    const names = data.getAttribute(connection.from);
    const lookup = this.lookups.get(connection.to)!;
    for (const name of names ? names.split(',') : []) {
      const named = lookup.get(name) ?? this.addUnknown(name, data, lookup);
      if (!named) continue;
      const label = [
        connection.sourcelabel && this.fill(vertex, connection.sourcelabel),
        connection.fromlabel && data.getAttribute(connection.fromlabel),
        connection.label,
        connection.tolabel && named.getAttribute(connection.tolabel),
        connection.targetlabel && this.fill(named, connection.targetlabel),
      ].join('');
      const [source, target] = connection.invert ? [named, vertex] : [vertex, named];
      const getEnd = (choice?: string): qzCell => (choice === 'target' ? target : source);
      const style = connection.style
        ? this.fillStyle(getEnd(connection.placeholders), connection.style)
        : this.userGraph.createCurrentEdgeStyle();
      const edge = graph.insertEdge(null, null, toLabel(label, style), source, target, style);
      connection.labels?.forEach((extra, index) => {
        const text = extra.label ?? String(index);
        this.addEdgeLabel(edge, extra, extra.placeholders ? this.fill(getEnd(extra.placeholders), text) : text);
      });
      for (const [key, value] of Object.entries(connection.data ?? {})) {
        graph.setAttributeForCell(edge, key, String(value));
      }
    }
  }

  private addEdgeLabel(edge: qzCell, { x = 0, y = 0, dx, dy }: EdgeLabel, text: string): void {
    const label = new qzCell(text, new qzGeometry(x, y, 0, 0), edgeLabelStyle);
    label.geometry!.relative = true;
    if (dx !== undefined || dy !== undefined) label.geometry!.offset = new qzPoint(dx ?? 0, dy ?? 0);
    label.vertex = true;
    label.connectable = false;
    this.graph.model.add(edge, label);
  }

  private arrange(): void {
    const { graph, settings } = this;
    const { layout } = settings;
    if (typeof layout !== 'string') {
      for (const entry of graph.createLayouts(layout as any)) (entry as any).execute(graph.getDefaultParent(), null);
      this.settle();
      return;
    }
    const isConnected = graph.getChildEdges(graph.getDefaultParent()).length > 0;
    if (layout === 'none' || (!isConnected && layout !== 'circle')) {
      this.settle();
      return;
    }
    const { layout: type } = namedLayouts[layout];
    const [node, level] = spacingFields[type] ?? [];
    const spacing = {
      ...(node && settings.nodespacing !== null && { [node]: settings.nodespacing }),
      ...(level && settings.levelspacing !== null && { [level]: settings.levelspacing }),
    };
    arrange(graph, layout, spacing, () => this.settle());
  }

  /** A block of rows and columns. */
  private lineUp(): void {
    const { graph, settings } = this;
    const gap = settings.nodespacing ?? 40;
    const perRow = Math.ceil(Math.sqrt(this.cells.length));
    const columns: number[] = new Array(perRow).fill(0);
    const rows: number[] = new Array(perRow).fill(0);
    for (const [i, { geometry }] of this.cells.entries()) {
      const [column, row] = [i % perRow, Math.floor(i / perRow)];
      columns[column] = Math.max(columns[column], geometry!.width + gap);
      rows[row] = Math.max(rows[row], geometry!.height + gap);
    }
    const sum = (sizes: number[]): number => sizes.reduce((total, size) => total + size, 0);
    transaction(graph.model, () => {
      for (const [i, cell] of this.cells.entries()) {
        const geometry = cell.geometry!.clone();
        geometry.x = sum(columns.slice(0, i % perRow));
        geometry.y = sum(rows.slice(0, Math.floor(i / perRow)));
        graph.model.setGeometry(cell, geometry);
      }
    });
  }

  /** Spreads parallel edges and brings the shapes onto the grid. */
  private settle(): void {
    const { graph, settings, userGraph } = this;
    if (settings.edgespacing > 0) {
      const layout = new qzParallelEdgeLayout(graph);
      layout.spacing = settings.edgespacing;
      // Layouts with a direction have put them side by side.
      layout.checkOverlap = true;
      layout.execute(graph.getDefaultParent());
    }
    const snap = (value: number): number => Math.round(userGraph.snap(value));
    const former = new Map<qzCell, qzGeometry>();
    transaction(graph.model, () => {
      for (const cell of this.cells) {
        const geometry = cell.geometry!.clone();
        former.set(cell, cell.geometry!);
        geometry.x = snap(geometry.x);
        geometry.y = snap(geometry.y);
        if (settings.width === 'auto') geometry.width = snap(geometry.width);
        if (settings.height === 'auto') geometry.height = snap(geometry.height);
        graph.model.setGeometry(cell, geometry);
      }
      // Lines that the layout has led straight stay so.
      for (const edge of graph.getChildEdges(graph.getDefaultParent())) {
        const geometry = bringBends(edge, former);
        if (geometry) graph.model.setGeometry(edge, geometry);
      }
    });
  }
}
