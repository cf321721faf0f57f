import rough from 'roughjs';
import type { RoughCanvas as Renderer } from 'roughjs/bin/canvas';
import type { Drawable, OpSet, Options } from 'roughjs/bin/core';
import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';

const generator = rough.generator();

/** Lines by the figure and the options that they were made for: a diagram is painted more often than it changes. */
const drawables = new Map<string, Drawable>();
const maxDrawables = 1000;

/** What the library makes of a figure. The seed in the options makes it the same each time. */
export function getDrawable(figure: 'path' | 'rectangle' | 'ellipse', args: unknown[], options: Options): Drawable {
  const key = JSON.stringify([figure, args, options]);
  let drawable = drawables.get(key);
  if (!drawable) {
    drawable = (generator[figure] as (...values: unknown[]) => Drawable)(...args, options);
    if (drawables.size >= maxDrawables) drawables.delete(drawables.keys().next().value!);
    drawables.set(key, drawable);
  }
  return drawable;
}

/** Builds the lines as a path of the canvas, ready to be painted. */
function tracePath(canvas: qzAbstractCanvas2D, { ops }: OpSet): void {
  canvas.begin();
  for (const { op, data } of ops) {
    if (op === 'move') canvas.moveTo(data[0], data[1]);
    else if (op === 'lineTo') canvas.lineTo(data[0], data[1]);
    else canvas.curveTo(data[0], data[1], data[2], data[3], data[4], data[5]);
  }
  canvas.end();
}

/** The lines of a filling are strokes in the colour of the filling. */
function fillSketch(canvas: qzAbstractCanvas2D, drawing: OpSet, options: Options): void {
  const { fillWeight = -1, strokeWidth = 1, fill } = options;
  canvas.save();
  canvas.setStrokeAlpha(canvas.state.fillAlpha);
  canvas.setStrokeColor(fill);
  canvas.setStrokeWidth(fillWeight < 0 ? strokeWidth / 2 : fillWeight);
  canvas.setDashed(false);
  tracePath(canvas, drawing);
  canvas.stroke();
  canvas.restore();
}

/** The library has chosen the filling, so the canvas must not add the pattern of that name. */
function fillPlainly(canvas: qzAbstractCanvas2D): void {
  const { fillStyle } = canvas.state;
  canvas.setFillStyle(null);
  canvas.fill();
  canvas.setFillStyle(fillStyle);
}

/** The library's renderer, which draws on a canvas of diagrams instead of one of the browser. */
export function createRoughCanvas(canvas: qzAbstractCanvas2D): Renderer {
  const renderer = rough.canvas({ getContext: () => canvas } as unknown as HTMLCanvasElement);
  renderer.draw = ({ sets, options }) => {
    for (const drawing of sets) {
      if (drawing.type === 'fillSketch') {
        fillSketch(canvas, drawing, options);
        continue;
      }
      tracePath(canvas, drawing);
      if (drawing.type === 'fillPath') fillPlainly(canvas);
      else canvas.stroke();
    }
  };
  renderer.path = (d, options = {}) => {
    const drawable = getDrawable('path', [d], options);
    renderer.draw(drawable);
    return drawable;
  };
  return renderer;
}
