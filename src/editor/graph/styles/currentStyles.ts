import { defaults, extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';
import { isLabelOutside, isLostOnPage, isTextOnPage } from './readableColors';
import { alignmentStyles, sketchStyles } from './styleKeys';

/** What new edges take over from the current edge style, in this order. */
const newEdgeKeys = ['shape', 'curved', 'rounded', ...sketchStyles, 'jumpStyle', 'jumpSize'];

/** Colours of edges that lie on the page. */
const pageColors = ['strokeColor', 'fontColor'];

const isNamed = (style: string | null, name: string): boolean => (style ?? '').split(';').includes(name);
const isLineLabel = (style: string | null): boolean => isNamed(style, 'edgeLabel');

const hasValues = (style: StyleMap): boolean => Object.values(style).some(value => value != null);

/** The keys that a style text sets itself. */
const getOwnKeys = (style: string | null): Set<string> =>
  new Set((style ?? '').split(';').flatMap(token => (token.includes('=') ? [token.slice(0, token.indexOf('='))] : [])));

/** In their corners, a text would lie outside of the shape. */
const roundPerimeters = [
  qzConstants.PERIMETER_ELLIPSE,
  qzConstants.PERIMETER_RHOMBUS,
  qzConstants.PERIMETER_TRIANGLE,
  qzConstants.PERIMETER_HEXAGON,
];

/** The style that a cell wants others to have, told by one of its keys. What can't be read came with the cell. */
function readWantedStyle(graph: Graph, cell: qzCell | null, key: 'newEdgeStyle' | 'newVertexStyle'): StyleMap {
  try {
    const style: unknown = JSON.parse(graph.getCellStyle(cell)[key]);
    return typeof style === 'object' && style !== null ? style : {};
  } catch {
    return {};
  }
}

/** The styles that new cells get: they follow the user's choices, and every way of making cells applies them. */
const currentStyles = feature<Graph>()({
  /**
   * What new edges look like. A colour scheme may have come with a page of its own: on other pages, colours that can't
   * be seen there are left out.
   */
  getNewEdgeStyle(): StyleMap {
    const { currentEdgeStyle: style, currentStylesBackground: background } = this;
    if (background === null || background === this.background) return style;
    return Object.fromEntries(
      Object.entries(style).filter(([key, value]) => !pageColors.includes(key) || !isLostOnPage(this, value)),
    );
  },

  createCurrentEdgeStyle(): string {
    const { currentEdgeStyle: current, defaultEdgeStyle } = this;
    const entries: [key: string, value: any][] = [['edgeStyle', current.edgeStyle ?? qzConstants.NONE]];
    for (const key of newEdgeKeys) entries.push([key, current[key]]);
    for (const key of ['orthogonalLoop', 'jettySize']) entries.push([key, current[key] ?? defaultEdgeStyle[key]]);
    if (current.edgeStyle === 'elbowEdgeStyle') entries.push(['elbow', current.elbow]);
    entries.push(['html', current.html ?? '1']);
    return entries.map(([key, value]) => (value == null ? '' : `${key}=${value};`)).join('');
  },

  /** Lets new cells look as those of a new document do. Diagrams from templates go on like these: their root tells how. */
  resetCurrentStyles(): void {
    const { root } = this.model;
    this.currentVertexStyle = { ...this.defaultVertexStyle, ...readWantedStyle(this, root, 'newVertexStyle') };
    this.currentEdgeStyle = { ...this.defaultEdgeStyle, ...readWantedStyle(this, root, 'newEdgeStyle') };
  },

  /** Gives new edges the look that their source asks for. `direction` is the side on which they leave it. */
  applyNewEdgeStyle(source: qzCell, edges: qzCell[], direction?: string | null): void {
    const style = readWantedStyle(this, source, 'newEdgeStyle');
    transaction(this.model, () => {
      for (const [key, value] of Object.entries(style)) {
        this.setCellStyles(key, value, edges);
        if (key !== 'edgeStyle' || value !== 'elbowEdgeStyle' || !direction) continue;
        const upright = direction === qzConstants.DIRECTION_NORTH || direction === qzConstants.DIRECTION_SOUTH;
        this.setCellStyles('elbow', upright ? 'vertical' : 'horizontal', edges);
      }
    });
  },

  /**
   * Keeps a change of the style of cells in the current styles: in that of vertices and that of edges, as far as the
   * cells are of that kind. Changes of text concern both.
   */
  copyCellStyles(
    cells: qzCell[] | null,
    keys: string[],
    values: any[],
    vertexStyle: StyleMap,
    edgeStyle: StyleMap,
    vertexStyleIgnored = false,
    edgeStyleIgnored = false,
  ): void {
    const takesPart = (isKind: (cell: qzCell) => boolean): boolean => !cells?.length || cells.some(isKind);
    const vertex = !vertexStyleIgnored && takesPart(cell => this.model.isVertex(cell));
    const edge = !edgeStyleIgnored && takesPart(cell => this.model.isEdge(cell));
    const put = (style: StyleMap, key: string, value: any): void => {
      if (value == null) delete style[key];
      else style[key] = value;
    };
    keys.forEach((key, i) => {
      const value = values[i];
      // New cells without lines would be hard to find.
      if (key === 'strokeColor' && (value == null || value === qzConstants.NONE)) return;
      const common = this.textStyles.includes(key);
      if (key !== 'shape' && !this.cellStyles.includes(key)) return;
      if ((vertex || common) && key !== 'shape') put(vertexStyle, key, value);
      if (edge || common) put(edgeStyle, key, value);
    });
  },

  /**
   * Gives inserted cells the current styles. What a cell sets itself it keeps, unless `overwrite` is set; text cells
   * take everything about text and nothing else. So do labels of edges, from these.
   */
  pasteCellStyles(
    cells: qzCell[],
    vertexStyle?: StyleMap | null,
    edgeStyle?: StyleMap | null,
    overwrite = false,
    pasteEdgeStyle?: boolean | null,
  ): qzCell[] {
    const { model } = this;
    const routes = pasteEdgeStyle ?? this.pasteEdgeStyle;
    transaction(model, () => {
      for (const cell of cells) {
        const isEdge = model.isEdge(cell);
        let style = model.getStyle(cell);
        const source =
          isEdge || isLineLabel(style)
            ? (edgeStyle ?? this.getNewEdgeStyle())
            : (vertexStyle ?? this.currentVertexStyle);
        const set = (key: string, value: any): void => {
          style = qzUtils.setStyle(style, key, value);
        };
        // Texts on the page have to be read there, as those of edges.
        const isOnPage = !isEdge && !vertexStyle && isNamed(style, 'text') && isLostOnPage(this, source.fontColor);
        const fontColor =
          isOnPage && isTextOnPage(this, cell, this.getCellStyle(cell))
            ? this.getNewEdgeStyle().fontColor
            : source.fontColor;
        const keys = hasValues(source) ? this.getPastedKeys(style, overwrite) : [];
        const ownAlignment = keys.length > 0 ? this.getOwnAlignment(cell) : [];
        for (const key of keys) {
          if (ownAlignment.includes(key)) continue;
          const value = key === 'fontColor' ? fontColor : source[key];
          if (value == null) continue;
          if (isEdge ? key === 'edgeStyle' && !routes : this.edgeStyles.includes(key)) continue;
          set(key, value);
          if (key === 'fontFamily' && source['fontSource'] == null) set('fontSource', null);
          if (isEdge && key === 'rounded' && String(value) === '1' && source['curved'] == null) set('curved', null);
        }
        if (drawingSettings.simpleLabels) {
          set('html', null);
          set('whiteSpace', null);
        }
        model.setStyle(cell, style);
      }
    });
    return cells;
  },

  /**
   * The keys for the place of a text that a cell neither takes over from others nor gives them. Labels of lines and those
   * beside a shape lean against it: what is said about the text in a box would move them away. Pictures and titles need their
   * distances.
   */
  getOwnAlignment(cell: qzCell): string[] {
    const style = this.getCellStyle(cell);
    const isOther = this.model.isEdge(cell) || isLabelOutside(style) || style['image'] != null;
    if (isOther || roundPerimeters.includes(style['perimeter'])) return alignmentStyles;
    return this.isSwimlane(cell) ? alignmentStyles.filter(key => key !== 'align') : [];
  },

  /** The keys that a cell with this style takes over from others. */
  getPastedKeys(style: string | null, overwrite: boolean): string[] {
    if (isNamed(style, 'text') || isLineLabel(style)) return this.textStyles;
    if (overwrite) return this.cellStyles;
    const own = getOwnKeys(style);
    const groups = this.cellStyleGroups.filter(group => group.some(key => own.has(key)));
    return this.cellStyles.filter(key => !own.has(key) && !groups.some(group => group.includes(key)));
  },
});

type CurrentStyles = typeof currentStyles;
declare module '../Graph' {
  interface Graph extends CurrentStyles {
    /** The background of the page that the colours of new cells go with; null for those that fit everywhere. */
    currentStylesBackground: string | null;
  }
}
extend(Graph, currentStyles);
defaults(Graph, { currentStylesBackground: null });
