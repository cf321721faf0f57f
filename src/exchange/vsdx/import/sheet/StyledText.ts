/*
 * Reads the character and paragraph rows of a shape's text and turns them into inline styles and
 * wrapping tags. A caller walks through the text, hands its markers to getIndex, and formats what
 * follows with getTextCharFormated and getTextParagraphFormated. Those two take no row: they use
 * the cp and pp that the last markers left, so a marker must be followed before its text is
 * formatted. Getters such as getTextSize take the row as an argument instead.
 */
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { XmlElement } from '../xml/types';
import { qzVsdxConstants as names } from './qzVsdxConstants';
import { Style } from './Style';

const { surroundByTags, mapLetters, toInitialCapital, toSmallCaps } = qzVsdxUtils;
const bold = 1;
const italic = 2;
const underline = 4;
const smallCaps = 8;
/**
 * Another value than 0 or 1, such as the default ltr of getRtlText, passes through unchanged.
 */
const direction = (value: string): string => ({ 0: 'ltr', 1: 'rtl' })[value] ?? value;

type Marker = 'cp' | 'pp' | 'tp' | 'fld';

/** Turns the formats of a shape's text into HTML. */
export class StyledText extends Style {
  /** Which rows the text that is read next uses: its characters, paragraph, tabs and field. */
  cp!: string;
  pp!: string;
  tp!: string;
  fld!: string;

  protected initFields(): void {
    super.initFields();
    // Text that comes before any marker is formatted by row 0.
    this.cp = this.pp = this.tp = this.fld = '0';
  }

  /** Follows a marker in the text. */
  getIndex(marker: XmlElement): string {
    const index = marker.getAttribute('IX') ?? '0';
    // The node name picks the field: a cp element with IX 2 sets cp to 2. The cast is not checked
    // at run time, so callers must pass only cp, pp, tp or fld elements.
    this[marker.nodeName as Marker] = index;
    return index;
  }

  private getCharacterValue(cellName: string, row: string, missing = ''): string {
    return this.getValue(this.getCellElement(cellName, row, names.CHARACTER), missing);
  }

  private getParagraphValue(cellName: string, row: string, missing = ''): string {
    return this.getValue(this.getCellElement(cellName, row, names.PARAGRAPH), missing);
  }

  getTextStyle(row: string): string {
    return this.getCharacterValue('Style', row);
  }

  getTextCase(row: string): string {
    return this.getCharacterValue('Case', row);
  }

  getTextPos(row: string): string {
    return this.getCharacterValue('Pos', row);
  }

  getFlags(row: string): string {
    return this.getParagraphValue('Flags', row, '0');
  }

  getBullet(row: string): string {
    return this.getParagraphValue('Bullet', row, '0');
  }

  /** A font is given by its name or its number in the document's table. Another takes its place where it is missing. */
  getTextFont(row: string): string {
    const font = this.getCharacterValue('Font', row);
    // The table is asked first. A value that it lacks is kept if it is a name, but an empty one, a
    // bare number or Themed says nothing to a browser and becomes Arial.
    const name = this.pm.getFont(font) || (/^$|^\d+$|^Themed$/.test(font) ? 'Arial' : font);
    // Names from the file must not end the style entry that they stand in.
    return `${name.replaceAll(';', ' ')},sans-serif`;
  }

  private hasTextStyle(row: string, bit: number): boolean {
    // The style is a sum of bits: 17 is 16 + 1, so it is bold but not italic. Themed parses to
    // NaN, which the bit operation treats as 0, so no style is set.
    return (Number.parseInt(this.getTextStyle(row), 10) & bit) !== 0;
  }

  isBold(row: string): boolean {
    return this.hasTextStyle(row, bold);
  }

  isItalic(row: string): boolean {
    return this.hasTextStyle(row, italic);
  }

  isUnderline(row: string): boolean {
    return this.hasTextStyle(row, underline);
  }

  isSmallCaps(row: string): boolean {
    return this.hasTextStyle(row, smallCaps);
  }

  getTextSize(row: string): string {
    const size = this.getScreenNumericalValue(this.getCellElement(names.SIZE, row, names.CHARACTER), 12);
    // A text scale of 0.5 turns a size of 12 into 24; the result keeps two decimals.
    return String(Math.round((size / this.pm.textScale) * 100) / 100);
  }

  getTextOpacity(row: string): string {
    const transparency = Number.parseFloat(this.getCharacterValue(names.COLOR_TRANS, row, '0')) || 0;
    return String(1 - transparency);
  }

  getRtlText(row: string): string {
    return direction(this.getCharacterValue(names.RTL_TEXT, row, 'ltr'));
  }

  getTextDirection(row: string): string {
    return direction(this.getFlags(row));
  }

  getSpcLine(row: string): string {
    const spacing = this.getSpLine(row);
    // A positive spacing is a length, a negative one a factor of the normal line height: -1.2
    // becomes 120%. A row without spacing ends up at 100%.
    if (spacing > 0) return `${spacing * qzVsdxUtils.conversionFactor}px`;
    return spacing === 0 ? '100%' : `${-spacing * 100}%`;
  }

  getAlignVertical(): string {
    // A missing or unreadable cell means the middle.
    const value = Number.parseInt(this.getValue(this.getCellElement(names.VERTICAL_ALIGN), '1'), 10);
    if (value === 0) return qzConstants.ALIGN_TOP;
    return value === 2 ? qzConstants.ALIGN_BOTTOM : qzConstants.ALIGN_MIDDLE;
  }

  /** Opens the list of a paragraph with bullets. */
  getPPList(row: string | null): string | null {
    const bullet = row ? this.getBullet(row) : '0';
    if (bullet === '0') return null;
    return `<ul style="margin: 0;list-style-type: ${bullet === '4' ? 'square' : 'disc'}">`;
  }

  /** Gives the opening tag of a paragraph its style. */
  getTextParagraphFormated(tag: string): string {
    const row = this.pp;
    return this.insertAttributes(
      tag,
      new Map([
        ['text-align', this.getHorizontalAlign(row, true)],
        ['margin-left', `${this.getIndentLeft(row)}px`],
        ['margin-right', `${this.getIndentRight(row)}px`],
        ['margin-top', `${this.getSpBefore(row)}px`],
        ['margin-bottom', `${this.getSpAfter(row)}px`],
        ['text-indent', `${this.getIndentFirst(row)}px`],
        ['vertical-align', this.getAlignVertical()],
        ['direction', this.getTextDirection(row)],
      ]),
    );
  }

  insertAttributes(tag: string, style: Map<string, string>): string {
    // The style goes in before the first closing bracket, so the tag may have other attributes
    // already. Text without a bracket comes back as it was.
    const end = tag.indexOf('>');
    if (end < 0) return tag;
    return `${tag.slice(0, end)} style="${qzVsdxUtils.getStyleString(style, ':')}"${tag.slice(end)}`;
  }

  /** Gives a piece of text, which is HTML already, the format of its characters. */
  getTextCharFormated(text: string): string {
    const row = this.cp;
    const size = this.getTextSize(row);
    // Names from the file must not end the attribute that they stand in.
    const quote = qzVsdxUtils.htmlEntities;
    // Line height belongs to the paragraph and is read from the row in pp; the other entries use
    // the character row in cp.
    const style = [
      `font-size:${size}px;`,
      `font-family:${quote(this.getTextFont(row))};`,
      `color:${quote(this.getTextColor(row))};`,
      `direction:${quote(this.getRtlText(row))};`,
      `letter-spacing:${Number(this.getLetterSpace(row)) / 0.71}px;`,
      `line-height:${this.getSpcLine(this.pp)};`,
      `opacity:${this.getTextOpacity(row)}`,
    ].join('');

    const textCase = this.getTextCase(row);
    let html = text;
    // Letters are mapped apart from the markup around them. Upper-casing the whole string would
    // also change entities and tags, while here an escaped less-than sign stays intact.
    if (textCase === '1') html = mapLetters(html, letters => letters.toUpperCase());
    else if (textCase === '2') html = mapLetters(html, toInitialCapital);
    const position = this.getTextPos(row);
    if (position === '1') html = surroundByTags(html, 'sup');
    else if (position === '2') html = surroundByTags(html, 'sub');
    // Each step wraps the result of the one before, so bold lies inside italic, italic inside
    // underline, and strike-through is outermost.
    if (this.isBold(row)) html = surroundByTags(html, 'b');
    if (this.isItalic(row)) html = surroundByTags(html, 'i');
    if (this.isUnderline(row)) html = surroundByTags(html, 'u');
    if (this.getTextStrike(row)) html = surroundByTags(html, 's');
    // This comes after the change of case, so it sees the letters as they will be shown. It needs
    // the size because the small capitals get a font size of their own.
    if (this.isSmallCaps(row)) html = mapLetters(html, letters => toSmallCaps(letters, size));
    return `<font style="${style}">${html}</font>`;
  }
}
