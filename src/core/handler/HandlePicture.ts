import { qzImageShape } from '../shape/qzImageShape';
import type { qzImage } from '../util/qzImage';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';

/** A picture above the diagram: a handle, or a mark that can be pressed. */
export class HandlePicture extends qzImageShape {
  /** How far beside the picture it can still be pressed. */
  pressRoom = 0;

  /** What the handle stands for, where that lies beside it. It can be pressed there too. */
  anchor: qzPoint | null = null;

  constructor({ src, width, height }: qzImage, centre = new qzPoint(width / 2, height / 2)) {
    super(new qzRectangle(Math.round(centre.x - width / 2), Math.round(centre.y - height / 2), width, height), src);
    this.preserveImageAspect = false;
  }

  override createBoundingBox(): qzRectangle | null {
    const box = super.createBoundingBox()?.grow(this.pressRoom) ?? null;
    const { anchor, bounds } = this;
    if (box && anchor && bounds) {
      const { width, height } = bounds;
      box.add(new qzRectangle(anchor.x - width / 2, anchor.y - height / 2, width, height));
    }
    return box;
  }
}
