import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import { type Pen, type Step, setFill, setStroke } from '../../editor/shapes/drawing';

type Name = string | ((pen: Pen) => string);

/** The picture of a stencil set that fills the box of the step, in the colours that are set; none for an unknown name. */
export const picture =
  (name: Name): Step =>
  pen => {
    const { w, h } = pen.lengths;
    const stencil = qzStencilRegistry.getStencil(typeof name === 'string' ? name : name(pen));
    stencil?.drawShape(pen.c, pen.shape, 0, 0, w, h);
  };

/** The same in one colour, without lines around it. */
export const glyph =
  (name: Name, color: string): Step =>
  pen => {
    setFill(color)(pen);
    setStroke('none')(pen);
    picture(name)(pen);
  };
