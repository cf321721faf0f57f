import type { DiagramPlace } from '../../canvas/modelUnits';
import { extend, feature } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import { LargeDrawing } from './LargeDrawing';
import { qzGraphView } from './qzGraphView';
import { ViewMove } from './ViewMove';

/** From this number of cells on, painting them anew would make zooming slow. */
const LARGE = 1000;

/** Zoom and translation. Whatever changes, everything is in its place on the screen before the event. */
const scaling = feature<qzGraphView>()({
  scaleAndTranslate(scale: number, dx: number, dy: number): void {
    const previous = { previousScale: this.scale, previousTranslate: this.translate };
    this.moveView(scale, dx, dy);
    this.fireViewEvent(qzEvent.SCALE_AND_TRANSLATE, { scale, translate: this.translate, ...previous });
  },

  setScale(scale: number): void {
    const previousScale = this.scale;
    this.moveView(scale, this.translate.x, this.translate.y);
    this.fireViewEvent(qzEvent.SCALE, { scale, previousScale });
  },

  setTranslate(dx: number, dy: number): void {
    const previousTranslate = this.translate;
    this.moveView(this.scale, dx, dy);
    this.fireViewEvent(qzEvent.TRANSLATE, { translate: this.translate, previousTranslate });
  },

  moveView(scale: number, dx: number, dy: number): void {
    if (scale === this.scale && dx === this.translate.x && dy === this.translate.y) return;
    this.setPlace(scale, dx, dy);
    this.validate();
    this.graph.sizeDidChange();
  },

  /** Where something on the screen lies in the model. */
  toModelUnits({ x, y, width, height }: qzRectangle): qzRectangle {
    const { scale, translate } = this;
    return new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale);
  },

  /** Takes over a scale and a translation for the next validation. */
  setPlace(scale: number, dx: number, dy: number): void {
    const from: DiagramPlace = { scale: this.scale, translate: this.translate };
    this.scale = scale;
    this.translate = new qzPoint(dx, dy);
    if (this.largeDrawing) {
      this.movedFrom ??= from;
      return;
    }
    // A drawing that has grown large is painted anew once, in the way in which it can be moved.
    if (this.isLarge()) this.clear(null, true);
    const move = new ViewMove(from, this);
    if (this.states.map.size > 0 && move.isWholeShift()) this.shiftStates(move);
    else this.invalidate();
  },

  /** Takes a small drawing to another place, where it only has to be painted anew: no edge runs elsewhere for that. */
  shiftStates(move: ViewMove): void {
    const shift = ({ x, y }: qzPoint): qzPoint => new qzPoint(x + move.dx, y + move.dy);
    for (const state of [...this.states.map.values(), ...this.hiddenStates]) {
      const { cell } = state;
      if (!cell.vertex && !cell.edge) continue;
      state.updateCachedBounds();
      move.movePoint(state);
      // The renderer sees by new points that an edge has to be painted. Ends may be missing as long as it has no way
      const points = state.absolutePoints as (qzPoint | null)[] | null;
      state.absolutePoints = (points?.map(point => point && shift(point)) ?? null) as qzPoint[] | null;
      if (cell.edge && state.givenOffset) state.absoluteOffset = shift(state.givenOffset);
      if (state.invalid) continue;
      state.invalid = true;
      this.placed.add(state);
      this.markOutdated(cell);
    }
  },

  /** Whether the drawing is kept as it is painted while the view moves. */
  isLarge(): boolean {
    if (!this.canvas || this.graph.dialect !== qzConstants.DIALECT_SVG) return false;
    let count = 0;
    const waiting = [this.currentRoot ?? this.graph.getModel().getRoot()];
    while (waiting.length > 0 && count < LARGE) {
      const cell = waiting.pop();
      count++;
      for (const child of cell?.children ?? []) waiting.push(child);
    }
    return count >= LARGE;
  },

  /** Chooses how the cells are painted. Only while none is: all of them have to be painted alike. */
  chooseDrawing(): void {
    // What was there is little beside what comes now, of which only that in sight has to be painted at once.
    if (!this.largeDrawing && this.states.map.size < LARGE / 2 && this.isLarge()) this.clear(null, true);
    const isPainted = this.getCellPanes().some(pane => pane.firstChild);
    if (isPainted || this.largeDrawing?.queue.hasBareStates()) return;
    this.largeDrawing?.joinSheets();
    if ((this.largeDrawing !== null) === this.isLarge()) return;
    if (this.largeDrawing) {
      this.largeDrawing.destroy();
      this.largeDrawing = null;
    } else {
      this.largeDrawing = new LargeDrawing(this);
      // Work in steps paints into it before the validation that shows the rest
      this.largeDrawing.show();
    }
  },

  /** Takes the states of a large drawing to where the view is now. Several moves, or one there and back, are one. */
  followPlace(): void {
    const { movedFrom } = this;
    this.movedFrom = null;
    if (!movedFrom) return;
    const move = new ViewMove(movedFrom, this);
    if (!move.isEmpty()) this.moveStates(move);
  },

  /** Takes all states along to another place of the view, which changes nothing about how they are painted. */
  moveStates(move: ViewMove): void {
    for (const state of this.states.map.values()) this.moveState(state, move);
    for (const state of this.hiddenStates) this.moveState(state, move);
  },

  moveState(state: qzCellState, move: ViewMove): void {
    state.leftAt ??= move.from;
    const { cellRenderer } = this.graph;
    if (state.control) cellRenderer.redrawControl(state);
    if (state.overlays) cellRenderer.redrawCellOverlays(state);
  },

  /** The move of what was in its place while the view was elsewhere to where all states are now. */
  getMoveFrom(place: DiagramPlace): ViewMove {
    return new ViewMove(place, this.movedFrom ?? this);
  },

  /** Moves what follows the view only when somebody asks for it. */
  moveParts(state: qzCellState, move: ViewMove): void {
    const { absolutePoints, givenOffset, boundingBox, cell, paintedShape, paintedText } = state;
    const place = this.movedFrom ?? this;
    if (cell.edge) move.moveRectangle(state);
    // From the model: rounding errors of many moves must not add up, since they could reach it
    else this.placeAtOrigin(state, state.unscaledWidth ?? 0, state.unscaledHeight ?? 0, place);
    if (absolutePoints) move.movePoints(absolutePoints);
    move.moveRectangle(boundingBox);
    if (cell.edge && givenOffset) move.movePoint(givenOffset);
    else if (givenOffset) {
      givenOffset.x *= move.factor;
      givenOffset.y *= move.factor;
    }
    const moveShape = (shape: qzShape): void => {
      shape.scale = place.scale;
      // The shape has these in common with its state, unless one of them has changed since
      if (shape.points && shape.points !== absolutePoints) move.movePoints(shape.points);
      move.moveRectangle(shape.bounds);
    };
    move.moveRectangle(paintedShape?.boundingBox ?? null);
    move.moveRectangle(paintedText?.boundingBox ?? null);
    if (paintedShape) moveShape(paintedShape);
    if (!paintedText) return;
    moveShape(paintedText);
    move.moveRectangle(paintedText.unrotatedBoundingBox);
  },

  fireViewEvent(name: string, properties: Record<string, any>): void {
    this.fireEvent(new qzEventObject(name, ...Object.entries(properties).flat()));
  },
});

type Scaling = typeof scaling;
declare module './qzGraphView' {
  interface qzGraphView extends Scaling {}
}
extend(qzGraphView, scaling);
