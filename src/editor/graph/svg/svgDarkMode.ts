import { qzConstants } from '../../../core/util/qzConstants';
import { Graph } from '../Graph';

/** Turns light colours into dark ones and back, and keeps their hue. */
const INVERT = 'invert(100%) hue-rotate(180deg)';

/** Exported pictures that a style sheet darkens, always or when the reader's system is dark. */
const statics = {
  /**
   * The drawing is inverted as a whole; pictures in it are inverted back. With a class the rules leave other drawings
   * on the same page alone.
   */
  createSvgDarkModeCss(cssClass?: string | null): string {
    const svg = cssClass ? `svg.${cssClass}` : 'svg';
    return [
      `${svg}:not(mjx-container > svg) { filter: ${INVERT}; }`,
      `${svg} foreignObject img,`,
      `${svg} image:not(${svg} switch image),`,
      `${svg} svg:not(mjx-container > svg)`,
      `{ filter: ${INVERT} }`,
    ].join('\n');
  },

  createSvgDarkModeStyle(
    svgDocument: Document,
    theme: string,
    cssClass?: string | null,
    background?: string | null,
  ): Element {
    const style = svgDocument.createElementNS(qzConstants.NS_SVG, 'style');
    style.setAttribute('type', 'text/css');
    let css = Graph.createSvgDarkModeCss(cssClass);
    if (theme === 'auto') {
      const svg = cssClass ? `svg.${cssClass}` : 'svg';
      const page = background ? `${svg} { background-color: ${Graph.invertColor(background)} !important; }\n` : '';
      css = `@media (prefers-color-scheme: dark) {\n${css}\n${page}}`;
    }
    style.textContent = css;
    return style;
  },

  /** The colour that the style sheet turns this one into. Callers with many colours pass a 1 × 1 context to reuse. */
  invertColor(color: string, context?: CanvasRenderingContext2D | null): string {
    const surface = context ?? new OffscreenCanvas(1, 1).getContext('2d')!;
    surface.clearRect(0, 0, 1, 1);
    surface.filter = INVERT;
    surface.fillStyle = color;
    surface.fillRect(0, 0, 1, 1);
    const [red, green, blue] = surface.getImageData(0, 0, 1, 1).data;
    return `#${[red, green, blue].map(value => value.toString(16).padStart(2, '0')).join('')}`;
  },
};

type Statics = typeof statics;
declare module '../Graph' {
  namespace Graph {
    let createSvgDarkModeCss: Statics['createSvgDarkModeCss'];
    let createSvgDarkModeStyle: Statics['createSvgDarkModeStyle'];
    let invertColor: Statics['invertColor'];
  }
}
Object.assign(Graph, statics);
