/*
 * Reads the line element of a theme and answers how wide, in which colour, with which dashes and
 * with which arrows a line is drawn. The constructor settles width, cap, compound type, fill and
 * dashes at once, while the two line ends are kept as elements and read when asked for. Names in
 * the file are translated through the tables, and missing or unknown ones fall back to a default.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { Color } from './Color';
import type { FillStyle } from './FillStyle';
import { FillStyleFactory } from './FillStyleFactory';
import type { qzVsdxTheme } from './qzVsdxTheme';

export enum LineCapType {
  ROUND = 0,
  SQUARE = 1,
  FLAT = 2,
}

export enum CompoundLineType {
  SINGLE = 0,
  DOUBLE = 1,
  THICK_THIN_DOUBLE = 2,
  THIN_THICK_DOUBLE = 3,
  THIN_THICK_THIN_TRIPLE = 4,
}

export enum LineEndType {
  NONE = 0,
  TRIANGLE = 1,
  STEALTH = 2,
  DIAMOND = 3,
  OVAL = 4,
  ARROW = 5,
}

const caps: Record<string, LineCapType> = { rnd: LineCapType.ROUND, sq: LineCapType.SQUARE, flat: LineCapType.FLAT };

const compounds: Record<string, CompoundLineType> = {
  sng: CompoundLineType.SINGLE,
  dbl: CompoundLineType.DOUBLE,
  thickThin: CompoundLineType.THICK_THIN_DOUBLE,
  thinThick: CompoundLineType.THIN_THICK_DOUBLE,
  tri: CompoundLineType.THIN_THICK_THIN_TRIPLE,
};

const ends: Record<string, LineEndType> = {
  none: LineEndType.NONE,
  triangle: LineEndType.TRIANGLE,
  stealth: LineEndType.STEALTH,
  diamond: LineEndType.DIAMOND,
  oval: LineEndType.OVAL,
  arrow: LineEndType.ARROW,
};

/** The numbers that ShapeSheets have for the same arrows. */
const arrows: Record<LineEndType, number> = {
  [LineEndType.NONE]: 0,
  [LineEndType.TRIANGLE]: 4,
  [LineEndType.STEALTH]: 5,
  [LineEndType.DIAMOND]: 22,
  [LineEndType.OVAL]: 42,
  [LineEndType.ARROW]: 45,
};

const arrowSizes: Record<string, number> = { sm: 1, med: 2, lg: 3 };

const dashes: Record<string, number[]> = {
  dot: [1, 3],
  dash: [4, 3],
  lgDash: [8, 3],
  dashDot: [4, 3, 1, 3],
  lgDashDot: [8, 3, 1, 3],
  lgDashDotDot: [8, 3, 1, 3, 1, 3],
  sysDash: [3, 1],
  sysDot: [1, 1],
  sysDashDot: [3, 1, 1, 1],
  sysDashDotDot: [3, 1, 1, 1, 1, 1],
};

/**
 * The check for own properties matters because names come from the file: a name such as
 * constructor would otherwise find something inherited from Object. Unknown names give null, so
 * callers can add their default.
 */
const look = <T>(table: Record<string, T>, name: string | null | undefined): T | null =>
  name && Object.hasOwn(table, name) ? table[name] : null;

/** 9000 units of the file are a pixel, and widths are kept in ten-thousandths of a pixel. */
const lengthScale = 10000 / 9000;

/** How a theme draws lines; without an element a plain line in the colour that a shape has chosen. */
export class LineStyle {
  readonly lineWidth: number;
  readonly lineCap: LineCapType;
  readonly lineComp: CompoundLineType;
  private readonly fill: FillStyle | null;
  private readonly dashPattern: number[] | null;
  private readonly headEnd: Element | null;
  private readonly tailEnd: Element | null;

  constructor(element: Element | null) {
    const children = element ? qzVsdxUtils.getDirectChildElements(element) : [];
    const child = (name: string): Element | null => children.find(({ nodeName }) => nodeName === name) ?? null;
    // A width of 9000 is kept as 10000, which is one pixel. The default 9525 becomes about 10583.
    const width = element ? qzVsdxUtils.getIntAttr(element, 'w', 9525) : 9525;
    this.lineWidth = width * lengthScale;
    this.lineCap = look(caps, element?.getAttribute('cap')) ?? LineCapType.SQUARE;
    this.lineComp = look(compounds, element?.getAttribute('cmpd')) ?? CompoundLineType.SINGLE;
    // Children that are no fill, such as dashes and line ends, give null and are passed over, so
    // the first supported fill counts. The method can be handed over on its own because it does
    // not use this.
    this.fill = children.map(FillStyleFactory.getFillStyle).find(fill => fill !== null) ?? null;
    // A known preset wins over custom dashes. If neither yields a pattern, the value is null and
    // the line counts as solid.
    this.dashPattern = look(dashes, child('a:prstDash')?.getAttribute('val')) ?? readDashes(child('a:custDash'));
    this.headEnd = child('a:headEnd');
    this.tailEnd = child('a:tailEnd');
  }

  getLineWidth(): number {
    return this.lineWidth;
  }

  getLineColor(colorIndex: number, theme: qzVsdxTheme): Color {
    // The theme's own colour for the index is used only where the element had no supported fill.
    return this.fill?.applyStyle(colorIndex, theme) ?? theme.getStyleColor(colorIndex);
  }

  isDashed(): boolean {
    return this.dashPattern !== null;
  }

  getLineDashPattern(): number[] | null {
    return this.dashPattern;
  }

  getLineEndType(element: Element): LineEndType | null {
    return look(ends, element.getAttribute('type'));
  }

  private getArrow(end: Element | null): number {
    // A missing end and an unknown type both count as NONE and give 0, while a triangle gives 4.
    return arrows[(end && this.getLineEndType(end)) ?? LineEndType.NONE];
  }

  private getArrowSize(end: Element | null): number {
    // The width decides the size, and the length is looked at only if there is no width attribute.
    // Missing or unknown sizes are medium, which is 2.
    return look(arrowSizes, end?.getAttribute('w') ?? end?.getAttribute('len')) ?? arrowSizes.med;
  }

  getStart(): number {
    return this.getArrow(this.headEnd);
  }

  getEnd(): number {
    return this.getArrow(this.tailEnd);
  }

  getStartSize(): number {
    return this.getArrowSize(this.headEnd);
  }

  getEndSize(): number {
    return this.getArrowSize(this.tailEnd);
  }
}

/** Dashes and gaps in thousandths of a percent of the line's width. */
const readDashes = (element: Element | null): number[] | null => {
  // Each child adds its dash and then its gap, so the numbers stay in pairs: 300000 and 100000
  // become 3 and 1.
  const pattern = Array.from(element?.children ?? []).flatMap(dash =>
    ['d', 'sp'].map(name => qzVsdxUtils.getIntAttr(dash, name) / 100000),
  );
  // An empty list, or one with no positive length, would draw nothing useful as dashes, so it
  // counts as no pattern.
  return pattern.some(length => length > 0) ? pattern : null;
};
