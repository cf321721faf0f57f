import { wrap } from '../../../core/compose';
import { createSvgDataUri } from '../../../core/io/svgDataUri';
import { qzImageShape } from '../../../core/shape/qzImageShape';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { readViewBox } from './readViewBox';

const SVG_URI = 'data:image/svg+xml;base64,';

/** A picture is cropped when its drawing takes less than this share of it. */
const FULL = 0.7;

/** A length in user units; null for none and for a percentage. */
const getLength = (svg: SVGSVGElement, name: string): number | null => {
  const text = svg.getAttribute(name);
  const length = text && !text.endsWith('%') ? Number.parseFloat(text) : Number.NaN;
  return Number.isNaN(length) ? null : length;
};

const getArea = (matrix: DOMMatrix | null): number =>
  matrix ? Math.abs(matrix.a * matrix.d - matrix.b * matrix.c) : 0;

/** Half the width of the widest line, in the units of the view box. */
const getLineReach = (svg: SVGSVGElement): number => {
  const unit = getArea(svg.getScreenCTM());
  const reaches = Array.from(svg.querySelectorAll('*'), element => {
    if (!(element instanceof SVGGeometryElement) || unit === 0) return 0;
    const { stroke, strokeWidth } = getComputedStyle(element);
    if (stroke === 'none') return 0;
    return (Number.parseFloat(strokeWidth) / 2) * Math.sqrt(getArea(element.getScreenCTM()) / unit) || 0;
  });
  return reaches.reduce((widest, reach) => Math.max(widest, reach), 0);
};

/** What the picture, which must be part of the page, draws. */
const getDrawnBox = (svg: SVGSVGElement, viewBox: qzRectangle | null): qzRectangle | null => {
  const { x, y, width, height } = svg.getBBox();
  if (!(width > 0 && height > 0)) return null;
  const box = new qzRectangle(x, y, width, height);
  if (viewBox && width * height >= FULL * viewBox.width * viewBox.height) return null;
  // The extent of figures leaves out their lines.
  box.grow(getLineReach(svg));
  return box;
};

const crop = (svg: SVGSVGElement): void => {
  const width = getLength(svg, 'width');
  const height = getLength(svg, 'height');
  const values = readViewBox(svg);
  const hasBox = width !== null && height !== null && values.length >= 4;
  const viewBox = hasBox ? new qzRectangle(values[0], values[1], values[2], values[3]) : null;
  const box = getDrawnBox(svg, viewBox);
  if (!box) return;
  svg.setAttribute('viewBox', [box.x, box.y, box.width, box.height].join(' '));
  svg.setAttribute('width', String(viewBox ? (box.width / viewBox.width) * width! : box.width));
  svg.setAttribute('height', String(viewBox ? (box.height / viewBox.height) * height! : box.height));
};

/** Runs work on a picture while the page lays it out, where its style sheets reach nothing else. */
const inPage = (svg: SVGSVGElement, work: () => void): void => {
  const host = document.createElement('div');
  host.style.cssText = 'position:absolute;visibility:hidden';
  host.attachShadow({ mode: 'open' }).append(svg);
  document.body.append(host);
  try {
    work();
  } catch {
    // What can't be measured stays as it is.
  } finally {
    host.remove();
  }
};

const statics = {
  /**
   * An SVG picture without the empty space around its drawing, and without anything that could run. Only pictures that
   * state how they keep their proportions are cropped, or all with `ignorePreserveAspect`.
   */
  clipSvgDataUri(dataUri: string, ignorePreserveAspect = false): string {
    if (!dataUri?.startsWith(SVG_URI)) return dataUri;
    try {
      const markup = Graph.getSvgFromDataUri(dataUri)!;
      const start = markup.indexOf('<svg');
      if (start < 0) return dataUri;
      const parsed = new DOMParser().parseFromString(markup.slice(start), 'text/html');
      const svg = parsed.querySelector('svg');
      if (!svg) return dataUri;
      Graph.sanitizeNode(svg);
      if (ignorePreserveAspect || svg.hasAttribute('preserveAspectRatio')) inPage(svg, () => crop(svg));
      return createSvgDataUri(qzUtils.getXml(svg));
    } catch {
      return dataUri;
    }
  },
};

type Statics = typeof statics;
declare module '../Graph' {
  namespace Graph {
    let clipSvgDataUri: Statics['clipSvgDataUri'];
  }
}
Object.assign(Graph, statics);

declare module '../../../core/shape/qzImageShape' {
  interface qzImageShape {
    /** The cropped picture, and the one that it was made from. */
    clippedSvg?: string | null;
    clippedImage?: string | null;
  }
}

wrap(
  qzImageShape.prototype,
  'getImageDataUri',
  previous =>
    function () {
      const source = previous.call(this);
      if (!source?.startsWith(SVG_URI) || Number(this.style?.['clipSvg']) !== 1) return source;
      if (this.clippedSvg == null || this.clippedImage !== source) {
        this.clippedSvg = Graph.clipSvgDataUri(source, true);
        this.clippedImage = source;
      }
      return this.clippedSvg;
    },
);
