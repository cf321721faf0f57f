/*
 * Holds two lookup tables for styles: which kind of style sheet a cell or section is inherited
 * from, and how numbered line patterns are dashed. Both are built once when the module loads and
 * are read-only by type.
 */
import { qzVsdxConstants } from './qzVsdxConstants';

const { FILL_STYLE, LINE_STYLE, TEXT_STYLE } = qzVsdxConstants;

/**
 * The tuple is constant so that StyleKind becomes the union of exactly these values, which in turn
 * makes the compiler demand a list for each kind below.
 */
export const styleKinds = [FILL_STYLE, LINE_STYLE, TEXT_STYLE] as const;
export type StyleKind = (typeof styleKinds)[number];

/**
 * Names are separated by any white space, line breaks included. A list must not begin or end with
 * a blank, as splitting would then add an empty name. A name listed under two kinds would go to
 * the later one in styleKinds.
 */
const governed: Record<StyleKind, string> = {
  [LINE_STYLE]: `LineWeight LineColor LineColorTrans LinePattern LineCap Rounding CompoundType
    BeginArrow EndArrow BeginArrowSize EndArrowSize QuickStyleLineColor QuickStyleLineMatrix
    LineGradientEnabled LineGradientDir LineGradientAngle LineGradient`,
  [FILL_STYLE]: `FillForegnd FillForegndTrans FillBkgnd FillBkgndTrans FillPattern
    ShdwForegnd ShdwForegndTrans ShdwPattern ShapeShdwShow ShapeShdwType ShapeShdwOffsetX ShapeShdwOffsetY
    ShapeShdwObliqueAngle ShapeShdwScaleFactor ShapeShdwBlur
    QuickStyleFillColor QuickStyleFillMatrix QuickStyleEffectsMatrix QuickStyleShadowColor QuickStyleVariation
    FillGradientEnabled FillGradientDir FillGradientAngle RotateGradientWithShape FillGradient`,
  [TEXT_STYLE]: `Character Paragraph Tabs VerticalAlign TextBkgnd TextBkgndTrans TextDirection DefaultTabStop
    LeftMargin RightMargin TopMargin BottomMargin QuickStyleFontColor QuickStyleFontMatrix`,
};

/** Which of a shape's three style sheets governs a cell or section. Others come from no style sheet. */
export const styleTypes: ReadonlyMap<string, StyleKind> = new Map(
  styleKinds.flatMap(kind => governed[kind].split(/\s+/).map(name => [name, kind] as const)),
);

/**
 * Lengths alternate between drawn and empty, so pattern 4 draws 6, skips 3, draws 1 and skips 3.
 * The constants serve in both places: 3 is the gap in patterns 2 to 8 but a dash in 9 to 13.
 */
const dot = 1;
const dash = 3;
const longDash = 6;
const gap = 2;

/** Dashes and gaps of the numbered line patterns; 0 is no line, 1 a solid one. */
export const lineDashPatterns: ReadonlyMap<number, readonly number[]> = new Map([
  [2, [longDash, dash]],
  [3, [dot, dash]],
  [4, [longDash, dash, dot, dash]],
  [5, [longDash, dash, dot, dash, dot, dash]],
  [6, [longDash, dash, longDash, dash, dot, dash]],
  [7, [12, dash, longDash, dash]],
  [8, [12, dash, longDash, dash, longDash, dash]],
  // The same with half the lengths …
  [9, [dash, gap]],
  [10, [dot, gap]],
  [11, [dash, gap, dot, gap]],
  [12, [dash, gap, dot, gap, dot, gap]],
  [13, [dash, gap, dash, gap, dot, gap]],
  [14, [longDash, gap, dash, gap]],
  [15, [longDash, gap, dash, gap, dash, gap]],
  // … and with twice the lengths
  [16, [12, longDash]],
  [17, [gap, longDash]],
  [18, [12, longDash, gap, longDash]],
  [19, [12, longDash, gap, longDash, gap, longDash]],
  [20, [12, longDash, 12, longDash, gap, longDash]],
  [21, [24, longDash, 12, longDash]],
  [22, [24, longDash, 12, longDash, 12, longDash]],
  [23, [dot, dot]],
]);
