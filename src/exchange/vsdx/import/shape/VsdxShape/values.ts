/*
 * Reads the cells of a shape and turns them into colours, widths, angles and texts that styles can
 * use. Most getters go through getCellValue, which finds the governing cell by way of the style
 * sheets. Where a line cell says "Themed", the theme is asked instead, with one method for
 * vertices and another for edges. Gradient stops, user values and properties are read from the
 * rows of sections. Nothing is stored here, so each call reads the cells anew.
 */
import { extend, feature } from '../../../../../core/compose';
import { qzConstants } from '../../../../../core/util/qzConstants';
import { qzResources } from '../../../../../core/util/qzResources';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Style } from '../../sheet/Style';
import { VsdxShape } from './VsdxShape';

const { DIRECTION_EAST, DIRECTION_NORTH, DIRECTION_RADIAL, DIRECTION_SOUTH, DIRECTION_WEST } = qzConstants;

const themed = 'Themed';
/** Fill patterns from this number on are gradients. */
const firstGradient = 25;
/**
 * Patterns that are missing here have no direction, and getGradientDirection answers with an empty
 * string.
 */
const gradientDirections: Record<string, string> = {
  25: DIRECTION_EAST,
  27: DIRECTION_WEST,
  28: DIRECTION_SOUTH,
  30: DIRECTION_NORTH,
  40: DIRECTION_RADIAL,
};
const directions = [DIRECTION_EAST, DIRECTION_SOUTH, DIRECTION_WEST, DIRECTION_NORTH];

/** What the cells of a shape say about its looks, in the terms of styles. */
const values = feature<VsdxShape>()({
  // An absent cell reads as "0", which suits switches and numbers. Callers that must tell absent
  // from zero pass another value, as getLineWidth does.
  getCellValue(cellName: string, missing = '0'): string {
    return this.getValue(this.getCellElement(cellName), missing);
  },

  /** In percent; the cell tells how transparent something is. */
  getOpacity(cellName: string): number {
    // A transparency of 0.3 gives 70. The limits keep values outside 0 to 1 from leaving the range
    // of 0 to 100.
    const transparency = this.getValueAsDouble(this.getCellElement(cellName), 0);
    return Math.min(100, Math.max(0, 100 - 100 * transparency));
  },

  getGradient(): string {
    const section = this.sections.get('FillGradient');
    if (section && this.getCellValue(names.FILL_GRADIENT_ENABLED) === '1') {
      // Styles hold two colours, so of all stops only the last counts here; getFillColor takes the
      // one with index 0 for the other end.
      const last = qzVsdxUtils.getDirectChildNamedElements(section.elem, 'Row').at(-1);
      const color = last && this.getColor(section.getIndexedCell(last.getAttribute('IX'), 'GradientStopColor'));
      if (color) return color;
    }
    // "Themed" parses to NaN, which fails this comparison and so leads on to the theme.
    if (Number.parseInt(this.getCellValue(names.FILL_PATTERN), 10) >= firstGradient) {
      return this.getColor(this.getCellElement(names.FILL_BKGND));
    }
    return this.getTheme()?.getFillGraientColor(this.getQuickStyleVals())?.toHexStr() ?? '';
  },

  getGradientDirection(): string {
    return gradientDirections[this.getCellValue(names.FILL_PATTERN)] ?? '';
  },

  getDashPattern(): string | null {
    const pattern = this.getCellValue(names.LINE_PATTERN);
    const quickStyle = this.getQuickStyleVals();
    const theme = this.getTheme();
    let lengths: readonly number[] | null | undefined = null;
    if (pattern !== themed) lengths = Style.getLineDashPattern(Number.parseInt(pattern, 10));
    else lengths = this.isVertex() ? theme?.getLineDashPattern(quickStyle) : theme?.getConnLineDashPattern(quickStyle);
    // Lengths of 3 and 1.5 become "3.00 1.50". Null, for unknown patterns and empty lists, keeps
    // setLine from writing dashes at all.
    return lengths?.length ? lengths.map(length => length.toFixed(2)).join(' ') : null;
  },

  isDashed(): boolean {
    const pattern = this.getCellValue(names.LINE_PATTERN);
    // 0 is no line and 1 a solid one; every other number counts as dashed here, even if
    // getDashPattern knows no lengths for it.
    if (pattern !== themed) return pattern !== '0' && pattern !== '1';
    const theme = this.getTheme();
    const quickStyle = this.getQuickStyleVals();
    return !!(this.isVertex() ? theme?.isLineDashed(quickStyle) : theme?.isConnLineDashed(quickStyle));
  },

  getLineWidth(): number {
    // Small programs leave out what is usual, and the style sheets that would say it.
    const weight = this.getCellValue(names.LINE_WEIGHT, '');
    // Stays 1 when the cell is absent or is not a number.
    let width = 1;
    if (weight === themed) {
      const theme = this.getTheme();
      const quickStyle = this.getQuickStyleVals();
      const themeWidth = this.isVertex() ? theme?.getLineWidth(quickStyle) : theme?.getConnLineWidth(quickStyle);
      // Theme widths are in ten-thousandths of the unit used here: 19050 gives 1.905, and a
      // missing width gives 1.
      width = (themeWidth ?? 10000) / 10000;
    } else if (!Number.isNaN(Number.parseFloat(weight))) {
      width = this.getScreenNumericalValue(Number.parseFloat(weight));
    }
    // A pixel that has been rounded in its file is still a pixel.
    return width < 0.995 ? width * 2 : width;
  },

  /** The radius of the corners in inches. */
  getRounding(): number {
    return Number.parseFloat(this.getCellValue(names.ROUNDING)) || 0;
  },

  isShadow(): boolean {
    return !['0', themed].includes(this.getCellValue(names.SHDW_PATTERN));
  },

  /** Clockwise; 360 for an upright shape. */
  calcRotation(): number {
    const angle = Number.parseFloat(this.getCellValue(names.ANGLE)) || 0;
    // Cells count counterclockwise in radians: a quarter turn of π/2 gives 270. The remainder
    // keeps the sign of the angle, so -π/2 gives 450.
    return 360 - (((angle * 180) / Math.PI) % 360);
  },

  getDirection(_form?: unknown): string {
    const offset = qzResources.get(`qzOffset${this.shapeName}`);
    // Offsets count quarter turns from east: 1 is south. No offset, or one outside 0 to 3, means
    // east.
    return directions[Number(offset || 0)] ?? DIRECTION_EAST;
  },

  getHyperlink(): { extLink: string; pageLink: string } {
    // Without a row index the first row that has the cell answers, so the two parts of a link are
    // looked up independently.
    const read = (name: string): string => this.getValue(this.getCellElement(name, null, 'Hyperlink'));
    return { extLink: read('Address'), pageLink: read('SubAddress') };
  },

  /** What the shape, or its master, keeps for programs under a name. */
  getUserValue(name: string): string {
    for (const shape of [this, this.masterShape]) {
      const section = shape?.sections.get('User');
      const rows = section ? qzVsdxUtils.getDirectChildNamedElements(section.elem, 'Row') : [];
      const row = rows.find(candidate => candidate.getAttribute('N') === name);
      const value = row && this.getChildValues(row).get('Value');
      // An empty value of the shape's own still hides the master's; only a missing one lets the
      // search go on.
      if (value !== undefined) return value;
    }
    return '';
  },

  getProperties(): { key: string; val: string }[] {
    const section = this.sections.get('Property');
    const rows = section ? qzVsdxUtils.getDirectChildNamedElements(section.elem, 'Row') : [];
    return rows.flatMap(row => {
      const cells = this.getChildValues(row);
      const val = cells.get('Value');
      // Rows without a value are dropped. The label names a property, or else the row's own name
      // does.
      return val === undefined ? [] : [{ key: cells.get('Label') ?? row.getAttribute('N') ?? '', val }];
    });
  },
});

type Values = typeof values;
declare module './VsdxShape' {
  interface VsdxShape extends Values {}
}
extend(VsdxShape, values);
