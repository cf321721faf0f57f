import { getTextWidth, type Pen } from '../../editor/shapes/drawing';

/** Lists of texts that the styles of widgets hold, and their places in bars. */

/** The items of a plain list. */
export const split = (list: string): string[] => list.split(',');

/** Some lists are written as in addresses, where signs may stand for others. */
export const decode = (text: string): string => {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
};

/** An item of a list that users write as "First,+Second,Third": the sign marks it. */
export interface Item {
  text: string;
  isMarked: boolean;
  /** Only the last marked item is selected. */
  isSelected: boolean;
}

const MARK = '+';

export const readItems = (list: string): Item[] => {
  const texts = split(list);
  const selected = texts.findLastIndex(text => text.startsWith(MARK));
  return texts.map((text, i) => {
    const isMarked = text.startsWith(MARK);
    return { text: isMarked ? text.slice(MARK.length) : text, isMarked, isSelected: i === selected };
  });
};

/** The width of the longest text. */
export const getWidest = (items: readonly { text: string }[], fontSize: number): number =>
  Math.max(...items.map(({ text }) => getTextWidth(text, fontSize)));

/** The place of an item in a bar, as lengths for outlines. */
export interface Segment extends Item {
  left: number;
  top: number;
  right: number;
  bottom: number;
  /** The middle, where the text stands. */
  x: number;
  y: number;
  /** The width of the text. */
  length: number;
  isFirst: boolean;
  isLast: boolean;
  /** Whether a line parts it from the item before it; there is none beside the selected item. */
  isDivided: boolean;
}

export interface BarSpacing {
  /** Between the text of an item and both ends of the item. */
  margin?: number;
  /** The width of an item without a text. */
  empty?: number;
}

const place = (
  items: readonly Item[],
  getPlace: (item: Item, i: number) => Omit<Segment, keyof Item | 'isFirst' | 'isLast' | 'isDivided'>,
): Segment[] =>
  items.map((item, i) => ({
    ...item,
    ...getPlace(item, i),
    isFirst: i === 0,
    isLast: i === items.length - 1,
    isDivided: i > 0 && !item.isSelected && !items[i - 1].isSelected,
  }));

const getLength = (text: string, fontSize: number, empty = 0): number => getTextWidth(text, fontSize) || empty;

/** The least width of a bar that has room for all its texts. */
export const getBarWidth = (items: readonly Item[], fontSize: number, { margin = 5, empty }: BarSpacing = {}): number =>
  items.reduce((sum, { text }) => sum + getLength(text, fontSize, empty) + 2 * margin, 0);

/** Shares the width of a bar out by the lengths of its texts. */
export const shareWidth = (
  items: readonly Item[],
  fontSize: number,
  { w, h }: Pen['lengths'],
  spacing: BarSpacing = {},
): Segment[] => {
  const { margin = 5, empty } = spacing;
  const stretch = w / getBarWidth(items, fontSize, spacing);
  let right = 0;
  return place(items, ({ text }) => {
    const left = right;
    const length = getLength(text, fontSize, empty);
    right += (length + 2 * margin) * stretch;
    return { left, top: 0, right, bottom: h, x: (left + right) / 2, y: h / 2, length };
  });
};

/** Gives all items of an upright bar the same height. */
export const shareHeight = (items: readonly Item[], { w, h }: Pen['lengths']): Segment[] => {
  const row = h / items.length;
  return place(items, (_, i) => ({
    left: 0,
    top: i * row,
    right: w,
    bottom: (i + 1) * row,
    x: w / 2,
    y: (i + 0.5) * row,
    length: 0,
  }));
};
