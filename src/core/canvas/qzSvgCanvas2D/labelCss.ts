import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import type { Flag } from '../qzAbstractCanvas2D';

/** Gets the offset of the label from its anchor and the CSS of its three elements, from the outside in. */
type LabelCssCallback = (dx: number, dy: number, flex: string, item: string, block: string, overflow: string) => void;

export const isVertical = (dir?: string | null): boolean => !!dir?.startsWith('vertical-');

/** Whether a label is wrapped. One without a length, such as that of most edges, has nothing to wrap at. */
export const isWrapped = (w: number, h: number, wrap: Flag, dir?: string | null): boolean =>
  !!wrap && (isVertical(dir) ? h : w) > 0;

const px = (value: number): string => Math.round(value) + 'px; ';

/**
 * The size of the outermost element of a label. A side of 1 stands for a label that is as long there as its
 * text: it grows from that pixel by its alignment.
 */
export const getLabelBox = (
  w: number,
  h: number,
  wrap: Flag,
  overflow: string | number | null | undefined,
  clip: Flag,
  dir?: string | null,
): { width: number; height: number } => {
  const box = { width: 1, height: 1 };
  if (clip) box.width = w;
  else if (overflow === 'fill') Object.assign(box, { width: w, height: h });
  else if (overflow === 'width' || overflow === 'block') box.width = w - 2;
  if (isWrapped(w, h, wrap, dir)) Object.assign(box, isVertical(dir) ? { height: h } : { width: w });
  return { width: Math.round(box.width), height: Math.round(box.height) };
};

/** Lays an HTML label out. `flex` and `block` are the CSS that the outermost and the innermost element start with. */
export function createCss(
  w: number,
  h: number,
  align: string | null | undefined,
  valign: string | null | undefined,
  wrap: Flag,
  overflow: string | number | null | undefined,
  clip: Flag,
  dir: string | null | undefined,
  background: string | null | undefined,
  border: string | null | undefined,
  flex: string,
  block: string,
  _scale: number,
  callback: LabelCssCallback,
): void {
  const { ALIGN_LEFT, ALIGN_RIGHT, ALIGN_TOP, ALIGN_MIDDLE, ALIGN_BOTTOM, WORD_WRAP } = qzConstants;
  const vertical = isVertical(dir);
  const [start, end, value] = vertical ? [ALIGN_TOP, ALIGN_BOTTOM, valign] : [ALIGN_LEFT, ALIGN_RIGHT, align];
  const textAlign = value === start ? 'left' : value === end ? 'right' : 'center';
  let item = `box-sizing: border-box; font-size: 0; text-align: ${textAlign}; `;

  const anchor = qzUtils.getAlignmentAsPoint(align, valign);
  let dx = anchor.x * w;
  let dy = anchor.y * h;
  let hidden = 'overflow: hidden; ';

  if (clip) {
    item += 'max-height: ' + px(h);
    dy = 0;
  } else if (overflow === 'fill') {
    block += 'width: 100%; height: 100%; ';
    item += 'width: ' + px(w - 2) + 'height: ' + px(h);
  } else if (overflow === 'width') {
    block += 'width: 100%; ';
    item += 'width: ' + px(w - 2);
    if (h > 0) item += 'max-height: ' + px(h);
    dy = 0;
  } else if (overflow === 'block') {
    block += 'width: 100%; ';
    item += 'width: ' + px(w - 2);
    if (valign === ALIGN_MIDDLE) item += 'max-height: ' + px(h);
    hidden = '';
    dy = 0;
  } else {
    hidden = '';
    if (vertical) dx = 0;
    else dy = 0;
  }

  let colors = '';
  if (background) colors += `background-color: ${background}; `;
  if (border) colors += `border: 1px solid ${border}; `;
  if (!hidden || clip) block += colors;
  else item += colors;

  if (isWrapped(w, h, wrap, dir)) {
    block += `white-space: normal; word-wrap: ${WORD_WRAP}; `;
    if (hidden && overflow !== 'fill') {
      if (vertical) dx = 0;
      else dy = 0;
    }
  } else {
    block += 'white-space: nowrap; ';
    if (!hidden && overflow !== 'block') dx = 0;
  }

  const box = getLabelBox(w, h, wrap, overflow, clip, dir);
  callback(dx, dy, `${flex}width: ${px(box.width)}height: ${px(box.height)}`, item + hidden, block, hidden);
}
