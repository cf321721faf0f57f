import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { qzShape } from '../../core/shape/qzShape';
import type { StyleMap } from '../../core/types';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { getSymbolBounds } from '../../editor/shapes/doubles';
import { registerFamily } from '../../editor/shapes/drawing';

/** A shape with further ones on it, which the style names and places: "symbol0" is the first, the others lie on it. */
export class qzShapeSysMLComposite extends qzShape {
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const { style } = this;
    if (!style) return;
    const base = this.createPart('symbol0', style);
    if (base) {
      c.save();
      base.paintVertexShape(c, x, y, w, h);
      c.restore();
    }
    c.setDashed(false);
    const body = new qzRectangle(x, y, w, h);
    for (let i = 1; ; i++) {
      const key = `symbol${i}`;
      const symbol = this.createPart(key, { ...style });
      if (!symbol) return;
      const box = getSymbolBounds(this, key, body, 0);
      symbol.direction = qzUtils.getValue(style, `${key}Direction`, null);
      c.save();
      symbol.updateTransform(c, box.x, box.y, box.width, box.height);
      symbol.paintVertexShape(c, box.x, box.y, box.width, box.height);
      c.restore();
    }
  }

  /** None for a name without a class, and for this class itself: it would go on for ever. */
  private createPart(key: string, style: StyleMap): qzShape | null {
    const name = qzUtils.getValue(style, key, null);
    const partClass = name === null ? null : qzCellRenderer.prototype.getShape(name);
    if (!partClass || partClass === qzShapeSysMLComposite) return null;
    const { fill, stroke, strokewidth, isRounded, outline } = this;
    return Object.assign(new partClass(), { style, fill, stroke, strokewidth, isRounded, outline });
  }
}

registerFamily('qzgraph.sysml', { composite: qzShapeSysMLComposite });
