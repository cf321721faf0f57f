/*
 * Carries out the drawing of a metafile on its own canvas, taking everything it needs from the
 * state passed with each call. `Start` has to come first, because it sizes the canvas and moves
 * the picture's corner to its origin. Figures, text and images then go through `paint`, which sets
 * clips, transformation and style, runs the given drawing and puts the context back, so no call
 * affects the next.
 */
import type { DrawingState, Paint, Path } from './DrawingState';
import { concat } from './matrices';
import { UDOC } from './UDOC';

const alignments: CanvasTextAlign[] = ['left', 'right', 'center'];
/** Metafiles tell how wide a text was in its own font; further than this, another font isn't stretched. */
const stretchLimits = { min: 0.5, max: 2 };

/** Paints a metafile on a canvas off the screen. */
export class ToContext2D {
  readonly canvas = new OffscreenCanvas(1, 1);
  readonly context = this.canvas.getContext('2d')!;
  /** There is something to show. */
  isValid = true;

  /** Takes the edges of the picture. */
  Start(left: number, top: number, right: number, bottom: number): void {
    const [width, height] = [right - left, bottom - top];
    // Without an area the canvas keeps its single pixel and `isValid` tells callers to discard it.
    if (width > 0 && height > 0) {
      this.canvas.width = width;
      this.canvas.height = height;
    } else this.isValid = false;
    // Has to follow the resizing, which resets the context and its transformation.
    this.context.translate(-left, -top);
  }

  Fill(state: DrawingState): void {
    this.paint(state, () => {
      this._draw(state.pth);
      this.context.fill(state.fillRule);
    });
  }

  Stroke(state: DrawingState): void {
    this.paint(state, () => {
      this._draw(state.pth);
      this.context.stroke();
    });
  }

  /** @param width the width that the text takes, if it is known */
  PutText(state: DrawingState, text: string, width?: number): void {
    const { context } = this;
    const { Tm, Tal, Tun, Tfs } = state.font;
    // Glyphs are flipped first because `Tm` counts y upwards: with a `Tm` of [1, 0, 0, -1, x, y]
    // the two flips cancel and the text stands upright at (x, y).
    this.paint({ ...state, transformMatrix: concat(concat([1, 0, 0, -1, 0, 0], Tm), state.transformMatrix) }, () => {
      const natural = context.measureText(text).width;
      // A known width of 150 for text that measures 100 stretches it by 1.5; a width of 300 would
      // need 3 and leaves it unstretched.
      const stretch = width && natural ? width / natural : 1;
      if (stretch >= stretchLimits.min && stretch <= stretchLimits.max) context.scale(stretch, 1);
      context.fillText(text, 0, 0);
      // Drawn after the scaling, so the line stretches with the text. It starts a full width to
      // the left for right-aligned text and half a width for centred text.
      if (Tun) context.fillRect(-natural * [0, 1, 0.5][Tal], Tfs * 0.1, natural, Math.max(1, Tfs / 15));
    });
  }

  /** Paints RGBA bytes. Negative sizes mirror the picture. */
  PutImage(
    state: DrawingState,
    pixels: Uint8ClampedArray,
    x: number,
    y: number,
    w: number,
    h: number,
    wDest: number,
    hDest: number,
  ): void {
    // `putImageData` ignores clips and transformations, so the pixels go to a canvas of their own,
    // which `drawImage` then paints with both applied.
    const picture = new OffscreenCanvas(w, h);
    const pictureContext = picture.getContext('2d')!;
    const data = pictureContext.createImageData(w, h);
    data.data.set(pixels);
    pictureContext.putImageData(data, 0, 0);
    this.paint(state, () => {
      this.context.translate(...UDOC.G.adjustCoordinates(state, x, y));
      this.context.scale(Math.sign(wDest), Math.sign(hDest));
      this.context.drawImage(picture, 0, 0, Math.abs(wDest), Math.abs(hDest));
    });
  }

  private paint(state: DrawingState, draw: () => void): void {
    const { context } = this;
    context.save();
    // Clips are already in pixels of the picture, so they are applied before the state's
    // transformation. Each one narrows the area left by those before it.
    for (const clip of state.clips) {
      this._draw(clip);
      context.clip();
    }
    context.transform(...state.transformMatrix);
    this._setStyle(state);
    draw();
    context.restore();
  }

  private _draw({ cmds, crds }: Path): void {
    const { context } = this;
    context.beginPath();
    let at = 0;
    // Relies on arguments being evaluated from left to right, so x is taken before y.
    const next = (): number => crds[at++];
    for (const command of cmds) {
      if (command === 'M') context.moveTo(next(), next());
      else if (command === 'L') context.lineTo(next(), next());
      else if (command === 'C') context.bezierCurveTo(next(), next(), next(), next(), next(), next());
      else if (command === 'Q') context.quadraticCurveTo(next(), next(), next(), next());
      else if (command === 'Z') context.closePath();
    }
  }

  private _getFill({ color, alpha }: Paint): string {
    return `rgba(${color.map(component => Math.round(component * 255)).join()},${alpha})`;
  }

  private _setStyle(state: DrawingState): void {
    const { context } = this;
    context.fillStyle = this._getFill(state.fill);
    context.strokeStyle = this._getFill(state.stroke);
    context.lineCap = state.lineCap;
    context.lineJoin = state.lineJoin;
    context.miterLimit = state.miterLimit;
    const scale = Math.abs(state.viewportExtent[0] / state.windowExtent[0]);
    // Thin lines stay visible: a width of 2 at a scale of 0.4 would be 0.8 and becomes 1.
    context.lineWidth = Math.max(1, state.lineWidth * scale);
    // Reads the width back from the context, so dashes follow the widened line; this must stay
    // below the assignment.
    context.setLineDash(state.lineDash.map(length => length * context.lineWidth));

    const { Tf, Tfs, Tal } = state.font;
    // Quotes and backslashes would break the quoted name in the font string.
    const name = Tf.replace(/["\\]/g, '');
    const weight = /bold/i.test(name) ? 'bold ' : '';
    const slant = /italic|oblique/i.test(name) ? 'italic ' : '';
    // Names of whole fonts are no families, so the family follows.
    const family = name.replace(/[\s-]+(bold|italic|oblique)\b/gi, '');
    // "Arial-Bold" at 12 gives `bold 12px "Arial-Bold", "Arial", sans-serif`.
    context.font = `${weight}${slant}${Tfs}px "${name}"${family === name ? '' : `, "${family}"`}, sans-serif`;
    context.textAlign = alignments[Tal];
  }
}
