/*
 * Turns SVG pictures into vector figures on the page instead of embedding them as image files.
 * Before export, loadOutlines lets the graph's shapes paint onto a canvas that only records image
 * sources, then parses each SVG among them into this.outlines. When a shape is really painted,
 * image() looks its source up there and, unless a clip path is set, passes the outlines to
 * drawOutlines. That lookup can't wait, so a source not loaded by then is embedded as a picture.
 */
import { qzAbstractCanvas2D } from '../../../../core/canvas/qzAbstractCanvas2D';
import { extend, feature } from '../../../../core/compose';
import { fromBase64 } from '../../../../core/io/base64';
import type { Graph } from '../../../../editor/graph';
import { MAX_ROW_LENGTH } from '../../ownRows';
import { type Outlines, readOutlines } from './outlines';
import { loadPicture, parseDataUri } from './pictures';
import { type Box, qzVsdxCanvas2D } from './qzVsdxCanvas2D';

const isSvg = (source: string): boolean => /^data:image\/svg|^(?!data:).*\.svg$/.test(source);

/** Looks which pictures shapes paint, and paints nothing. */
class ImageFinder extends qzAbstractCanvas2D {
  readonly sources = new Set<string>();

  override image(_x: number, _y: number, _w: number, _h: number, source: string): void {
    this.sources.add(source);
  }
}

/** Pictures that are made of outlines are drawn: they are sharp at any size, and need no file. */
const drawnImages = feature<qzVsdxCanvas2D>()({
  /** Has to be over before the page is written. */
  async loadOutlines(graph: Graph): Promise<void> {
    const finder = new ImageFinder();
    const vertices = Object.values(graph.model.cells ?? {}).filter(cell => cell.vertex);
    // Shapes of one style paint the same picture.
    for (const cell of new Map(vertices.map(vertex => [vertex.style, vertex])).values()) {
      const shape = graph.view.getState(cell)?.shape;
      if (shape?.checkBounds()) shape.paint(finder);
    }
    for (const source of finder.sources) {
      // A null entry counts as present too, so a source that could not be read is not tried again.
      if (source.length > MAX_ROW_LENGTH || this.outlines.has(source) || !isSvg(source)) continue;
      this.outlines.set(source, await this.readImage(source));
    }
  },

  async readImage(source: string): Promise<Outlines | null> {
    try {
      const { data, isBase64 } = parseDataUri(source) ?? (await loadPicture(this.rewriteImageSource(source)));
      // Text that is not Base64 holds one character for each byte, so the codes are the bytes,
      // which are then decoded as UTF-8.
      const bytes = isBase64 ? fromBase64(data) : Uint8Array.from(data, letter => letter.charCodeAt(0));
      return readOutlines(new TextDecoder().decode(bytes));
    } catch (error) {
      // It may still be shown as a picture.
      console.warn(error);
      return null;
    }
  },

  drawOutlines(
    { width, height, figures }: Outlines,
    box: Box,
    keepsAspect: boolean,
    flipH: boolean,
    flipV: boolean,
  ): void {
    if (this.cellState) this.drawnStates.add(this.cellState);
    const scales = [box.width / width, box.height / height];
    // A 100 by 50 picture in a 200 by 200 box has scales 2 and 4; keeping its aspect takes 2 for
    // both, which leaves 50 free above and below.
    const [scaleX, scaleY] = keepsAspect ? [Math.min(...scales), Math.min(...scales)] : scales;
    const [centerX, centerY] = [box.x + box.width / 2, box.y + box.height / 2];
    // Coordinates alternate, x at even indexes and y at odd ones; a flip mirrors them about the
    // centre of the box.
    const place = (value: number, index: number): number =>
      index % 2
        ? centerY + (value - height / 2) * scaleY * (flipV ? -1 : 1)
        : centerX + (value - width / 2) * scaleX * (flipH ? -1 : 1);
    for (const { steps, fill, fillOpacity, stroke, strokeOpacity, strokeWidth } of figures) {
      this.save();
      this.setShadow(false);
      this.setDashed(false);
      this.setFillAlpha(fillOpacity);
      this.setStrokeAlpha(strokeOpacity);
      this.setStrokeColor(stroke);
      // Strokes have one width, so uneven scales are averaged geometrically: 2 and 8 give 4.
      this.setStrokeWidth(strokeWidth * Math.sqrt(scaleX * scaleY));
      if (fill?.second) this.setGradient(fill.color, fill.second, 0, 0, 0, 0, fill.direction);
      else this.setFillColor(fill?.color ?? null);
      this.begin();
      for (const [operation, ...points] of steps)
        (this[operation] as (...values: number[]) => void)(...points.map(place));
      this.fillAndStroke();
      this.restore();
    }
  },
});

type DrawnImages = typeof drawnImages;
declare module './qzVsdxCanvas2D' {
  interface qzVsdxCanvas2D extends DrawnImages {}
}
extend(qzVsdxCanvas2D, drawnImages);
