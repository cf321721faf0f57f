/*
 * Reads a theme's XML into lists of colours, fills, lines and fonts, and answers from them how a
 * shape or connector looks. The public questions lead to processTheme, which fills the lists once;
 * the reading only collects, and colours are worked out when asked for. A QuickStyleVals supplies
 * a colour index and a matrix: the matrix picks a style from a list, and the index is the colour
 * put into that style, or used alone if there is no style. Connectors take the same paths with
 * lists of their own. Where the variation asks for it, the result is finally compared with the
 * background.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import { Color } from './Color';
import { moreContrast } from './contrast';
import type { FillStyle } from './FillStyle';
import { FillStyleFactory } from './FillStyleFactory';
import { LineStyle } from './LineStyle';
import { LineStyleExt } from './LineStyleExt';
import type { OoxmlColor } from './OoxmlColor';
import { OoxmlColorFactory } from './OoxmlColorFactory';
import type { QuickStyleVals } from './QuickStyleVals';
import { colorIds, schemeAliases, themesIds } from './themeNames';

/**
 * A question that a line and its extension can both answer, so that askLine may put it to
 * whichever it finds.
 */
type Answer<T> = (style: LineStyle | LineStyleExt) => T;

const children = qzVsdxUtils.getDirectChildElements;
/**
 * These four numbers don't point into a list but at a style of the current variant: 102 stands for
 * position 2 in its row.
 */
const isVariantStyle = (matrix: number): boolean => matrix >= 100 && matrix <= 103;
/** Positions in a theme's lists count from 1. */
const entry = <T>(list: readonly T[], matrix: number): T | null =>
  matrix >= 1 && matrix <= 6 ? (list[matrix - 1] ?? null) : null;

/**
 * Tested with a bitwise and: a variation of 12 is 8 + 4, so fill and line are checked against the
 * background and text isn't.
 */
const variation = { fill: 8, line: 4, text: 2 };

/** A theme of a document; it is read at the first question. */
export class qzVsdxTheme {
  static readonly themesIds = themesIds;
  static readonly colorIds = colorIds;

  /**
   * Stays at -1 until an extension or a known name gives a number; the readers test for a negative
   * value to see whether they still have to look.
   */
  themeIndex = -1;
  /** The row of all tables of variants that counts. */
  themeVariant = 0;
  /**
   * Keys are element names without their prefix, such as accent1.
   */
  readonly baseColors = new Map<string, OoxmlColor>();
  bkgndColor: OoxmlColor | null = null;
  /**
   * One row for each variant with seven places, null where the variant has no usable colour.
   */
  readonly variantsColors: (OoxmlColor | null)[][] = [];
  readonly isMonotoneVariant: boolean[] = [];
  readonly variantFillIdx: number[][] = [];
  readonly variantLineIdx: number[][] = [];
  readonly variantFontIdx: number[][] = [];
  readonly fillStyles: (FillStyle | null)[] = [];
  readonly lineStyles: LineStyle[] = [];
  readonly connLineStyles: LineStyle[] = [];
  readonly lineStylesExt: LineStyleExt[] = [];
  readonly connLineStylesExt: LineStyleExt[] = [];
  readonly fontColors: OoxmlColor[] = [];
  readonly connFontColors: OoxmlColor[] = [];
  readonly fontStyles: number[] = [];
  readonly connFontStyles: number[] = [];
  /**
   * Stands in for connectors whose matrix points at a style of the variant.
   */
  readonly defaultLineStyle = new LineStyle(null);
  /**
   * The grey that is returned when a colour can't be found.
   */
  readonly defaultClr = new Color(128, 128, 128);
  private isProcessed = false;

  constructor(private readonly theme: Element) {}

  /** The number by which pages refer to the theme; negative for one that has none. */
  getThemeIndex(): number {
    this.processTheme();
    return this.themeIndex;
  }

  /**
   * Must run before any list is used. Sections are handed to their readers by element name, and
   * sections with other names are passed over.
   */
  processTheme(): void {
    if (this.isProcessed) return;
    // A second pass would append every style again and so shift no position but double the lists;
    // the flag makes later calls return at once.
    this.isProcessed = true;
    const readers: Record<string, (part: Element) => void> = {
      'a:clrScheme': scheme => this.processColors(scheme),
      'a:fmtScheme': scheme => this.processFormats(scheme),
      'a:extLst': extensions => this.processExtras(extensions),
    };
    // Drawings have the extensions among the elements, other documents beside them.
    const parts = children(this.theme).flatMap(part => (part.nodeName === 'a:themeElements' ? children(part) : [part]));
    for (const part of parts) if (Object.hasOwn(readers, part.nodeName)) readers[part.nodeName](part);
  }

  private processColors(scheme: Element): void {
    for (const child of children(scheme)) {
      // Every child but the extension list is taken as a colour of the scheme.
      if (child.nodeName !== 'a:extLst') this.addBasicColor(child);
      else if (child.childElementCount === 3) {
        // The three extensions are told apart by position alone, which is why a list of any other
        // length is left out as a whole.
        const [index, background, variants] = children(child);
        if (this.themeIndex < 0) this.extractThemeIndex(index);
        this.addBkgndColor(background);
        this.addVariantColors(variants);
      }
    }
    // Names are tried only if the extension gave no number, the scheme's before the theme's own.
    // An unknown name leaves -1, so the next one gets its turn.
    const names = [scheme.getAttribute('name'), this.theme.getAttribute('name')];
    for (const name of names) if (this.themeIndex < 0) this.themeIndex = themesIds.get(name ?? '') ?? -1;
  }

  private extractThemeIndex(extension: Element): void {
    const id = extension.firstElementChild;
    // A missing attribute gives -1, which leaves the way open for the names.
    if (id) this.themeIndex = qzVsdxUtils.getIntAttr(id, 'schemeEnum', -1);
  }

  private addBasicColor(element: Element): void {
    const color = OoxmlColorFactory.getOoxmlColor(element.firstElementChild);
    // Cutting two characters turns a:dk1 into dk1. A later element of the same name replaces the
    // earlier one, and a colour of an unknown kind gets no entry.
    if (color) this.baseColors.set(element.nodeName.slice(2), color);
  }

  private addBkgndColor(extension: Element): void {
    const background = extension.firstElementChild;
    // The colour lies two levels below the extension, inside the element for the background.
    if (background) this.bkgndColor = OoxmlColorFactory.getOoxmlColor(background.firstElementChild);
  }

  /**
   * The position of a variant in the file becomes its row, the number that themeVariant selects
   * by.
   */
  private addVariantColors(extension: Element): void {
    const variants = extension.firstElementChild?.children ?? [];
    for (const [position, variant] of Array.from(variants).entries()) this.addVariantColorsSet(position, variant);
  }

  private addVariantColorsSet(position: number, variant: Element): void {
    // The presence of the attribute decides, whatever its value.
    this.isMonotoneVariant[position] = variant.hasAttribute('monotone');
    // Filled with null first, so that a variant lacking one colour doesn't move the others:
    // vt:varColor3 goes to position 2 in either case.
    const colors: (OoxmlColor | null)[] = new Array(7).fill(null);
    for (const child of children(variant)) {
      const number = /^vt:varColor([1-7])$/.exec(child.nodeName)?.[1];
      if (number) colors[Number(number) - 1] = OoxmlColorFactory.getOoxmlColor(child.firstElementChild);
    }
    this.variantsColors[position] = colors;
  }

  /**
   * The lines found here are those of shapes; connectors get theirs from the extensions.
   */
  private processFormats(scheme: Element): void {
    for (const list of children(scheme)) {
      // Fills without a counterpart keep their places in the list.
      if (list.nodeName === 'a:fillStyleLst')
        this.fillStyles.push(...children(list).map(FillStyleFactory.getFillStyle));
      else if (list.nodeName === 'a:lnStyleLst') this.lineStyles.push(...readLines(list));
    }
  }

  private processExtras(extensions: Element): void {
    // The name a:lnStyleLst means lines of connectors here, while the same name inside a:fmtScheme
    // means lines of shapes.
    const readers: Record<string, (list: Element) => void> = {
      'a:lnStyleLst': list => this.connLineStyles.push(...readLines(list)),
      'vt:fmtConnectorSchemeLineStyles': list => this.connLineStylesExt.push(...readLineExtensions(list)),
      'vt:fmtSchemeLineStyles': list => this.lineStylesExt.push(...readLineExtensions(list)),
      'vt:connectorFontStyles': group => this.fillFontStyles(group, this.connFontColors, this.connFontStyles),
      'vt:fontStyles': group => this.fillFontStyles(group, this.fontColors, this.fontStyles),
      'vt:variationStyleScheme': scheme => this.addVariantStyles(scheme),
    };
    for (const extension of children(extensions)) {
      // The parts lie inside the first element of an extension; an empty extension has nothing to
      // go through.
      for (const part of extension.firstElementChild?.children ?? []) {
        if (Object.hasOwn(readers, part.nodeName)) readers[part.nodeName](part);
      }
    }
  }

  private fillFontStyles(group: Element, colors: OoxmlColor[], styleNumbers: number[]): void {
    for (const font of children(group)) {
      styleNumbers.push(qzVsdxUtils.getIntAttr(font, 'style'));
      // The colour is the first grandchild of the font; if either level is missing, null is passed
      // on and the factory answers null.
      const color = OoxmlColorFactory.getOoxmlColor(font.firstElementChild?.firstElementChild ?? null);
      if (color) colors.push(color);
    }
  }

  /**
   * Adds one row to each of the three tables, so that equal row numbers belong to the same
   * variant. Two styles with fillIdx 1 and 3 make the row [1, 3], whose numbers count from 1 in
   * the list of fills.
   */
  private addVariantStyles(scheme: Element): void {
    const styles = qzVsdxUtils.getDirectChildNamedElements(scheme, 'vt:varStyle');
    const read = (name: string): number[] => styles.map(style => qzVsdxUtils.getIntAttr(style, name));
    this.variantFillIdx.push(read('fillIdx'));
    this.variantLineIdx.push(read('lineIdx'));
    this.variantFontIdx.push(read('fontIdx'));
  }

  getSchemeColor(name: string): Color {
    this.processTheme();
    // The name itself goes before its alias, so an alias matters only if the scheme has no colour
    // of that name.
    const color = this.baseColors.get(name) ?? this.baseColors.get(schemeAliases.get(name) ?? '');
    return color?.getColor(this) ?? this.defaultClr;
  }

  /** Themes of other documents have no variants, which shapes choose their colours from. */
  hasVariants(): boolean {
    this.processTheme();
    return this.variantsColors.some(colors => colors.some(color => color));
  }

  /** The colour that a shape has chosen by its number. */
  getStyleColor(index: number): Color {
    this.processTheme();
    let color: OoxmlColor | null | undefined;
    if (index < 8) color = this.baseColors.get(colorIds[index]);
    else if (index === 8) color = this.bkgndColor;
    else {
      // 200 is tried first because 201 is also above 100; 101 and 201 both end at position 1. From
      // 9 to 99 neither start fits, so the index is subtracted from itself and the first colour of
      // the variant is taken.
      const first = [200, 100].find(start => index >= start) ?? index;
      color = this.variantsColors[this.themeVariant]?.[index - first];
    }
    return color?.getColor(this) ?? this.defaultClr;
  }

  /** Variants in one hue use their first colour for everything. */
  private getColorIndex(index: number, matrix: number): number {
    // 100 is the number of the variant's first colour in getStyleColor. Styles outside the variant
    // keep the index of the shape.
    return isVariantStyle(matrix) && this.isMonotoneVariant[this.themeVariant] ? 100 : index;
  }

  /** The entry of a list that a shape has chosen itself or through a style of the variant. */
  private choose<T>(list: readonly T[], matrix: number, variants: number[][]): T | null {
    if (!isVariantStyle(matrix)) return entry(list, matrix);
    // With the row [1, 3], matrix 101 reads 3 and gives the third entry of the list. A missing row
    // or number becomes 0 - 1 = -1, where the list has nothing, and so null.
    return list[(variants[this.themeVariant]?.[matrix - 100] ?? 0) - 1] ?? null;
  }

  /** The colour of the fill or, when asked for, the one that it changes into. */
  getFillColor(values: QuickStyleVals): Color;
  getFillColor(values: QuickStyleVals, getGradient: boolean): Color | null;
  getFillColor(values: QuickStyleVals, getGradient = false): Color | null {
    const fill = this.getPlainFillColor(values, getGradient);
    // The fill can be null only when the second colour of a gradient was asked for.
    if (!fill || !(values.getQuickStyleVariation() & variation.fill)) return fill;
    // Fill and line look only at each other's plain colour, so neither comparison sets off the
    // other. The fill is a candidate itself and stays if the line stands out no better.
    return moreContrast(this.getStyleColor(8), fill, [fill, this.getPlainLineColor(values, this.lineStyles)]);
  }

  getFillGraientColor(values: QuickStyleVals): Color | null {
    return this.getFillColor(values, true);
  }

  /**
   * The fill before any comparison with the background. Null is possible only for the gradient,
   * when the style is missing or has no second colour.
   */
  private getPlainFillColor(values: QuickStyleVals, getGradient: boolean): Color | null {
    this.processTheme();
    const matrix = values.getQuickStyleFillMatrix();
    const index = this.getColorIndex(values.getQuickStyleFillColor(), matrix);
    // The index is adjusted before it gets here, since the style puts it into its placeholder
    // colours.
    const color = this.choose(this.fillStyles, matrix, this.variantFillIdx)?.applyStyle(index, this);
    if (getGradient) return color?.getGradientClr() ?? null;
    // Without a usable style the chosen colour is painted as it is: matrix 0 with index 2 gives
    // colour 2 of the scheme.
    return color ?? this.getStyleColor(index);
  }

  getLineStyle(matrix: number, lineStyles: readonly LineStyle[]): LineStyle | null {
    this.processTheme();
    // Lists are compared by identity, so callers must pass the theme's own array and not a copy.
    // The variant's line numbers apply to the lines of shapes alone.
    if (isVariantStyle(matrix) && lineStyles !== this.lineStyles) return this.defaultLineStyle;
    return this.choose(lineStyles, matrix, this.variantLineIdx);
  }

  getLineStyleExt(matrix: number, lineStylesExt: readonly LineStyleExt[]): LineStyleExt | null {
    this.processTheme();
    // The matrix is used as the position without subtracting 1, unlike in the lists of lines:
    // matrix 1 gives the second extension. Styles of the variant are above 6 and get null, which
    // sends askLine to the line itself.
    return matrix <= 6 ? (lineStylesExt[matrix] ?? null) : null;
  }

  getLineColor(values: QuickStyleVals, lineStyles: readonly LineStyle[] = this.lineStyles): Color {
    const line = this.getPlainLineColor(values, lineStyles);
    if (!(values.getQuickStyleVariation() & variation.line)) return line;
    // The plain fill can't be null here, because without the gradient it falls back to a colour of
    // the theme.
    return moreContrast(this.getStyleColor(8), line, [line, this.getPlainFillColor(values, false)!]);
  }

  getConnLineColor(values: QuickStyleVals): Color {
    return this.getLineColor(values, this.connLineStyles);
  }

  private getPlainLineColor(values: QuickStyleVals, lineStyles: readonly LineStyle[]): Color {
    const matrix = values.getQuickStyleLineMatrix();
    const style = this.getLineStyle(matrix, lineStyles);
    const index = this.getColorIndex(values.getQuickStyleLineColor(), matrix);
    // Both a missing style and a style without a colour lead to the chosen colour itself.
    return style?.getLineColor(index, this) ?? this.getStyleColor(index);
  }

  getFontColor(values: QuickStyleVals, fontColors: readonly OoxmlColor[] = this.fontColors): Color {
    this.processTheme();
    const matrix = values.getQuickStyleFontMatrix();
    const index = this.getColorIndex(values.getQuickStyleFontColor(), matrix);
    // As with lines, the variant's numbers count for shapes only; connectors with such a matrix
    // get the dark text colour of the scheme.
    const style =
      isVariantStyle(matrix) && fontColors !== this.fontColors
        ? this.baseColors.get('dk1')
        : this.choose(fontColors, matrix, this.variantFontIdx);
    const text = style?.getColor(index, this) ?? this.getStyleColor(index);
    if (!(values.getQuickStyleVariation() & variation.text)) return text;
    // Line and fill come in already compared with the background. On equal contrast the earlier
    // candidate wins, so the text keeps its own colour only if it stands out more than both.
    return moreContrast(this.getStyleColor(8), text, [this.getLineColor(values), this.getFillColor(values), text]);
  }

  getConnFontColor(values: QuickStyleVals): Color {
    return this.getFontColor(values, this.connFontColors);
  }

  /** Asks the extension of a line before the line itself. */
  private askLine<T>(
    values: QuickStyleVals,
    lineStylesExt: readonly LineStyleExt[],
    lineStyles: readonly LineStyle[],
    answer: Answer<T>,
  ): T | null {
    const matrix = values.getQuickStyleLineMatrix();
    // One source answers the whole question: an extension that lacks an attribute gives its own
    // default, and the line isn't asked after it.
    const line = this.getLineStyleExt(matrix, lineStylesExt) ?? this.getLineStyle(matrix, lineStyles);
    // Null means that neither exists; the callers put their defaults in its place.
    return line && answer(line);
  }

  isLineDashed(
    values: QuickStyleVals,
    lineStylesExt: readonly LineStyleExt[] = this.lineStylesExt,
    lineStyles: readonly LineStyle[] = this.lineStyles,
  ): boolean {
    return this.askLine(values, lineStylesExt, lineStyles, line => line.isDashed()) ?? false;
  }

  isConnLineDashed(values: QuickStyleVals): boolean {
    return this.isLineDashed(values, this.connLineStylesExt, this.connLineStyles);
  }

  getLineDashPattern(
    values: QuickStyleVals,
    lineStylesExt: readonly LineStyleExt[] = this.lineStylesExt,
    lineStyles: readonly LineStyle[] = this.lineStyles,
  ): readonly number[] | null {
    return this.askLine(values, lineStylesExt, lineStyles, line => line.getLineDashPattern());
  }

  getConnLineDashPattern(values: QuickStyleVals): readonly number[] | null {
    return this.getLineDashPattern(values, this.connLineStylesExt, this.connLineStyles);
  }

  private getArrowSize(
    values: QuickStyleVals,
    isStart: boolean,
    lineStylesExt: readonly LineStyleExt[],
    lineStyles: readonly LineStyle[],
  ): number {
    const size: Answer<number> = line => (isStart ? line.getStartSize() : line.getEndSize());
    // 4 applies only when there is neither extension nor line; an extension without a size answers
    // 2.
    return this.askLine(values, lineStylesExt, lineStyles, size) ?? 4;
  }

  getStartSize(values: QuickStyleVals): number {
    return this.getArrowSize(values, true, this.lineStylesExt, this.lineStyles);
  }

  getConnStartSize(values: QuickStyleVals): number {
    return this.getArrowSize(values, true, this.connLineStylesExt, this.connLineStyles);
  }

  getEndSize(values: QuickStyleVals): number {
    return this.getArrowSize(values, false, this.lineStylesExt, this.lineStyles);
  }

  getConnEndSize(values: QuickStyleVals): number {
    return this.getArrowSize(values, false, this.connLineStylesExt, this.connLineStyles);
  }

  private getArrowType(
    values: QuickStyleVals,
    isStart: boolean,
    lineStylesExt: readonly LineStyleExt[],
    lineStyles: readonly LineStyle[],
  ): number {
    const type: Answer<number> = line => (isStart ? line.getStart() : line.getEnd());
    // With neither extension nor line the type is 0.
    return this.askLine(values, lineStylesExt, lineStyles, type) ?? 0;
  }

  getEdgeMarker(isStart: boolean, values: QuickStyleVals): number {
    return this.getArrowType(values, isStart, this.lineStylesExt, this.lineStyles);
  }

  getConnEdgeMarker(isStart: boolean, values: QuickStyleVals): number {
    return this.getArrowType(values, isStart, this.connLineStylesExt, this.connLineStyles);
  }

  /** In ten-thousandths of a pixel. */
  getLineWidth(values: QuickStyleVals, lineStyles: readonly LineStyle[] = this.lineStyles): number {
    // Extensions have no width, so the line is asked directly. Without a line the width is 10000,
    // one pixel.
    return this.getLineStyle(values.getQuickStyleLineMatrix(), lineStyles)?.getLineWidth() ?? 10000;
  }

  getConnLineWidth(values: QuickStyleVals): number {
    return this.getLineWidth(values, this.connLineStyles);
  }
}

/**
 * These two constants may stand below the class because they are used only when a theme is
 * processed, after the module has been loaded.
 */
const readLines = (list: Element): LineStyle[] => children(list).map(line => new LineStyle(line));
const readLineExtensions = (list: Element): LineStyleExt[] => children(list).map(line => new LineStyleExt(line));
