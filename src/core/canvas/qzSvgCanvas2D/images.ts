/*
 * Draws images as SVG elements and cuts images and labels to a shape. An image with a CSS clip
 * path goes from image to processClipPath, which builds a clipPath element, resizes the image to
 * match and hands both to setClip. CSS shapes are worked out as fractions of the image between 0
 * and 1, while the rectangles of createClip are in output coordinates. Identifiers are chosen by
 * what the page or the export already holds, so each clip path has to be added before the next
 * identifier is made.
 */
import { extend, feature } from '../../compose';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import type { Flag } from '../qzAbstractCanvas2D';
import { qzSvgCanvas2D } from './qzSvgCanvas2D';

/** Images and the paths that clip images and labels. */
const images = feature<qzSvgCanvas2D>()({
  image(
    x: number,
    y: number,
    w: number,
    h: number,
    src: string,
    aspect: Flag = true,
    flipH: Flag = false,
    flipV: Flag = false,
    clipPath?: string | null,
  ): void {
    const { state } = this;
    const { scale } = state;
    const left = x + state.dx;
    const top = y + state.dy;
    const node = this.createElement('image');
    node.setAttribute('x', String(this.format(left * scale) + this.imageOffset));
    node.setAttribute('y', String(this.format(top * scale) + this.imageOffset));
    node.setAttribute('width', String(this.format(w * scale)));
    node.setAttribute('height', String(this.format(h * scale)));
    node.setAttributeNS(qzConstants.NS_XLINK, 'xlink:href', this.rewriteImageSource(src));
    // A null for aspect counts as true, like a missing one.
    if (!(aspect ?? true)) node.setAttribute('preserveAspectRatio', 'none');
    if (state.alpha < 1 || state.fillAlpha < 1) node.setAttribute('opacity', String(state.alpha * state.fillAlpha));

    let transform = state.transform ?? '';
    if (flipH || flipV) {
      // SVG applies the rightmost transform first: the box is shifted, then mirrored about zero,
      // and so lands on itself. With left 10 and w 30 the shift is -50, which takes the edge at 10
      // to -40 and then to 40.
      const [sx, ex] = flipH ? [-1, -w - 2 * left] : [1, 0];
      const [sy, ey] = flipV ? [-1, -h - 2 * top] : [1, 0];
      transform += `scale(${sx},${sy})translate(${ex * scale},${ey * scale})`;
    }
    if (transform) node.setAttribute('transform', transform);
    if (!this.pointerEvents) node.setAttribute('pointer-events', 'none');
    // Has to follow the attributes above, because the position and size written there are replaced
    // for a cropped image.
    if (clipPath) this.processClipPath(node, clipPath, new qzRectangle(left, top, w, h));
    this.root.appendChild(node);
  },

  /** Crops an image and enlarges it so that the part that is left covers the bounds. */
  processClipPath(element: Element, clipPath: string, bounds: qzRectangle): void {
    const { scale } = this.state;
    const clip = this.createElement('clipPath');
    let box: qzRectangle | null;
    try {
      clip.setAttribute('id', this.createClipPathId(clipPath));
      // The shape is given in fractions of the element's own box, so it follows the image when
      // that is enlarged below.
      clip.setAttribute('clipPathUnits', 'objectBoundingBox');
      box = this.appendClipPath(clip, clipPath, bounds);
    } catch {
      // A clip path without parentheses ends here: the image keeps its plain position and size and
      // is not clipped.
      return;
    }
    // An area of zero would divide by zero. For a box from 0.25 to 0.75 across an image 100 wide,
    // the new width is 200 and x moves 50 to the left, so the visible half starts at the old x and
    // is 100 wide.
    if (box && box.width > 0 && box.height > 0) {
      const width = (bounds.width * scale) / box.width;
      const height = (bounds.height * scale) / box.height;
      element.setAttribute('x', String(bounds.x * scale - width * box.x + this.imageOffset));
      element.setAttribute('y', String(bounds.y * scale - height * box.y + this.imageOffset));
      element.setAttribute('width', String(width));
      element.setAttribute('height', String(height));
    }
    this.setClip(element, clip);
  },

  /** An identifier of its own for each clip path on the page; in an export, equal clip paths share one. */
  createClipPathId(clipPath: string): string {
    let name = 'qz-clippath-' + clipPath.replace(/[^a-zA-Z0-9]+/g, '-');
    if (!name.endsWith('-')) name += '-';
    let number = 0;
    // Different clip paths can give the same name, as inset(1.5%) and inset(1 5%) do, so a number
    // recorded for another clip path is passed over, as is one in use on the page.
    while (document.getElementById(name + number) || (this.clipPaths[name + number] ?? clipPath) !== clipPath) number++;
    if (!this.isOnPage()) this.clipPaths[name + number] = clipPath;
    return name + number;
  },

  /** Adds the shape of a CSS clip path. Returns its box as fractions of the image, null for an unknown shape. */
  appendClipPath(clip: Element, clipPath: string, bounds: qzRectangle): qzRectangle | null {
    const args = /\(([^)]*)\)/.exec(clipPath);
    if (!args) throw new Error(`No arguments in the clip path "${clipPath}"`);
    if (clipPath.startsWith('polygon')) return this.appendPolygonClip(args[1], clip, bounds);
    if (clipPath.startsWith('circle')) return this.appendCircleClip(args[1], clip, bounds);
    if (clipPath.startsWith('ellipse')) return this.appendEllipseClip(args[1], clip, bounds);
    if (clipPath.startsWith('inset')) return this.appendInsetClip(args[1], clip, bounds);
    return null;
  },

  appendPolygonClip(args: string, clip: Element, _bounds: qzRectangle): qzRectangle {
    const names = splitClipValues(args);
    const values = names.map((_, index) => this.parseClipValue(names, index));
    this.appendClipShape(clip, 'polygon', { points: values.join(',') });
    // The list is flat, x and y in turn: 50% 0%, 100% 100%, 0% 100% gives 0.5, 0, 1, 1, 0, 1 and a
    // box that covers the whole image.
    const xs = values.filter((_, index) => index % 2 === 0);
    const ys = values.filter((_, index) => index % 2 === 1);
    const [x, y] = [Math.min(...xs), Math.min(...ys)];
    return new qzRectangle(x, y, Math.max(...xs) - x, Math.max(...ys) - y);
  },

  appendCircleClip(args: string, clip: Element, _bounds: qzRectangle): qzRectangle {
    const names = splitClipValues(args);
    // Index 1 is passed over because the word "at" stands there, as in 50% at 50% 50%.
    const [r, cx, cy] = [0, 2, 3].map(index => this.parseClipValue(names, index));
    this.appendClipShape(clip, 'circle', { r, cx, cy });
    return new qzRectangle(cx - r, cy - r, 2 * r, 2 * r);
  },

  appendEllipseClip(args: string, clip: Element, _bounds: qzRectangle): qzRectangle {
    const names = splitClipValues(args);
    const [rx, ry, cx, cy] = [0, 1, 3, 4].map(index => this.parseClipValue(names, index));
    this.appendClipShape(clip, 'ellipse', { rx, ry, cx, cy });
    return new qzRectangle(cx - rx, cy - ry, 2 * rx, 2 * ry);
  },

  appendInsetClip(args: string, clip: Element, _bounds: qzRectangle): qzRectangle {
    const names = splitClipValues(args);
    // A single inset serves all four sides, since parseClipValue repeats the last value: 10% gives
    // a box at 0.1, 0.1 that is 0.8 wide and high.
    const [top, right, bottom, left] = [0, 1, 2, 3].map(index => this.parseClipValue(names, index));
    const box = new qzRectangle(left, top, 1 - right - left, 1 - top - bottom);
    const radius = names.length > 4 && names[4] === 'round' ? this.parseClipValue(names, 5) : 0;
    this.appendClipShape(clip, 'rect', {
      x: box.x,
      y: box.y,
      width: box.width,
      height: box.height,
      ...(radius ? { rx: radius, ry: radius } : {}),
    });
    return box;
  },

  appendClipShape(clip: Element, tagName: string, attributes: Record<string, string | number>): void {
    const shape = this.createElement(tagName);
    for (const [name, value] of Object.entries(attributes)) shape.setAttribute(name, String(value));
    clip.appendChild(shape);
  },

  /** A value as a fraction of the image. Behind the end of the list stands the last value. */
  parseClipValue(values: string[], index: number): number {
    const value = values[Math.min(index, values.length - 1)];
    if (value === 'center') return 0.5;
    if (value === 'top' || value === 'left') return 0;
    const number = Number.parseFloat(value);
    // The words right and bottom are no numbers and become 1, the far edge. Numbers are
    // percentages held between 0 and 1, so 150% also gives 1.
    return Number.isNaN(number) ? 1 : Math.max(0, Math.min(1, number / 100));
  },

  /** Clips an element. On the screen the clip path lies beside it and so is removed together with it. */
  setClip(element: Element, clip: Element): void {
    const onPage = this.isOnPage();
    // An export reuses the clip path that already has this identifier, and the new element is
    // dropped. On the page the new one is added each time.
    const known = !onPage && this.root.ownerDocument.getElementById(clip.id);
    if (!known) (this.defs ?? this.root).appendChild(clip);
    element.setAttribute('clip-path', this.getReference(clip.id, onPage && !qzClient.IS_CHROMEAPP));
  },

  /** A rectangle on the output as a clip path. */
  createClip(x: number, y: number, w: number, h: number): Element {
    const [left, top, width, height] = [x, y, w, h].map(Math.round);
    const name = `qz-clip-${left}-${top}-${width}-${height}-`;
    let number = 0;
    while (document.getElementById(name + number)) number++;
    const clip = this.createElement('clipPath');
    clip.setAttribute('id', name + number);
    // Without clipPathUnits the numbers are in the coordinates of the clipped element, so a
    // transform on that element moves the clip with it.
    this.appendClipShape(clip, 'rect', { x: left, y: top, width, height });
    return clip;
  },
});

const splitClipValues = (args: string): string[] => args.trim().split(/[\s,]+/);

type Images = typeof images;
declare module './qzSvgCanvas2D' {
  interface qzSvgCanvas2D extends Images {}
}
// The declaration above adds types alone. The methods reach the class through this call, so the
// module has to be imported for its effect, as index.ts does.
extend(qzSvgCanvas2D, images);
