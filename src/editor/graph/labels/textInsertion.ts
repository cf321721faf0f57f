import { extend, feature, wrap } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** The look that all new texts share. */
const TEXT_STYLE = 'html=1;align=center;verticalAlign=middle;resizable=0;points=[];';

/** True for a point or an element of the page that belongs to the edge's label. */
const isOnLabel = (state: qzCellState, point: qzPoint, source: Node): boolean => {
  const { text, labelBox } = state;
  return labelBox !== null && (qzUtils.contains(labelBox, point.x, point.y) || text!.node.contains(source));
};

/** New texts where the user double-clicks: on the canvas, in containers and on edges. */
const textInsertion = feature<Graph>()({
  /** Remembers the cell and the element that the first click of a double click hits. */
  recordFirstClick(event: MouseEvent): void {
    if (event.detail > 1) return;
    const point = qzUtils.convertPoint(this.container!, qzEvent.getClientX(event), qzEvent.getClientY(event));
    const cell = this.getCellAt(point.x, point.y);
    this.firstClickState = this.view.getState(cell);
    this.firstClickSource = qzEvent.getSource(event);
  },

  /** The first click selects the group of what it hits, and the second one may meet a handle of that group. */
  findDoubleClicked(cell: qzCell): qzCell {
    const part = this.firstClickState?.cell;
    return part && part !== cell && this.model.isAncestor(cell, part) && this.isCellEditable(part) ? part : cell;
  },

  /** Adds a text if the double click asks for one. Returns the cell whose label is to be edited. */
  insertTextForEvent(event: any, cell?: qzCell | null): qzCell | null {
    if (event && cell?.vertex) return this.findDoubleClicked(cell);
    if (!event) return cell ?? null;
    const point = qzUtils.convertPoint(this.container!, qzEvent.getClientX(event), qzEvent.getClientY(event));
    const source: Element = qzEvent.getSource(event);
    const edge = this.model.isEdge(cell) ? this.view.getState(cell) : null;
    // The first click has selected the edge, and the second one may meet a handle of it
    const first = this.model.isEdge(this.firstClickState?.cell) ? this.firstClickState : null;
    const isSameTarget = first === edge && (edge !== null || this.firstClickSource === source);
    if (!isSameTarget || (edge && isOnLabel(edge, point, source))) return cell ?? null;
    if (this.isCellLocked(edge?.cell ?? this.getDefaultParent())) return cell ?? null;

    const canvas = (this.view.getCanvas() as SVGGElement).ownerSVGElement;
    if (!edge && !(this.dialect === qzConstants.DIALECT_SVG && source === canvas)) return cell ?? null;
    // The click went through all that lies there, such as the open middle of a room
    const ignore = (state: qzCellState): boolean => !this.takesShapesIn(state.cell);
    const state = edge ?? this.view.getState(this.findCellAt(point.x, point.y, { ignore }));
    return this.addText(point.x, point.y, state);
  },

  /** Adds a text at a point of the view: on an edge as its label, else as a cell of its own in the given cell. */
  addText(x: number, y: number, state?: qzCellState | null): qzCell {
    const text = new qzCell(qzResources.get('text'), new qzGeometry());
    text.vertex = true;
    if (state && this.model.isEdge(state.cell)) this.placeOnEdge(text, x, y, state);
    else this.placeText(text, x, y, state);
    return transaction(this.model, () => {
      this.addCells([text], state?.cell ?? null);
      this.fireEvent(new qzEventObject('textInserted', 'cells', [text]));
      // Listeners may have given it another font.
      this.autoSizeCell(text);
      return text;
    });
  },

  placeOnEdge(text: qzCell, x: number, y: number, edge: qzCellState): void {
    const { view } = this;
    text.style = `edgeLabel;${this.appendFontSize(TEXT_STYLE, this.edgeFontSize)}`;
    text.connectable = false;
    const geometry = text.geometry!;
    geometry.relative = true;
    const position = view.getRelativePoint(edge, x, y);
    geometry.x = Math.round(position.x * 10000) / 10000;
    geometry.y = Math.round(position.y);
    // The rounded position is that of another point; the offset makes up for the difference.
    geometry.offset = new qzPoint();
    const place = view.getPoint(edge, geometry)!;
    geometry.offset = new qzPoint(Math.round((x - place.x) / view.scale), Math.round((y - place.y) / view.scale));
  },

  placeText(text: qzCell, x: number, y: number, container?: qzCellState | null): void {
    const { scale, translate } = this.view;
    text.style = `text;${this.appendFontSize(TEXT_STYLE, this.vertexFontSize)}autosize=1;`;
    const geometry = text.geometry!;
    geometry.width = 40;
    geometry.height = 20;
    geometry.x = Math.round(x / scale) - translate.x - (container?.origin.x ?? 0);
    geometry.y = Math.round(y / scale) - translate.y - (container?.origin.y ?? 0);
  },

  appendFontSize(style: string, fontSize?: number | null): string {
    return fontSize == null ? style : `${style}fontSize=${fontSize};`;
  },
});

type TextInsertion = typeof textInsertion;
declare module '../Graph' {
  interface Graph extends TextInsertion {}
}
extend(Graph, textInsertion);

wrap(
  Graph.prototype,
  'init',
  previous =>
    function (container) {
      previous.call(this, container);
      qzEvent.addListener(container, 'click', event => this.recordFirstClick(event));
    },
);

wrap(
  Graph.prototype,
  'dblClick',
  previous =>
    function (event, cell) {
      const isWanted = this.isEnabled() && !qzEvent.isConsumed(event);
      previous.call(this, event, isWanted ? this.insertTextForEvent(event, cell) : cell);
    },
);
