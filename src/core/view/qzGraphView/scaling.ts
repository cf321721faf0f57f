import { extend, feature } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzGraphView } from './qzGraphView';

/** Zoom and translation. Whatever changes, everything is laid out again once, before the event. */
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
    this.scale = scale;
    this.translate = new qzPoint(dx, dy);
    this.revalidate();
    this.graph.sizeDidChange();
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
