/*
 * Adds the fields for edges to `ArrangePanel`: a width for broad shapes and coordinates for loose
 * ends. A typed number passes through `addNumberHandler`, which drops anything but a new number,
 * then through one transaction that writes changed clones of the geometries to the model. In the
 * other direction, each coordinate field follows the model and shows the present point again after
 * changes.
 */
import { extend, feature } from '../../../core/compose';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzResources } from '../../../core/util/qzResources';
import type { Refresh } from '../BaseFormatPanel';
import { showText } from '../fieldTexts';
import { ArrangePanel } from './ArrangePanel';

/** Shapes of edges that are drawn as a band. */
const broadShapes = ['flexArrow', 'link', 'wire'];

const edgeGeometry = feature<ArrangePanel>()({
  /** Appends the width of a broad edge, and the places of ends that are connected to nothing. */
  addEdgeGeometry(container: HTMLElement): void {
    const { vertices, edges, style } = this.selection;
    // A selection that also has vertices gets none of these fields.
    if (edges.length === 0 || vertices.length > 0) return;
    const panel = this.createPanel();
    if (broadShapes.includes(style.shape)) {
      const row = this.createRow(this.createTitle(qzResources.get('width')));
      const label = qzResources.get('width');
      // An edge without a width of its own counts as 4 wide for a link and 10 for the other two
      // shapes.
      this.addStyleField(row, { key: 'width', label, defaultValue: style.shape === 'link' ? 4 : 10, isLength: true });
      panel.append(row);
    }
    if (edges.length === 1) {
      for (const isSource of [true, false]) {
        // A connected end gets no fields, so an edge with one loose end has one row, and one
        // connected at both ends has none.
        if (!this.editorUi.editor.graph.model.getTerminal(edges[0], isSource)) this.addEndPoint(panel, isSource);
      }
    }
    if (panel.hasChildNodes()) container.append(panel);
  },

  addEndPoint(panel: HTMLElement, isSource: boolean): void {
    const { graph } = this.editorUi.editor;
    const [edge] = this.selection.edges;
    // Looked up anew at each call, because every change puts another geometry object into the
    // model.
    const getPoint = (): qzPoint | null => graph.getCellGeometry(edge)?.getTerminalPoint(isSource) ?? null;
    if (!getPoint()) return;
    const row = this.addFieldRow(panel, qzResources.get(isSource ? 'lineStart' : 'lineEnd'));
    const addField = (column: number, axis: 'x' | 'y', label: string): void => {
      const [right, caption] = column === 0 ? [88, 84] : [16, 12];
      // `apply` needs the input and is declared further down; the arrow puts off reading it until
      // the field is used. Passing it directly would throw.
      const input = this.addUnitInput(row, 'pt', right, 52, () => apply(), 1, undefined, undefined, true);
      input.ariaLabel = `${qzResources.get(isSource ? 'lineStart' : 'lineEnd')}: ${label}`;
      this.addLabel(row, label, caption, 68);
      const refresh: Refresh = (_sender, _event, force) => {
        // A field with the focus keeps what is being typed, unless the refresh is forced.
        if (force || document.activeElement !== input) showText(input, `${getPoint()?.[axis] ?? 0} pt`);
      };
      const apply = this.addEdgeGeometryHandler(input, (geometry, value) => {
        const point = geometry.getTerminalPoint(isSource);
        // A fresh point carries over the other coordinate: with an end at 10, 20, typing 50 for x
        // gives 50, 20. A missing point counts as 0, 0.
        const moved = new qzPoint(point?.x ?? 0, point?.y ?? 0);
        moved[axis] = value;
        geometry.setTerminalPoint(moved, isSource);
      });
      this.addKeyHandler(input, refresh);
      this.followModel(refresh);
      refresh();
    };
    addField(0, 'x', qzResources.get('leftDistance'));
    addField(1, 'y', qzResources.get('topDistance'));
  },

  /** Lets a field change the geometries of the selected edges, in one step of the history. */
  addEdgeGeometryHandler(input: HTMLInputElement, fn: (geometry: qzGeometry, value: number) => void): () => void {
    const { graph } = this.editorUi.editor;
    return this.addNumberHandler(input, 'pt', value => {
      transaction(graph.model, () => {
        for (const cell of this.getCells()) {
          // Vertices and cells without a geometry are passed over. The change goes into a clone,
          // and `setGeometry` hands it to the model, so that it becomes part of the transaction.
          const geometry = graph.model.isEdge(cell) ? graph.getCellGeometry(cell)?.clone() : null;
          if (!geometry) continue;
          fn(geometry, value);
          graph.model.setGeometry(cell, geometry);
        }
      });
    });
  },
});

type EdgeGeometry = typeof edgeGeometry;
declare module './ArrangePanel' {
  interface ArrangePanel extends EdgeGeometry {}
}
extend(ArrangePanel, edgeGeometry);
