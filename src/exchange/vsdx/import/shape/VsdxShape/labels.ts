import { extend, feature } from '../../../../../core/compose';
import { qzConstants } from '../../../../../core/util/qzConstants';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { Paragraph } from '../../sheet/Paragraph';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Shape } from '../../sheet/Shape';
import { isText, type XmlElement, type XmlNode } from '../../xml/types';
import { VsdxShape } from './VsdxShape';

/** Paragraph and character formats that only HTML can show. */
const markupFormats = { Case: '0', Pos: '0', Strikethru: '0', ColorTrans: '0', Letterspace: '0' };

/** Distances of lines that cells have by themselves. */
const usualLines = new Set(['100%', '120%']);

const isMarker = (node: XmlNode, name: string): node is XmlElement => node.nodeName === name;
const lineBreaks = new RegExp(`[\\n${Shape.UNICODE_LINE_SEP}]`, 'g');

/** How far an HTML label has been written. */
interface LabelState {
  html: string;
  /** What closes the open paragraph. */
  end: string;
  isList: boolean;
  /** The next text opens an item of the list. */
  isFirstItem: boolean;
  /** The size of the smallest text. */
  fontSize: number;
}

const labels = feature<VsdxShape>()({
  getLabelChildren(): XmlNode[] | null {
    const children = this.getTextChildren() ?? this.masterShape?.getTextChildren();
    return children?.length ? children : null;
  },

  /** Null when the shape shows no text. Connectors ask for a label that isn't limited to their width. */
  getTextLabel(noOverflow = false): string | null {
    if (this.getCellValue(names.HIDE_TEXT) === '1') return null;
    const children = this.getLabelChildren();
    if (!children) return null;
    this.styleMap.set('verticalAlign', this.getAlignVertical());
    this.styleMap.set('align', this.getHorizontalAlign('0', false));
    if (!noOverflow) this.styleMap.set('overflow', 'width');
    if (this.htmlLabels) return this.getHtmlTextContent(children);
    const text = this.getText() ?? this.masterShape?.getText() ?? null;
    // Each text ends with a line feed, which is no further line.
    return text?.replace(/\n$/, '') ?? null;
  },

  /** Plain text in one format without anything that means something in HTML. */
  isPlainText(): boolean {
    const children = this.getLabelChildren() ?? [];
    const texts = children.filter(isText);
    if (texts.length !== 1 || children.some(child => isMarker(child, 'fld'))) return false;
    if (/[<>&\n\u2028\t]|^\s|\s$|\s{2}/.test(texts[0].textContent!.replace(/\n$/, ''))) return false;
    const find = (name: string): string => children.find(child => isMarker(child, name))?.getAttribute('IX') ?? '0';
    const row = find('cp');
    return (
      // Both formats of a cell's label have the same number.
      row === find('pp') &&
      this.getBullet(row) === '0' &&
      !this.isSmallCaps(row) &&
      usualLines.has(this.getSpcLine(row)) &&
      Number(this.getIndentFirst(row)) === 0 &&
      [this.getTextDirection(row), this.getRtlText(row)].every(direction => direction !== 'rtl') &&
      Object.entries(markupFormats).every(([name, plain]) => {
        const value = this.getValue(this.getCellElement(name, row, names.CHARACTER), plain);
        return Number.parseFloat(value || plain) === 0 || value === 'Themed';
      })
    );
  },

  getHtmlTextContent(children: readonly XmlNode[]): string {
    const state: LabelState = {
      ...{ html: '', end: '', isList: false, isFirstItem: false },
      fontSize: Number.POSITIVE_INFINITY,
    };
    const texts = children.filter(isText);
    // Each text ends with a line feed, which is no further line and has no background.
    const isClosed = /[^\n]\n$/.test(texts.map(({ textContent }) => textContent).join(''));
    for (const child of children) {
      if (isMarker(child, 'pp')) {
        this.getIndex(child);
        this.startParagraph(state);
      } else if (isMarker(child, 'fld')) {
        this.getIndex(child);
        const text = child.textContent || this.getFieldText(this.fld);
        if (text) this.addRun(state, text);
      } else if (isMarker(child, 'cp') || isMarker(child, 'tp')) this.getIndex(child);
      else if (isText(child)) {
        const text = child.textContent!;
        this.addRun(state, isClosed && child === texts.at(-1) ? text.slice(0, -1) : text);
      }
    }
    // No line is lower than one in the size of the cell.
    if (Number.isFinite(state.fontSize)) this.styleMap.set('fontSize', String(state.fontSize));
    return state.html + state.end;
  },

  startParagraph(state: LabelState): void {
    state.html += state.end;
    const list = this.getPPList(this.pp);
    state.isList = state.isFirstItem = list !== null;
    state.html += (list ?? '') + (state.isList ? '' : this.getTextParagraphFormated('<p>'));
    state.end = state.isList ? '</li></ul>' : '</p>';
  },

  addRun(state: LabelState, run: string): void {
    if (!run) return;
    if (!state.end) this.startParagraph(state);
    let text = qzVsdxUtils.htmlEntities(run);
    const start = state.isFirstItem ? '<li>' : '';
    if (state.isList) {
      const items = text.split('\n');
      state.isFirstItem = items.length > 1 && items.at(-1) === '';
      if (state.isFirstItem) items.pop();
      text = items.join('</li><li>');
    } else text = text.replace(lineBreaks, '<br/>');
    state.html += this.getTextCharFormated(start + text);
    if (run.trim()) state.fontSize = Math.min(state.fontSize, Number(this.getTextSize(this.cp)));
  },

  getFieldText(index: string | null): string | null {
    return (index && (this.fields?.get(index) ?? this.masterShape?.fields?.get(index))) || null;
  },

  /** Sorts the text into its paragraphs. */
  initLabels(children: readonly XmlNode[]): void {
    const paragraphs = new Map<string | null, Paragraph>();
    this.paragraphs = paragraphs;
    let [character, paragraph, field]: (string | null)[] = [null, null, null];
    for (const child of children) {
      if (isMarker(child, 'cp')) character = this.getIndex(child);
      else if (isMarker(child, 'pp')) paragraph = this.getIndex(child);
      else if (isMarker(child, 'fld')) field = this.getIndex(child);
      else if (isMarker(child, 'tp')) this.getIndex(child);
      else if (isText(child)) {
        const text = child.textContent!;
        const known = paragraphs.get(paragraph);
        if (known) known.addText(text, character, field);
        else paragraphs.set(paragraph, new Paragraph(text, character, paragraph, field));
      }
    }
  },

  /** The plain text of a paragraph, whose format becomes that of the cell. */
  createHybridLabel(index: string | null): string | null {
    const paragraph = this.paragraphs?.get(index);
    if (!paragraph) return null;
    this.setTextStyle(index ?? '0', index ?? '0');
    let label: string | null = null;
    for (let i = 0; i < paragraph.numValues(); i++) {
      const text = paragraph.getValue(i) || (this.fields ? this.getFieldText(paragraph.getField(i)) : '');
      if (text !== null) label = (label ?? '') + text;
    }
    return label;
  },

  setTextStyle(paragraph: string, character: string): void {
    const bits = [
      this.isBold(character) && qzConstants.FONT_BOLD,
      this.isItalic(character) && qzConstants.FONT_ITALIC,
      this.isUnderline(character) && qzConstants.FONT_UNDERLINE,
    ];
    const style = {
      align: this.getHorizontalAlign(paragraph, false),
      spacingLeft: this.getIndentLeft(paragraph),
      spacingRight: this.getIndentRight(paragraph),
      spacingTop: this.getSpBefore(paragraph),
      spacingBottom: this.getSpAfter(paragraph),
      verticalAlign: this.getAlignVertical(),
      fontColor: this.getTextColor(character),
      fontSize: this.getTextSize(character),
      fontFamily: this.getTextFont(character),
      fontStyle: String(bits.reduce<number>((sum, bit) => sum | Number(bit), 0)),
    };
    for (const [key, value] of Object.entries(style)) this.styleMap.set(key, value);
  },

  /** Gives the cell the format of a plain label. */
  setFormat(): void {
    const children = this.getLabelChildren();
    if (this.htmlLabels || !children) return;
    this.initLabels(children);
    for (const index of this.paragraphs!.keys()) this.createHybridLabel(index);
  },
});

type Labels = typeof labels;
declare module './VsdxShape' {
  interface VsdxShape extends Labels {}
}
extend(VsdxShape, labels);
