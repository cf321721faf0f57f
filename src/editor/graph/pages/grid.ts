import { extend, feature, wrap } from '../../../core/compose';
import { createSvgDataUri } from '../../../core/io/svgDataUri';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzGraph } from '../../../core/view/qzGraph';
import { qzGraphView } from '../../../core/view/qzGraphView';
import { drawingSettings } from '../drawingSettings';
import type { Graph } from '../Graph';
import { isLight } from '../styles/readableColors';

const isColor = (color: string | null | undefined): color is string => color != null && color !== qzConstants.NONE;

/** Without this attribute, lines between two pixels blur over both. */
const SHARP = 'shape-rendering="crispEdges"';

/** The element that fills the container. */
const getDrawing = ({ canvas }: qzGraphView): ElementCSSInlineStyle | null =>
  (canvas as SVGGElement | null)?.ownerSVGElement ?? canvas;

/**
 * The colour of the page and its grid. The grid is one small picture that the browser repeats as a background, so it
 * costs the same for every size of diagram.
 */
const grid = feature<qzGraphView>()({
  /** Distance between two lines on the screen: that of the grid, or coarser when its lines would come too close. */
  getGridLineDistance(factor = 1): number {
    let distance = this.graph.gridSize * this.scale * factor;
    while (distance > 0 && distance < this.minGridSize) distance *= 2;
    return distance;
  },

  /**
   * Paints the page, or the canvas without one. `factor` is a zoom that is only previewed yet, about the point
   * (`cx`, `cy`) of the container.
   */
  validateBackgroundStyles(factor?: number | null, cx?: number | null, cy?: number | null): void {
    factor ??= 1;
    const graph = this.graph as Graph;
    const canvas = getDrawing(this);
    if (!canvas || !graph.container) return;
    const color = isColor(graph.background) ? graph.background : graph.defaultPageBackgroundColor;
    const page = this.backgroundPageShape?.node;
    const hasGrid = graph.isGridEnabled() || graph.gridVisible;
    const backgroundImage = hasGrid ? this.getGridImage(color, factor) : 'none';
    const backgroundPosition = hasGrid ? this.getGridPosition(factor, cx, cy) : '';
    const surroundings = graph.enableDiagramBackground && !drawingSettings.darkMode ? graph.diagramBackgroundColor : '';

    graph.container.classList.toggle('geDiagramBackdrop', page != null);
    if (page) {
      const { defaultPageBorderColor: borderColor } = graph;
      Object.assign(page.style, { backgroundPosition, backgroundImage, backgroundColor: color, borderColor });
      Object.assign(canvas.style, { backgroundImage: 'none', backgroundColor: '' });
      graph.container.style.backgroundColor = surroundings;
    } else {
      const isPlain = surroundings !== '' && !isColor(graph.background);
      const backgroundColor = isPlain ? surroundings : color;
      Object.assign(canvas.style, { backgroundPosition, backgroundImage, backgroundColor });
      if (isPlain) graph.container.style.backgroundColor = '';
    }
  },

  getGridImage(pageColor: string, factor: number): string {
    if (this.graph.dialect !== qzConstants.DIALECT_SVG) return `url(${this.gridImage.src})`;
    // A light page in a dark window has the usual grid of light pages
    const isUsual = this.gridColor === this.defaultDarkGridColor && isLight(pageColor);
    const color = isUsual ? this.defaultGridColor : this.gridColor;
    // Lines in the colour of the page would not be seen.
    const isHidden = color.toLowerCase() === pageColor?.toLowerCase();
    const tile = this.createSvgGrid(isHidden ? '#ffffff' : color, factor);
    return `url(${createSvgDataUri(tile)})`;
  },

  /** Lines the grid up with the top left corner of the pages, inside their border, or with the origin. */
  getGridPosition(factor: number, cx?: number | null, cy?: number | null): string {
    const { scale, translate } = this;
    const pages = this.backgroundPageShape?.bounds;
    const place = (origin: number, center: number | null | undefined, page: number | undefined): number => {
      const zoomed = center == null ? origin : center + (origin - center) * factor;
      return page === undefined ? zoomed : zoomed - page - 1;
    };
    return this.getBackgroundPosition(
      place(translate.x * scale, cx, pages?.x),
      place(translate.y * scale, cy, pages?.y),
      factor,
    );
  },

  /** Puts a strong line of the repeated picture on a point. */
  getBackgroundPosition(x: number, y: number, factor = 1): string {
    const isSvg = this.graph.dialect === qzConstants.DIALECT_SVG;
    const tile = isSvg ? this.getGridLineDistance(factor) * this.gridSteps : this.gridImage.width;
    return [x, y].map(place => `${-Math.round(tile - qzUtils.mod(place, tile))}px`).join(' ');
  },

  /** One strong line at the top and left, weak ones between. */
  createSvgGrid(color: string, factor = 1): string {
    const size = this.getGridLineDistance(factor);
    const tile = this.gridSteps * size;
    const lines: string[] = [];
    for (let i = 1; i < this.gridSteps; i++) {
      const at = i * size;
      lines.push(`M 0 ${at} L ${tile} ${at} M ${at} 0 L ${at} ${tile}`);
    }
    return (
      `<svg width="${tile}" height="${tile}" xmlns="${qzConstants.NS_SVG}"><defs>` +
      `<pattern id="grid" width="${tile}" height="${tile}" patternUnits="userSpaceOnUse">` +
      `<path d="${lines.join(' ')}" fill="none" stroke="${color}" opacity="0.2" stroke-width="1" ${SHARP}/>` +
      `<path d="M ${tile} 0 L 0 0 0 ${tile}" fill="none" stroke="${color}" stroke-width="1" ${SHARP}/>` +
      '</pattern></defs><rect width="100%" height="100%" fill="url(#grid)"/></svg>'
    );
  },
});

type Grid = typeof grid;
declare module '../../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends Grid {}
}
extend(qzGraphView, grid);

/** The grid follows the drawing while it is only shown shifted. */
wrap(
  qzGraph.prototype,
  'panGraph',
  previous =>
    function (dx, dy) {
      previous.call(this, dx, dy);
      if (!this.shiftPreview1) return;
      const { scale, translate } = this.view;
      const position = this.view.getBackgroundPosition(translate.x * scale + dx, translate.y * scale + dy);
      getDrawing(this.view)!.style.backgroundPosition = position;
    },
);
