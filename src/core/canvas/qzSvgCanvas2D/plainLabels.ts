/*
 * Writes labels as SVG text, for labels that are not HTML. plainText builds a group that carries
 * the font, alignment, clip and transform, fills it with one text element for each line that is
 * not blank, and adds it to the root. addTextBackground then puts a rectangle in front of the
 * first text, measuring the lines on a 2D canvas that is kept between calls. Positions are worked
 * out without the scale, which is multiplied in when attributes are written.
 */
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import type { Flag } from '../qzAbstractCanvas2D';
import { isVertical } from './labelCss';
import { qzSvgCanvas2D } from './qzSvgCanvas2D';

/** Measures texts without a layout of the page; null where there is no such surface. */
let measuring: CanvasRenderingContext2D | null | undefined;

/**
 * The width of the longest line in unscaled pixels, or 0 without a 2D context. The font has to be
 * set before measuring, as the context is shared between calls.
 */
const getTextWidth = (lines: string[], font: string): number => {
  measuring ??= document.createElement('canvas').getContext('2d');
  if (!measuring) return 0;
  measuring.font = font;
  return Math.max(...lines.map(line => measuring!.measureText(line).width));
};

/** Labels as SVG texts. */
const plainLabels = feature<qzSvgCanvas2D>()({
  /** Writes a label as SVG text, one element a line. x and y include the translation. */
  plainText(
    x: number,
    y: number,
    w: number,
    h: number,
    str: string,
    align?: string | null,
    valign?: string | null,
    _wrap?: Flag,
    overflow?: string | number | null,
    clip?: Flag,
    rotation: number | null = 0,
    dir?: string | null,
  ): void {
    const { state } = this;
    const { scale, fontSize: size } = state;
    const group = this.addTitle(this.createElement('g'));
    this.updateFont(group);
    if (!this.pointerEvents && !this.originalRoot) group.setAttribute('pointer-events', 'none');

    let transform = state.transform ?? '';
    // Added behind the transform of the state, so the text is first turned about its anchor and
    // then transformed with the rest.
    if (rotation) transform += `rotate(${rotation},${this.format(x * scale)},${this.format(y * scale)})`;
    if (dir && !isVertical(dir)) group.setAttribute('direction', dir);

    if (clip && w > 0 && h > 0) {
      const anchor = qzUtils.getAlignmentAsPoint(align, valign);
      const cx = x + anchor.x * w;
      const cy = overflow === 'fill' ? y : y + anchor.y * h;
      // Leaves 2 pixels of room on each side. A centred label at x = 100 with w = 80 and scale 1
      // gets a clip from 58 that is 84 wide.
      this.setClip(group, this.createClip(cx * scale - 2, cy * scale - 2, w * scale + 4, h * scale + 4));
    }

    // The start of right-to-left text is its right end
    const rightToLeft = dir === qzConstants.TEXT_DIRECTION_RTL;
    if (align === qzConstants.ALIGN_CENTER) group.setAttribute('text-anchor', 'middle');
    else if ((align === qzConstants.ALIGN_RIGHT) !== rightToLeft) group.setAttribute('text-anchor', 'end');

    if (!this.styleEnabled || size !== qzConstants.DEFAULT_FONTSIZE) {
      group.setAttribute('font-size', size * scale + 'px');
    }
    if (transform) group.setAttribute('transform', transform);
    if (state.alpha < 1) group.setAttribute('opacity', String(state.alpha));

    const lines = str.split('\n');
    const lineHeight = Math.round(size * qzConstants.LINE_HEIGHT);
    // The last line counts with its font size alone: three lines at size 10 with steps of 12 are
    // 10 + 2 * 12 = 34 high.
    const textHeight = size + (lines.length - 1) * lineHeight;
    const fill = overflow === 'fill';
    const limited = this.matchHtmlAlignment && clip && h > 0 ? Math.min(textHeight, h) : textHeight;
    // SVG places text by its baseline, so the first line starts a font size below the top. For one
    // line of size 10 at y = 50 the baseline is 59 at the top, 54 in the middle and 48 at the
    // bottom.
    let baseline = y + size - 1;
    if (valign === qzConstants.ALIGN_MIDDLE) baseline -= (fill ? h : limited) / 2;
    else if (valign === qzConstants.ALIGN_BOTTOM) baseline -= fill ? h : limited + 1;

    for (const line of lines) {
      // A blank line gets no element, but the baseline still moves on below.
      if (line.trim()) {
        const text = this.createElement('text');
        text.setAttribute('x', String(this.format(x * scale) + this.textOffset));
        text.setAttribute('y', String(this.format(baseline * scale) + this.textOffset));
        text.textContent = line;
        group.appendChild(text);
      }
      baseline += lineHeight;
    }
    this.root.appendChild(group);
    this.addTextBackground(group, str, x, y, w, fill ? h : textHeight, align, valign, overflow);
  },

  /** Writes the font of the state on a group of texts. */
  updateFont(element: Element): void {
    const { state } = this;
    element.setAttribute('fill', state.fontColor ?? 'black');
    // The default family is left out where styles are enabled; fontSize is treated alike in
    // plainText.
    if (!this.styleEnabled || state.fontFamily !== qzConstants.DEFAULT_FONTFAMILY) {
      element.setAttribute('font-family', qzUtils.parseCssFontFamily(state.fontFamily));
    }
    this.updateFontStyle(element);
  },

  // The styles are bits of one number and are tested one by one, so they combine freely.
  updateFontStyle(element: Element): void {
    if (this.state.fontStyle & qzConstants.FONT_BOLD) element.setAttribute('font-weight', 'bold');
    if (this.state.fontStyle & qzConstants.FONT_ITALIC) element.setAttribute('font-style', 'italic');
    const decoration = this.getTextDecoration();
    if (decoration) element.setAttribute('text-decoration', decoration);
  },

  getTextDecoration(): string {
    const { fontStyle } = this.state;
    const lines: string[] = [];
    if (fontStyle & qzConstants.FONT_UNDERLINE) lines.push('underline');
    if (fontStyle & qzConstants.FONT_STRIKETHROUGH) lines.push('line-through');
    // Both decorations share one attribute, as in "underline line-through"; with neither, the
    // empty text keeps updateFontStyle from writing it.
    return lines.join(' ');
  },

  /** Puts the background and border of the label behind its texts, within their group. */
  addTextBackground(
    group: Element,
    str: string,
    x: number,
    y: number,
    w: number,
    h: number,
    align?: string | null,
    valign?: string | null,
    overflow?: string | number | null,
  ): void {
    const { state } = this;
    if (!state.fontBackgroundColor && !state.fontBorderColor) return;
    const { scale, fontSize, fontStyle } = state;

    let width = w;
    // The width of the box counts for a label that takes it up. Otherwise the background fits the
    // text, also when w is 0.
    if (!(w > 0) || (overflow !== 'fill' && overflow !== 'width')) {
      const italic = fontStyle & qzConstants.FONT_ITALIC ? 'italic ' : '';
      const bold = fontStyle & qzConstants.FONT_BOLD ? 'bold ' : '';
      const family = qzUtils.parseCssFontFamily(state.fontFamily);
      // The CSS font shorthand needs style and weight before the size and the family last.
      width = getTextWidth(str.split('\n'), `${italic}${bold}${fontSize}px ${family}`);
    }
    const anchor = qzUtils.getAlignmentAsPoint(align, valign ?? qzConstants.ALIGN_TOP);
    const rect = this.createElement('rect');
    const padding = 1;
    // The anchor shifts the rectangle by its alignment. Centred at x = 50 with a width of 40 it
    // starts at 50 - 20 - 1 = 29 and is 42 wide.
    rect.setAttribute('x', String(this.format((x + anchor.x * width - padding) * scale)));
    rect.setAttribute('y', String(this.format((y + anchor.y * h - padding) * scale)));
    rect.setAttribute('width', String(this.format((width + 2 * padding) * scale)));
    rect.setAttribute('height', String(this.format((h + 2 * padding) * scale)));
    rect.setAttribute('fill', state.fontBackgroundColor ?? 'none');
    rect.setAttribute('stroke', state.fontBorderColor ?? 'none');
    // SVG paints in document order, so the rectangle has to precede the texts. If each line is
    // blank there is no text, and it goes to the end of the group.
    group.insertBefore(rect, group.querySelector('text'));
  },
});

type PlainLabels = typeof plainLabels;
declare module './qzSvgCanvas2D' {
  interface qzSvgCanvas2D extends PlainLabels {}
}
extend(qzSvgCanvas2D, plainLabels);
