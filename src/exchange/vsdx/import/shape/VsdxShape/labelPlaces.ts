import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzGeometry } from '../../../../../core/model/qzGeometry';
import { qzText } from '../../../../../core/shape/qzText';
import { convertHtmlToText } from '../../../../../core/util/convertHtmlToText';
import { qzPoint } from '../../../../../core/util/qzPoint';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { qzCellState } from '../../../../../core/view/qzCellState';
import type { qzGraphView } from '../../../../../core/view/qzGraphView';
import type { Graph } from '../../../../../editor/graph';
import { toPixel } from '../../codec/toPixel';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Utils } from '../../Utils';
import { VsdxShape } from './VsdxShape';

/** How far the middle of a text may be from that of its shape, in pixels, for a label that belongs to the cell. */
const nearMiddle = 6;
/** Text positions beyond this are errors of their files. */
const farthest = 1e11;

type Side = 'Left' | 'Right' | 'Top' | 'Bottom';

/** What labels have around them without any spacing of their own. */
const usualSpacing = 2;

/** Widths of letters and heights of lines in sizes of the font. */
const [widestLetter, lineHeight] = [0.7, 1.2];

const outward: Record<string, number> = { left: 1, right: -1, top: 1, bottom: -1 };

/** Such as a title in the middle above a list at the left: a label that is no wider than its lines would show neither. */
const hasSeveralAlignments = (label: string): boolean => new Set(label.match(/text-align:\w+/g)).size > 1;

const toDegrees = (angle: number): number => (angle * 180) / Math.PI;

/** Where the text of a shape stands. */
const labelPlaces = feature<VsdxShape>()({
  getTextCell(cellName: string): string {
    return this.cellElements.get(cellName)?.getAttribute('V') || this.getMasterValue(cellName);
  },

  getMasterValue(cellName: string): string {
    return this.masterShape?.getCellElement(cellName)?.getAttribute('V') ?? '';
  },

  /** The area for text without its margins: its middle from that of the shape, with y downwards, and its size. */
  getTextArea(): { x: number; y: number; width: number; height: number } {
    const { x: shapeWidth, y: shapeHeight } = this.getDimensions();
    const width = this.getOwnLength(names.TXT_WIDTH, shapeWidth);
    const height = this.getOwnLength(names.TXT_HEIGHT, shapeHeight);
    const x =
      this.getOwnLength(names.TXT_PIN_X, shapeWidth / 2) -
      this.getOwnLength(names.TXT_LOC_PIN_X, width / 2) +
      width / 2;
    const y =
      this.getOwnLength(names.TXT_PIN_Y, shapeHeight / 2) -
      this.getOwnLength(names.TXT_LOC_PIN_Y, height / 2) +
      height / 2;
    const { Left: left, Right: right, Top: top, Bottom: bottom } = this.getMargins();
    return {
      x: x - shapeWidth / 2 + (left - right) / 2,
      y: shapeHeight / 2 - y + (top - bottom) / 2,
      width: Math.max(0, width - left - right),
      height: Math.max(0, height - top - bottom),
    };
  },

  isVerticalLabel(): boolean {
    return this.getTextCell('TextDirection') === '1';
  },

  isRotatedLabel(): boolean {
    return this.isVerticalLabel() || !['', '0', '0.0'].includes(this.getTextCell(names.TXT_ANGLE));
  },

  /** Labels of edges follow their route, wherever they are. */
  isDisplacedLabel(): boolean {
    if (!this.isVertex() || !this.getLabelChildren()) return false;
    const { x, y } = this.getTextArea();
    return Math.abs(x) > nearMiddle || Math.abs(y) > nearMiddle;
  },

  /** Whether the text can be read level with the shape. */
  getLabelRotation(): boolean {
    const angle = toDegrees(Number.parseFloat(this.getCellValue(names.TXT_ANGLE)) || 0) - this.calcRotation();
    return Math.abs(angle) < 45 || Math.abs(angle) > 270;
  },

  /** Puts the text into a cell of its own. Null when there is none. */
  createLabelSubShape(graph: Graph, cell: qzCell): qzCell | null {
    const shapeStyle = this.styleMap;
    this.styleMap = new Map();
    try {
      const label = this.getTextLabel();
      if (!label?.trim()) return null;
      this.setFormat();
      this.styleMap.delete('overflow');
      const style = new Map([['text', ''], ['html', '1'], ['whiteSpace', 'wrap'], ['spacing', '0'], ...this.styleMap]);
      for (const key of ['fillColor', 'strokeColor', 'gradientColor']) style.set(key, 'none');
      const background = this.getTextBkgndColor(this.getCellElement(names.TEXT_BKGND));
      if (background !== 'none') style.set('labelBackgroundColor', background);
      const styleText = qzVsdxUtils.getStyleString(style, '=').replace('text=;', 'text;');
      return this.insertLabel(graph, cell, label, styleText);
    } finally {
      this.styleMap = shapeStyle;
    }
  },

  insertLabel(graph: Graph, cell: qzCell, label: string, style: string): qzCell {
    const area = this.getTextArea();
    const { x: shapeWidth, y: shapeHeight } = this.getDimensions();
    const isUpright = !this.isVerticalLabel();
    const [width, height] = isUpright ? [area.width, area.height] : [area.height, area.width];
    const middle = new qzPoint(shapeWidth / 2, shapeHeight / 2);
    const geometry = new qzGeometry(middle.x + area.x - width / 2, middle.y + area.y - height / 2, width, height);
    const textAngle = (isUpright ? 0 : 90) - toDegrees(Number.parseFloat(this.getTextCell(names.TXT_ANGLE)) || 0);
    // Labels of edges are turned with the edge where they are placed.
    const shapeAngle = this.isVertex() ? this.rotation : 0;
    if (shapeAngle) Utils.rotatedGeometry(geometry, shapeAngle, middle.x, middle.y);
    const rotation = Math.round((((textAngle + shapeAngle) % 360) + 360) % 360);
    const [x, y, w, h] = [geometry.x, geometry.y, width, height].map(toPixel);
    const fullStyle = rotation ? `${style}rotation=${rotation};` : style;
    return graph.insertVertex(cell, null, label, x, y, w, h, fullStyle);
  },

  getMargins(): Record<Side, number> {
    const read = (side: Side): number => this.getScreenNumericalValue(this.getCellElement(`${side}Margin`));
    return { Left: read('Left'), Right: read('Right'), Top: read('Top'), Bottom: read('Bottom') };
  },

  /** Puts the label of a vertex where its text stands. */
  setLabelOffset(cell: qzCell, style: string): void {
    const geometry = cell.getGeometry();
    const label = cell.getValue();
    if (!geometry || !label || this.isDisplacedLabel() || this.isRotatedLabel()) return;
    const area = this.getTextArea();
    const [align, verticalAlign] = [this.styleMap.get('align'), this.styleMap.get('verticalAlign')];
    const isShort = this.fits(label, area);
    if (area.width > geometry.width + 1) {
      // Text that is wider than its shape keeps its width. The view moves it by its alignment.
      const wide = qzUtils.setStyle(style, 'labelWidth', Math.round(area.width));
      cell.setStyle(isShort ? wide : qzUtils.setStyle(wide, 'overflow', null));
      const x = area.x + ((geometry.width - area.width) / 2) * (outward[align ?? ''] ?? 0);
      geometry.offset = new qzPoint(Math.round(x), Math.round(area.y));
    } else if (hasSeveralAlignments(label) && this.fitsInLines(area)) {
      const { Left: left, Right: right, Top: top, Bottom: bottom } = this.getLabelDistances(geometry);
      const padding = [top, right, bottom, left].map(distance => `${Math.round(distance)}px`).join(' ');
      cell.setValue(`<div style="padding:${padding}">${cell.getValue()}</div>`);
    } else if (align !== 'center' || verticalAlign !== 'middle' || !isShort) this.setSpacing(cell, style);
    else if (Math.round(area.x) || Math.round(area.y)) {
      geometry.offset = new qzPoint(Math.round(area.x), Math.round(area.y));
    }
  },

  /** Whether a label is surely a single line in its area: labels as wide as their cell are cut off below it. */
  fits(label: string, { width, height }: { width: number; height: number }): boolean {
    const text = convertHtmlToText(label).trim();
    const size = Number(this.getTextSize('0'));
    return !text.includes('\n') && text.length * size * widestLetter < width && size * lineHeight < height;
  },

  /** The same for the text of the shape with all of its lines. */
  fitsInLines({ width, height }: { width: number; height: number }): boolean {
    const size = Number(this.getTextSize('0'));
    const text = (this.getLabelChildren() ?? []).map(({ textContent }) => textContent).join('');
    const lines = text.trimEnd().split('\n');
    const count = lines.reduce((sum, { length }) => sum + Math.ceil((length * size * widestLetter) / width || 1), 0);
    return count * size * lineHeight < height;
  },

  /** How far the area for text is from the sides of the shape. */
  getLabelDistances({ width, height }: qzGeometry): Record<Side, number> {
    const area = this.getTextArea();
    const [x, y] = [(width - area.width) / 2, (height - area.height) / 2];
    return { Left: x + area.x, Right: x - area.x, Top: y + area.y, Bottom: y - area.y };
  },

  /** Text stays as far from the sides of its shape as its area is. */
  setSpacing(cell: qzCell, style: string): void {
    // Labels as wide as their cell have no room around them.
    let spaced = qzUtils.setStyle(style, 'overflow', null);
    for (const [side, distance] of Object.entries(this.getLabelDistances(cell.getGeometry()!))) {
      const indent = Number(this.styleMap.get(`spacing${side}`) ?? 0);
      const isAtSide = this.styleMap.get('verticalAlign') === side.toLowerCase();
      const usual = usualSpacing + (isAtSide ? qzText.prototype[`baseSpacing${side as Side}`] : 0);
      spaced = qzUtils.setStyle(spaced, `spacing${side}`, Math.round(distance + indent - usual));
    }
    cell.setStyle(spaced);
  },

  /** How far the label of a connector is from the place where the view puts it. */
  getLblEdgeOffset(view: qzGraphView, points: qzPoint[], parentHeight: number): qzPoint | null {
    if (points.length < 2) return null;
    const state = new qzCellState();
    state.absolutePoints = points;
    view.updateEdgeBounds(state);
    const middle = view.getPoint(state);
    if (!middle) return null;
    const text = this.placeInParent([this.getTextMiddle('X'), this.getTextMiddle('Y')], parentHeight);
    const [x, y] = [text.x - middle.x, text.y - middle.y];
    return Math.abs(x) > farthest || Math.abs(y) > farthest ? null : new qzPoint(toPixel(x), toPixel(y));
  },

  /** The middle of a connector's text in the frame of the connector, in inches. */
  getTextMiddle(axis: 'X' | 'Y'): number {
    const [size, whole] = axis === 'X' ? [names.TXT_WIDTH, this.getWidth()] : [names.TXT_HEIGHT, this.getHeight()];
    const pin = this.getOwnLength(`TxtPin${axis}`);
    const place = this.getShapeNode(`TxtLocPin${axis}`);
    // Some programs write a formula, and a number that doesn't follow from it.
    const isMiddle = /^Txt(Width|Height)\*0\.(5|499)/.test(place?.getAttribute('F') ?? '');
    const toMiddle = isMiddle ? 0 : this.getOwnLength(size, whole) / 2 - this.getScreenNumericalValue(place);
    return (pin + toMiddle) / qzVsdxUtils.conversionFactor;
  },

  /**
   * Labels of edges stand beside their place where they aren't centred: takes it from the text's middle to its side.
   */
  alignLabel({ x, y }: qzPoint): qzPoint {
    const width = Math.abs(this.getOwnLength(names.TXT_WIDTH, this.getWidth()));
    const height = Math.abs(this.getOwnLength(names.TXT_HEIGHT, this.getHeight()));
    const [align, verticalAlign] = [this.styleMap.get('align') ?? '', this.styleMap.get('verticalAlign') ?? ''];
    return new qzPoint(
      Math.round(x - ((outward[align] ?? 0) * width) / 2),
      Math.round(y - ((outward[verticalAlign] ?? 0) * height) / 2),
    );
  },
});

type LabelPlaces = typeof labelPlaces;
declare module './VsdxShape' {
  interface VsdxShape extends LabelPlaces {}
}
extend(VsdxShape, labelPlaces);
