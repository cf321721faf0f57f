import { extend, feature } from '../../compose';
import { qzImageShape } from '../../shape/qzImageShape';
import type { qzImage } from '../../util/qzImage';
import { qzRectangle } from '../../util/qzRectangle';
import { qzGraphView } from './qzGraphView';

const BOUNDS = ['x', 'y', 'width', 'height'] as const;

/** What lies behind the cells. */
const background = feature<qzGraphView>()({
  validateBackground(): void {
    this.validateBackgroundImage();
    this.validateBackgroundPage();
  },

  /** The page behind the diagram is up to the editor. */
  validateBackgroundPage(): void {},

  validateBackgroundImage(): void {
    const image = this.graph.getBackgroundImage();
    // One without a source stands for a picture that can't be drawn.
    if (!image?.src) {
      this.backgroundImage?.destroy();
      this.backgroundImage = null;
      return;
    }
    if (!this.backgroundPane) return;
    if (this.backgroundImage?.image !== image.src) {
      this.backgroundImage?.destroy();
      this.backgroundImage = new qzImageShape(new qzRectangle(0, 0, 1, 1), image.src);
      this.backgroundImage.dialect = this.graph.dialect;
      this.backgroundImage.init(this.backgroundPane);
      this.backgroundImage.redraw();
    }
    this.redrawBackgroundImage(this.backgroundImage, image);
  },

  /** Moves and scales the image. The painted picture stays in place, so that it is not decoded again. */
  redrawBackgroundImage(shape: qzImageShape, image: qzImage): void {
    const { scale, translate } = this;
    const bounds = new qzRectangle(
      scale * (translate.x + (image.x ?? 0)),
      scale * (translate.y + (image.y ?? 0)),
      scale * image.width,
      scale * image.height,
    );
    if (shape.scale === scale && bounds.equals(shape.bounds)) return;
    shape.scale = scale;
    shape.bounds = bounds;

    const picture = shape.node.nodeName === 'g' ? shape.node.firstElementChild : null;
    if (picture && (picture.nodeName === 'image' || picture.nodeName === 'svg')) {
      for (const name of BOUNDS) picture.setAttribute(name, String(bounds[name]));
    } else {
      shape.redraw();
    }
  },
});

type Background = typeof background;
declare module './qzGraphView' {
  interface qzGraphView extends Background {}
}
extend(qzGraphView, background);
