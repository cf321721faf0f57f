/*
 * Writes a label into the current shape as character rows, paragraph rows and a text element that
 * switches between them. `text` splits the label into runs and passes each to `createTextRow`,
 * which measures it before writing its rows. The running sizes and row numbers are shared through
 * `this.label`, which `text` sets anew for each label it writes. Once all runs are measured,
 * `placeText` turns the final size into margins or a text box. Labels with formulas may leave this
 * path early, and lines in markup are noted for later drawing.
 */
import type { Flag } from '../../../../core/canvas/qzAbstractCanvas2D';
import { extend, feature } from '../../../../core/compose';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';
import { textScale } from '../../ownPackages';
import { CONVERSION_FACTOR } from '../names';
import type { SheetElement } from '../SheetDocument';
import { type CellValue, createElement, setCells } from '../sheetElements';
import { getMarkupRuns, getPadding, getPlainRuns, type Run, type RunStyle } from './labelRuns';
import { type Box, qzVsdxCanvas2D } from './qzVsdxCanvas2D';

/** The label that is being written, and how large it is so far. */
interface LabelProgress {
  /** The width at which lines break. */
  w: number;
  wrap: boolean;
  /**
   * Where the current line ends so far, counted from the left edge with its indent. It returns to
   * 0 when a run closes the line.
   */
  lastW: number;
  lastH: number;
  /**
   * The widest line so far, never more than `w`.
   */
  calcW: number;
  calcH: number;
  lineH: number;
  characterRow: number;
  paragraphRow: number;
  /** What the paragraph row in force says. */
  paragraph: string | null;
  isLineStart: boolean;
}

const startLabel = (w: number, wrap: boolean): LabelProgress => ({
  ...{ w, wrap, lastW: 0, lastH: 0, calcW: 0, calcH: 0, lineH: 0 },
  ...{ characterRow: 0, paragraphRow: 0, paragraph: null, isLineStart: true },
});

/**
 * Measured widths get a tenth more, so 95 becomes 104.5. Without it, letters that run slightly
 * wider in a reader would break the line.
 */
const textRoom = 1.1;
/** In sizes of the font. */
const widestLetter = 1;

/**
 * The values share no bits, so adding them is the same as combining them: bold and italic give
 * 0x33, bold and underline 0x15.
 */
const styleBits = { bold: 0x11, italic: 0x22, underline: 4 };
const horizontal: Record<string, number> = { left: 0, center: 1, right: 2, start: 0, end: 2, justify: 0 };
const vertical: Record<string, number> = { top: 0, middle: 1, bottom: 2 };
const defaultAlign = 1;
/** A share of the size of the text. */
const usualLine = -1.2;

/**
 * Turns a point around the origin. (10, 0) by 90 degrees gives (0, 10), which is clockwise while y
 * runs downwards, as it does in `placeText` until the box is built.
 */
const turn = (x: number, y: number, degrees: number): [number, number] => {
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return [x * cos - y * sin, x * sin + y * cos];
};

const text = feature<qzVsdxCanvas2D>()({
  text(
    x: number,
    y: number,
    w: number,
    h: number,
    str: string | Node | null,
    align?: string | null,
    valign?: string | null,
    wrap?: Flag,
    format?: string | null,
    overflow?: string | number | null,
    _clip?: Flag,
    rotation?: number | null,
    dir?: string | null,
  ): void {
    const { state } = this;
    const style = { ...this.getRunStyle(align), isRightToLeft: dir === 'rtl' };
    // A wrapping label with a width of 0 counts as one without a width; otherwise its lines would
    // have no room at all.
    const hasWidth = (!!wrap || overflow === 'fill' || overflow === 'width') && w > 0;
    // Formulas and lines are placed in the frame of the cell, so both need a label that is turned
    // exactly as far as the cell. If `drawFormulas` reports no success, the label goes on as text.
    if (this.cellState && this.showsFormulas(this.cellState) && (rotation ?? 0) === this.getCellRotation()) {
      if (this.drawFormulas(str ?? '', style, { x, y, width: hasWidth ? w : null, align, valign })) return;
    }
    const isPlain = format !== 'html' && typeof str === 'string';
    if (!isPlain && (rotation ?? 0) === this.getCellRotation()) {
      const height = overflow === 'fill' ? h : null;
      this.findRules(str ?? '', style, { x, y, width: hasWidth ? w : null, height, align, valign });
    }
    const runs = isPlain ? getPlainRuns(str, style) : getMarkupRuns(str ?? '', style);
    const last = runs.at(-1);
    // Blank labels add nothing to the shape. This comes after `findRules`, so the lines of a label
    // that has no words are kept all the same.
    if (!last || !runs.some(run => run.text.trim())) return;
    // The end of the text needs no line feed.
    last.style.blockElem = false;

    // A shape holds one text, so a second label needs a part of its own. This must come before
    // anything is placed, since the cells go to `this.shape`.
    if ([...this.shape.children].some(child => child.nodeName === 'Text')) this.startPart();
    const [left, right, padding, bottom] = isPlain ? [0, 0, 0, 0] : getPadding(str ?? '');
    // Readers leave nothing free above the first paragraph.
    const top = padding + (runs[0].style.spaceBefore ?? 0);
    // This space is now in `top`; left in the run, it would be measured and written a second time.
    runs[0].style.spaceBefore = 0;
    // With an infinite width no run exceeds its room, and the cap on `calcW` has no effect.
    this.label = startLabel(hasWidth ? w - left - right : Number.POSITIVE_INFINITY, hasWidth);
    const characters = createElement(this.xmlDoc, 'Section', { N: 'Character' });
    const paragraphs = createElement(this.xmlDoc, 'Section', { N: 'Paragraph' });
    const element = this.createElt('Text');
    for (const run of runs) {
      this.createTextRow(run.style, characters, paragraphs, element, run.text);
      this.label.paragraphRow++;
    }
    const [besideWidth, besideHeight] = [left + right, top + bottom];
    // Wrapped text keeps the given width unless a single word is wider; other text needs the width
    // of its longest line.
    const ownWidth = hasWidth ? getWidestWord(runs, w - besideWidth) : this.label.calcW;
    const width = Math.max(w - besideWidth, ownWidth * textRoom);
    const height = Math.max(h - besideHeight, this.label.calcH);
    const margin = qzUtils.getAlignmentAsPoint(align ?? null, valign ?? null);
    // Moves the anchor from the padded box to the box inside it. With 10 on the left, 4 on the
    // right and a factor of -0.5, it shifts by 10 - 7 = 3, which is the middle of what remains.
    const [anchorX, anchorY] = [x + left + margin.x * besideWidth, y + top + margin.y * besideHeight];
    this.placeText(anchorX, anchorY, width, height, align, valign, rotation ?? 0);
    // Labels that fill their cell begin at its top, wherever their anchor is.
    if (overflow === 'fill') setCells(this.shape, { VerticalAlign: vertical['top'] });
    const background = state.fontBackgroundColor && qzUtils.rgba2hex(state.fontBackgroundColor);
    if (background) setCells(this.shape, { TextBkgnd: background, TextBkgndTrans: 1 - state.alpha });
    this.shape.append(characters, paragraphs, element);
  },

  // The style that runs start from. Only the first family of a list is kept: "Arial, sans-serif"
  // gives "Arial".
  getRunStyle(align?: string | null): RunStyle {
    const { fontSize, fontFamily, fontColor, fontStyle } = this.state;
    return {
      fontSize,
      fontFamily: fontFamily.split(',')[0].trim(),
      fontColor,
      bold: (fontStyle & qzConstants.FONT_BOLD) !== 0,
      italic: (fontStyle & qzConstants.FONT_ITALIC) !== 0,
      underline: (fontStyle & qzConstants.FONT_UNDERLINE) !== 0,
      isStruck: (fontStyle & qzConstants.FONT_STRIKETHROUGH) !== 0,
      align,
    };
  },

  /** Records one run of the label that is being written. */
  createTextRow(
    styleMap: RunStyle,
    charSect: SheetElement,
    pSect: SheetElement,
    textEl: SheetElement,
    txt: string,
  ): void {
    const { label } = this;
    // Has to precede the change of `isLineStart` below, because measuring uses it to begin a line
    // at its indent.
    this.measureRun(styleMap, txt);

    const character = createElement(this.xmlDoc, 'Row', { IX: label.characterRow });
    const { fontColor, fontSize, fontFamily } = styleMap;
    const bits = Object.entries(styleBits).filter(([name]) => styleMap[name as keyof typeof styleBits]);
    const color = qzUtils.rgba2hex(fontColor);
    if (color) character.append(this.createCellElem('Color', color));
    if (fontSize) character.append(this.createCellElemScaled('Size', fontSize * textScale));
    if (fontFamily) character.append(this.createCellElem('Font', fontFamily));
    const rest = {
      Style: bits.reduce((sum, [, bit]) => sum + bit, 0),
      ...{ Case: 0, Pos: styleMap.position ?? 0, FontScale: 1, Letterspace: 0 },
      ...(styleMap.isStruck && { Strikethru: 1 }),
      ...(this.state.alpha < 1 && { ColorTrans: 1 - this.state.alpha }),
      ...(styleMap.isRightToLeft && { RTLText: 1 }),
    };
    for (const [name, value] of Object.entries(rest)) character.append(this.createCellElem(name, value));
    charSect.append(character);

    const paragraph = createElement(this.xmlDoc, 'Row', { IX: label.paragraphRow });
    const { align, indent = 0, markWidth = 0, spaceBefore = 0, isRightToLeft = false } = styleMap;
    // Zero lengths add no cell. A mark hangs to the left of its text: with an indent of 40 and a
    // mark of 15, the first line starts at 25, as `measureRun` assumes too.
    setCells(paragraph, {
      HorzAlign: horizontal[align ?? ''] ?? defaultAlign,
      ...(indent && { [isRightToLeft ? 'IndRight' : 'IndLeft']: indent / CONVERSION_FACTOR }),
      ...(markWidth && { IndFirst: -markWidth / CONVERSION_FACTOR }),
      ...(spaceBefore && { SpBefore: spaceBefore / CONVERSION_FACTOR }),
      ...(isRightToLeft && { Flags: 1 }),
    });
    pSect.append(paragraph);

    // The first row holds for the whole text unless a mark at the start of a line names another one.
    if (label.isLineStart) {
      // Two plain lines of the same format share the row in force, whereas a second list item with
      // a mark gets its own `pp` even if its format is equal. Runs within a line never switch the
      // row.
      const format = [align, indent, markWidth, spaceBefore, isRightToLeft].join();
      // Readers may take lines with the same row for one paragraph, where only the first one has a mark.
      const isNext = label.paragraph !== null && (markWidth + spaceBefore > 0 || format !== label.paragraph);
      if (isNext) {
        textEl.append(createElement(this.xmlDoc, 'pp', { IX: label.paragraphRow }));
        // Only the first row has what the style of the text says.
        paragraph.append(this.createCellElem('SpLine', usualLine));
      }
      label.paragraph = format;
    }
    label.isLineStart = !!styleMap.blockElem;
    textEl.append(createElement(this.xmlDoc, 'cp', { IX: label.characterRow++ }));
    textEl.append(`${txt}${styleMap.blockElem ? '\n' : ''}`);
  },

  measureRun(
    { fontSize, fontFamily, blockElem, indent = 0, markWidth = 0, spaceBefore = 0 }: RunStyle,
    txt: string,
  ): void {
    const { label } = this;
    label.calcH += spaceBefore;
    // The indent narrows the lines. At a width of 100 and an indent of 40, a run of 90 exceeds the
    // room of 60 and is measured again, broken at 60.
    const room = label.w - indent;
    if (label.isLineStart) label.lastW = indent - markWidth;
    const markup = qzUtils.htmlEntities(txt, false);
    let size = qzUtils.getSizeForString(markup, fontSize, fontFamily);
    if (label.wrap && size.width > room) size = qzUtils.getSizeForString(markup, fontSize, fontFamily, room);
    label.lastW += size.width;
    label.calcW = Math.min(Math.max(label.calcW, label.lastW), label.w);
    label.lastH = Math.max(label.lastH, size.height);
    if (blockElem) {
      label.lastW = 0;
      label.calcH += label.lastH + label.lineH;
      label.lineH = label.lastH;
      label.lastH = 0;
    } else label.calcH = Math.max(label.calcH, label.lastH);
  },

  getCellRotation(): number {
    return this.cellState?.shape?.getRotation() ?? 0;
  },

  /** Text inside of its shape is placed by margins, any other by a box of its own. */
  placeText(
    x: number,
    y: number,
    width: number,
    height: number,
    align: string | null | undefined,
    valign: string | null | undefined,
    rotation: number,
  ): void {
    // Works in the frame of the unturned shape. In a cell of 120 by 60 at the origin, a box of 40
    // by 20 whose top left corner is anchored at (10, 10) gets its middle at (30, 40), counted
    // from below, and so margins of 10 left, 70 right, 10 above and 30 below.
    const { geometry, state } = this;
    const angle = this.getCellRotation();
    const margin = qzUtils.getAlignmentAsPoint(align ?? null, valign ?? null);
    const centerX = geometry.x + geometry.width / 2;
    const centerY = geometry.y + geometry.height / 2;
    // The anchor turns with the cell, and the box around the anchor with the text.
    const [anchorX, anchorY] = turn(x + state.dx - centerX, y + state.dy - centerY, -angle);
    // The way from the anchor to the middle of the box: a factor of 0 leads half a width to the
    // right, -0.5 nowhere and -1 half a width to the left.
    const [boxX, boxY] = turn((margin.x + 0.5) * width, (margin.y + 0.5) * height, rotation - angle);
    const middleX = anchorX + boxX + geometry.width / 2;
    const middleY = geometry.height / 2 - anchorY - boxY;
    const box = { x: middleX - width / 2, y: middleY - height / 2, width, height };
    // Margins can't express a turn of the text against its shape, nor a box that sticks out; both
    // cases take a text box.
    const place = rotation === angle ? getMargins(box, geometry) : null;
    const cells = place ?? getTextBox(box, rotation - angle);
    setCells(this.shape, { ...cells, VerticalAlign: vertical[valign ?? 'middle'] ?? 1 });
  },
});

/** Readers break words that are wider than their label; browsers don't. 0 when all words surely have room. */
function getWidestWord(runs: Run[], room: number): number {
  // Words also end after a hyphen. Measuring is costly, so it is left out where even the widest
  // letters would fit: 5 letters of size 12 take at most 60.
  const widths = runs.flatMap(({ text: words, style: { fontSize = 0, fontFamily } }) =>
    words
      .split(/\s+|(?<=-)/)
      .filter(word => word.length * fontSize * widestLetter > room)
      .map(word => qzUtils.getSizeForString(qzUtils.htmlEntities(word, false), fontSize, fontFamily).width),
  );
  return Math.max(0, ...widths.filter(width => width > room));
}

/** Null when the box reaches out of the shape. */
function getMargins(box: Box, shape: Box): Record<string, CellValue> | null {
  const margins = {
    LeftMargin: box.x,
    RightMargin: shape.width - box.x - box.width,
    TopMargin: shape.height - box.y - box.height,
    BottomMargin: box.y,
  };
  // The tolerance lets through tiny negative margins, which rounding in `turn` can cause when a
  // box just touches the edge.
  if (Object.values(margins).some(length => length < -1e-6)) return null;
  return toInches(margins);
}

/**
 * The pin lies in the middle of the box on both sides, so the angle turns the text around its own
 * middle. Margins are set to 0 because the box already has the exact size of the text.
 */
const getTextBox = ({ x, y, width, height }: Box, rotation: number): Record<string, CellValue> => ({
  ...toInches({
    TxtPinX: x + width / 2,
    TxtPinY: y + height / 2,
    TxtWidth: width,
    TxtHeight: height,
    TxtLocPinX: width / 2,
    TxtLocPinY: height / 2,
  }),
  TxtAngle: (-rotation * Math.PI) / 180,
  ...{ LeftMargin: 0, RightMargin: 0, TopMargin: 0, BottomMargin: 0 },
});

const toInches = (lengths: Record<string, number>): Record<string, number> =>
  Object.fromEntries(Object.entries(lengths).map(([name, length]) => [name, length / CONVERSION_FACTOR]));

type TextOperations = typeof text;
/**
 * `label` is only declared here and gets its value in `text`, so `createTextRow` and `measureRun`
 * can't be called before that.
 */
declare module './qzVsdxCanvas2D' {
  interface qzVsdxCanvas2D extends TextOperations {
    label: LabelProgress;
    text: TextOperations['text'];
  }
}
extend(qzVsdxCanvas2D, text);
