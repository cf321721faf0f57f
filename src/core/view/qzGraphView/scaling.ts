import { extend, feature } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzGraphView } from './qzGraphView';

/** Where a diagram is shown: the point (x, y) of its model lies at (scale × (translate.x + x), …) on the screen. */
export interface DiagramPlace {
  readonly scale: number;
  readonly translate: qzPoint;
}

type Points = (qzPoint | null)[];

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

  /** Takes over a scale and a translation. What is painted follows at the next validation. */
  setPlace(scale: number, dx: number, dy: number): void {
    this.scale = scale;
    this.translate = new qzPoint(dx, dy);
  },

  /** Takes the cells to where the view is now: they are painted in the units of the model. */
  showCells(): void {
    const { scale, translate, drawPane } = this;
    const transform = `translate(${scale * translate.x}px,${scale * translate.y}px) scale(${scale})`;
    if (this.drawing) this.drawing.show();
    else if (drawPane) Object.assign(drawPane.style, { transform, transformOrigin: '0 0' });
    if (transform === this.shownTransform) return;
    this.shownTransform = transform;
    // These lie above the drawing
    const { cellRenderer } = this.graph;
    for (const state of this.states.map.values()) {
      if (state.control) cellRenderer.redrawControl(state);
      if (state.overlays) cellRenderer.redrawCellOverlays(state);
    }
  },

  /**
   * Works as if the diagram was shown at 100 % from its corner: all places are in its own units then. Cells are placed and
   * painted so, and what plug-ins register for that takes part in it.
   */
  inModelUnits<T>(work: () => T): T {
    if (this.screenPlace) return work();
    this.screenPlace = { scale: this.scale, translate: this.translate };
    Object.assign(this, { scale: 1, translate: new qzPoint() });
    try {
      return work();
    } finally {
      Object.assign(this, this.screenPlace);
      this.screenPlace = null;
    }
  },

  /** Meanwhile, the view is again where it is on the screen, for handles and icons that lie above the drawing. */
  onScreen<T>(work: () => T): T {
    if (!this.screenPlace) return work();
    Object.assign(this, this.screenPlace);
    this.screenPlace = null;
    try {
      return work();
    } finally {
      this.screenPlace = { scale: this.scale, translate: this.translate };
      Object.assign(this, { scale: 1, translate: new qzPoint() });
    }
  },

  /** Where something on the screen lies in the model. */
  toModelUnits({ x, y, width, height }: qzRectangle): qzRectangle {
    const { scale, translate } = this;
    return new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale);
  },

  /** Whether places on the screen are those in the model: then nobody needs copies. */
  isAtOrigin(): boolean {
    return this.scale === 1 && this.translate.x === 0 && this.translate.y === 0;
  },

  /** Where something in the model is seen. */
  showBox(box: qzRectangle | null): qzRectangle | null {
    if (!box || this.isAtOrigin()) return box;
    const { scale, translate } = this;
    return new qzRectangle(
      scale * (translate.x + box.x),
      scale * (translate.y + box.y),
      scale * box.width,
      scale * box.height,
    );
  },

  showPoint({ x, y }: qzPoint): qzPoint {
    return new qzPoint(this.scale * (this.translate.x + x), this.scale * (this.translate.y + y));
  },

  showPoints(points: qzPoint[] | null): qzPoint[] | null {
    if (!points || this.isAtOrigin()) return points;
    return (points as Points).map(point => point && this.showPoint(point)) as qzPoint[];
  },

  /** The other way round. */
  takePoint({ x, y }: qzPoint): qzPoint {
    return new qzPoint(x / this.scale - this.translate.x, y / this.scale - this.translate.y);
  },

  takePoints(points: qzPoint[] | null): qzPoint[] | null {
    if (!points || this.isAtOrigin()) return points;
    return (points as Points).map(point => point && this.takePoint(point)) as qzPoint[];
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
