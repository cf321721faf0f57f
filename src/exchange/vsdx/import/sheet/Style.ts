/*
 * Holds the cells and sections of one element and answers questions about its looks, falling back
 * on style sheets for what the element leaves out. The constructor sorts the child elements into
 * maps and then links the style sheets that the element names. Getters find the governing cell
 * with getCellElement, read it with getValue or a numeric variant, and turn it into a colour,
 * length or keyword. Where the cell says "Themed", colour getters ask getTheme and
 * getQuickStyleVals, which derived classes override along with isVertex.
 */
import type { qzVsdxModel } from '../model/qzVsdxModel';
import { qzVsdxUtils } from '../qzVsdxUtils';
import { QuickStyleVals } from '../theme/QuickStyleVals';
import type { qzVsdxTheme } from '../theme/qzVsdxTheme';
import type { XmlElement } from '../xml/types';
import type { qzPropertiesManager } from './qzPropertiesManager';
import { qzVsdxConstants as names } from './qzVsdxConstants';
import { Section } from './Section';
import { lineDashPatterns, type StyleKind, styleKinds, styleTypes } from './styleTypes';

const themed = 'Themed';

/** Style sheets of damaged files can inherit from each other without an end. */
const farthestAncestor = 100;

/**
 * A style sheet, or what a shape has in common with one: cells that come from the element itself or from the style
 * sheets that it names.
 *
 * Derived classes take part in the parsing, which happens in this constructor: they declare their fields without
 * initial values and set them before (`initFields`) or after it.
 */
export class Style {
  readonly shape: XmlElement;
  readonly Id: number;
  readonly pm: qzPropertiesManager;
  readonly cellElements = new Map<string, XmlElement>();
  readonly sections = new Map<string, Section>();
  /**
   * One parent for each kind of style, since an element can take its line, fill and text from
   * different sheets.
   */
  readonly styleParents: Partial<Record<StyleKind, Style>> = {};
  /** The base style sheet of the document. */
  style: Style | null = null;

  constructor(shape: XmlElement, model: qzVsdxModel) {
    this.shape = shape;
    this.pm = model.getPropertiesManager();
    this.Id = qzVsdxUtils.getIntAttr(shape, names.ID, -1);
    // Has to run before the loop: the overridden parse methods fill fields of derived classes,
    // whose own initial values are not set until this constructor returns.
    this.initFields();
    for (const child of qzVsdxUtils.getDirectChildElements(shape)) this.parseShapeElem(child, model);
    this.stylesheetRefs(model);
  }

  /** Sets the fields that are filled by the parsing. */
  protected initFields(): void {}

  parseShapeElem(element: XmlElement, _model: qzVsdxModel): void {
    // Of cells with the same name the last one counts, unlike in the rows of a section.
    if (element.nodeName === 'Cell') this.cellElements.set(element.getAttribute('N') ?? '', element);
    else if (element.nodeName === 'Section') this.parseSection(element);
  }

  parseSection(element: XmlElement): void {
    this.sections.set(element.getAttribute('N') ?? '', new Section(element));
  }

  /** Runs again for style sheets when all are there, since they refer to each other. */
  stylesheetRefs(model: qzVsdxModel): void {
    for (const kind of styleKinds) {
      const parent = model.getStylesheet(this.shape.getAttribute(kind) ?? '');
      // A sheet that names itself is not linked; longer circles are cut off by the limit in the
      // searches. A parent that isn't found leaves an earlier link in place.
      if (parent && parent !== this) this.styleParents[kind] = parent;
    }
    this.style = model.getStylesheet('0');
  }

  getId(): number {
    return this.Id;
  }

  getShape(): XmlElement {
    return this.shape;
  }

  getTheme(): qzVsdxTheme | null {
    return null;
  }

  getQuickStyleVals(): QuickStyleVals {
    // Neutral values for elements that have none of their own, so callers need no check for null.
    return new QuickStyleVals();
  }

  isVertex(): boolean {
    return false;
  }

  /** The cell that governs a property of the shape or, with a section, of one of its rows. */
  getCellElement(cellName: string, rowIndex?: string | null, sectionName?: string): XmlElement | null {
    return sectionName === undefined
      ? this.findCell(cellName)
      : this.findIndexedCell(cellName, rowIndex, sectionName, farthestAncestor);
  }

  /**
   * Climbs from the element through its style sheets to the first that has the cell. The kind of
   * parent depends on the cell's name, so a name that styleTypes doesn't know is looked for in the
   * element alone.
   */
  private findCell(cellName: string): XmlElement | null {
    let style: Style | null = this;
    for (let left = farthestAncestor; style && left > 0; left--) {
      const own = style.cellElements.get(cellName);
      if (own) return own;
      style = style.getStyleParent(cellName);
    }
    return null;
  }

  /**
   * Works like findCell for cells in rows, but a themed cell may only point elsewhere. It is then
   * kept as a last resort while the parents are searched.
   */
  private findIndexedCell(
    cellName: string,
    rowIndex: string | null | undefined,
    sectionName: string,
    left: number,
  ): XmlElement | null {
    const own = this.sections.get(sectionName)?.getIndexedCell(rowIndex, cellName) ?? null;
    const isThemed = own?.getAttribute('V') === themed;
    const isOfTheme = isThemed && own.getAttribute('F') === 'THEMEVAL()';
    // A plain value ends the search, and so does a themed one whose formula is neither THEMEVAL()
    // nor Inh.
    if (own && !isOfTheme && !(isThemed && own.getAttribute('F') === 'Inh')) return own;
    // A themed colour must reach getTextColor as it is, since that asks the theme for the actual
    // colour.
    if (isOfTheme && cellName === names.COLOR) return own;
    // Values of the theme are looked up in the base style sheet, inherited ones in the sheet for
    // this section.
    const parent = isOfTheme ? this.style : this.getStyleParent(sectionName);
    // The base style sheet is its own base, so without the comparison it would keep asking itself
    // until the limit.
    if (!parent || parent === this || left === 0) return own;
    return parent.findIndexedCell(cellName, rowIndex, sectionName, left - 1) ?? own;
  }

  private getStyleParent(name: string): Style | null {
    const kind = styleTypes.get(name);
    return (kind && this.styleParents[kind]) ?? null;
  }

  getValue(cell: XmlElement | null, missing = ''): string {
    // The substitute serves for a missing cell or attribute; an empty value is returned as it is.
    return cell?.getAttribute('V') ?? missing;
  }

  getValueAsDouble(cell: XmlElement | null, missing = 0): number {
    const text = this.getValue(cell);
    // Themed counts as 0 and not as missing, so the caller's substitute is not used for it.
    if (text === themed) return 0;
    const value = Number.parseFloat(text) * (cell?.getAttribute('U') === 'PT' ? qzVsdxUtils.conversionFactor : 1);
    // Keeps two decimals: 0.256 becomes 0.26.
    return Number.isNaN(value) ? missing : Math.round(value * 100) / 100;
  }

  /** Pixels of a length: that of a cell, or a number of inches. */
  getScreenNumericalValue(length: XmlElement | number | null, missing = 0): number {
    const inches = typeof length === 'number' ? length : Number.parseFloat(this.getValue(length));
    // Unlike getValueAsDouble this doesn't round, and "Themed" gives the substitute because it is
    // not a number.
    return Number.isNaN(inches) ? missing : inches * qzVsdxUtils.conversionFactor;
  }

  /** Reads only the element's own cells. */
  getAttribute(cellName: string, attribute: string, missing: string): string {
    const cell = this.cellElements.get(cellName);
    // The substitute is only for a missing cell; a cell without the attribute gives an empty
    // string.
    return cell ? (cell.getAttribute(attribute) ?? '') : missing;
  }

  /** The values of an element's children by name; for some names another attribute can be asked for. */
  getChildValues(parent: XmlElement, requiredValues?: ReadonlyMap<string, string> | null): Map<string, string> {
    const values = new Map<string, string>();
    for (const child of qzVsdxUtils.getDirectChildElements(parent)) {
      const isCell = child.nodeName === 'Cell';
      const name = isCell ? (child.getAttribute('N') ?? '') : child.nodeName;
      // Cells give their V and other elements their text, unless the caller names an attribute. A
      // cell called Value with a V of 5 is stored as Value with 5; a later child of the same name
      // replaces it.
      const attribute = requiredValues?.get(name) ?? (isCell ? 'V' : null);
      values.set(name, attribute === null ? (child.textContent ?? '') : (child.getAttribute(attribute) ?? ''));
    }
    return values;
  }

  /** Theme colours stay for the caller, who knows which one is meant. */
  getColor(cell: XmlElement | null): string {
    const value = this.getValue(cell);
    return value === themed || value.startsWith('#') ? value : this.pm.getColor(value);
  }

  getTextBkgndColor(cell: XmlElement | null): string {
    const value = this.getValue(cell);
    if (value.startsWith('#')) return value;
    if (value === '' || value === '0' || value === '255') return 'none';
    // Numbers here are one higher than those of the colour table: 2 asks for colour 1. That leaves
    // 0 free to mean no background, as handled above.
    return this.pm.getColor(String(Number.parseInt(value, 10) - 1));
  }

  getStrokeColor(): string {
    // A missing pattern counts as a solid line, so only an explicit 0 hides it.
    if (this.getValue(this.getCellElement(names.LINE_PATTERN), '1') === '0') return 'none';
    const color = this.getColor(this.getCellElement(names.LINE_COLOR));
    if (color !== themed) return color;
    const theme = this.getTheme();
    const values = this.getQuickStyleVals();
    // Empty when there is no theme or it has no colour, which lets the caller leave the stroke
    // unset.
    return (this.isVertex() ? theme?.getLineColor(values) : theme?.getConnLineColor(values))?.toHexStr() ?? '';
  }

  /**
   * Tries the first gradient stop, then the pattern, then the foreground colour. The stops must be
   * the element's own, while the switch that enables them may be inherited.
   */
  getFillColor(): string {
    const gradient = this.sections.get('FillGradient');
    if (gradient && this.getValue(this.getCellElement(names.FILL_GRADIENT_ENABLED), '0') === '1') {
      const stop = this.getColor(gradient.getIndexedCell('0', 'GradientStopColor'));
      if (stop) return stop;
    }
    // Opposite to lines, a missing fill pattern means no fill.
    if (this.getValue(this.getCellElement(names.FILL_PATTERN), '0') === '0') return 'none';
    const color = this.getColor(this.getCellElement(names.FILL_FOREGND));
    if (color !== themed) return color;
    const theme = this.getTheme();
    return theme ? theme.getFillColor(this.getQuickStyleVals()).toHexStr() : '#FFFFFF';
  }

  static getLineDashPattern(pattern: number): readonly number[] | null {
    return lineDashPatterns.get(pattern) ?? null;
  }

  getTextColor(row: string): string {
    // The substitute begins with "#", so text without a colour cell ends up black on the next
    // line.
    const value = this.getValue(this.getCellElement(names.COLOR, row, names.CHARACTER), '#000000');
    if (value.startsWith('#')) return value;
    if (value !== themed) return this.pm.getColor(value);
    const theme = this.getTheme();
    const values = this.getQuickStyleVals();
    const color = this.isVertex() ? theme?.getFontColor(values) : theme?.getConnFontColor(values);
    return color?.toHexStr() ?? '#000000';
  }

  getTextStrike(row: string): boolean {
    return this.getValue(this.getCellElement(names.STRIKETHRU, row, names.CHARACTER)) === '1';
  }

  getLetterSpace(row: string): string {
    return String(this.getScreenNumericalValue(this.getCellElement(names.LETTER_SPACE, row, names.CHARACTER)));
  }

  getHorizontalAlign(row: string, html: boolean): string {
    const value = this.getValue(this.getCellElement(names.HORIZONTAL_ALIGN, row, names.PARAGRAPH));
    if (value === '0') return 'left';
    if (value === '2') return 'right';
    // Justified text exists only in HTML labels; elsewhere it is centred, as is any missing or
    // unknown value.
    return html && (value === '3' || value === '4') ? 'justify' : 'center';
  }

  private getParagraphLength(cellName: string, row: string): number {
    return this.getScreenNumericalValue(this.getCellElement(cellName, row, names.PARAGRAPH));
  }

  getIndentFirst(row: string): string {
    // Keeps its fractions, while the other indents and the spacings are rounded to whole pixels.
    return String(this.getParagraphLength(names.INDENT_FIRST, row));
  }

  getIndentLeft(row: string): string {
    return String(Math.round(this.getParagraphLength(names.INDENT_LEFT, row)));
  }

  getIndentRight(row: string): string {
    return String(Math.round(this.getParagraphLength(names.INDENT_RIGHT, row)));
  }

  getSpBefore(row: string): string {
    return String(Math.round(this.getParagraphLength(names.SPACE_BEFORE, row)));
  }

  getSpAfter(row: string): string {
    return String(Math.round(this.getParagraphLength(names.SPACE_AFTER, row)));
  }

  /** Inches when positive, else a multiple of the font size. */
  getSpLine(row: string): number {
    // The sign must survive, since it tells the two meanings apart: -1.2 is 1.2 times the font
    // size. A missing or unreadable value gives 0.
    return Number.parseFloat(this.getValue(this.getCellElement(names.SPACE_LINE, row, names.PARAGRAPH))) || 0;
  }
}
