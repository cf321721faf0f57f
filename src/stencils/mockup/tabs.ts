import {
  choices,
  each,
  fillAndStroke,
  font,
  getTextWidth,
  type Pen,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  textOf,
  when,
  write,
} from '../../editor/shapes/drawing';
import { cornerBox } from '../parts/blocks';
import { type Item, readItems } from '../parts/lists';
import { widget } from './widget';

/** Tabs stand 10 from the start of their row and 5 apart, with 10 on both sides of their texts. */
const START = 10;
const GAP = 5;
const INSET = 10;

const tabStyle = {
  textSize: 17,
  tabNames: 'Tab 1,+Tab 2,Tab 3',
  tabStyle: 'block',
  fillColor2: '#008cff',
  textColor: '#666666',
  selTextColor: '#ffffff',
};

const properties = (styles: Record<string, string> = {}) => ({
  tabNames: 'Text',
  tabStyle: choices('Style', { block: 'Square', round: 'Round', ...styles }),
  selTextColor: { dispName: 'Selected Text Color', type: 'color' },
});

const getWidths = (items: readonly Item[], fontSize: number, empty: number): number[] =>
  items.map(({ text }) => (getTextWidth(text, fontSize) || empty) + 2 * INSET);

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

/** The edges of the tabs of a row as lengths for their outlines. */
const across =
  (empty: number) =>
  ({ values }: Pen) => {
    const items = readItems(values.tabNames);
    let next = START;
    return getWidths(items, values.textSize, empty).map((width, i) => {
      const left = next;
      next += width + GAP;
      return { ...items[i], left, right: left + width, x: left + INSET };
    });
  };

const rowSize =
  (empty: number) =>
  ({ tabNames, textSize }: { tabNames: string; textSize: number }, w: number, h: number) => {
    const widths = getWidths(readItems(tabNames), textSize, empty);
    const t = 1.5 * textSize;
    return { t, w: Math.max(w, 2 * START + GAP * (widths.length - 1) + sum(widths)), h: Math.max(h, t + 5) };
  };

/** The outlines of tabs that stand on the line y = t, from their lower left to their lower right end. */
const standing: Readonly<Record<string, string>> = {
  block: 'L(left, t) L(left, 0) L(right, 0) L(right, t)',
  cone: 'L(left, t) L(left + 5, 0) L(right − 5, 0) L(right, t)',
  halfCone: 'L(left, t) L(left + 5, 0) L(right, 0) L(right, t)',
  round: `L(left − 5, t) A(5, 5, 0, 0, 0 → left, t − 5) L(left, 5) A(5, 5, 0, 0, 1 → left + 5, 0) L(right − 5, 0)
    A(5, 5, 0, 0, 1 → right, 5) L(right, t − 5) A(5, 5, 0, 0, 0 → right + 5, t)`,
};
/** The outlines of tabs beside the line x = t, from their lower to their upper end. */
const lying: Readonly<Record<string, string>> = {
  block: 'L(t, bottom) L(0, bottom) L(0, top) L(t, top)',
  round: `L(t, bottom + 5) A(5, 5, 0, 0, 0 → t − 5, bottom) L(5, bottom) A(5, 5, 0, 0, 1 → 0, bottom − 5)
    L(0, top + 5) A(5, 5, 0, 0, 1 → 5, top) L(t − 5, top) A(5, 5, 0, 0, 0 → t, top − 5)`,
};

type Tabs = (pen: Pen) => readonly (Item & Record<string, unknown>)[];

/** The selected tab lies in front of the others. `frame` turns its line into an outline. */
const paintTabs = (
  tabs: Tabs,
  outlines: Readonly<Record<string, string>>,
  frame: (line: string) => string,
  text: Step,
): readonly Step[] => {
  const outline = ({ values }: Pen): string =>
    Object.hasOwn(outlines, values.tabStyle) ? outlines[values.tabStyle] : '';
  // The line of a tab begins where the one before it ended.
  const alone = (pen: Pen): string => outline(pen).replace('L', 'M');
  const selected = (pen: Pen): string => (outline(pen) ? frame(outline(pen)) : '');
  return [
    each(
      tabs,
      when(({ values }) => !values.isSelected, fillAndStroke(alone)),
    ),
    each(
      tabs,
      when(({ values }) => values.isSelected, setFill('fillColor2'), setStroke('fillColor2'), fillAndStroke(selected)),
    ),
    each(
      pen => tabs(pen).map(tab => ({ ...tab, color: tab.isSelected ? pen.values.selTextColor : pen.values.textColor })),
      font('textSize', 'color'),
      text,
    ),
  ];
};

const textInRow = write(textOf('text'), '(x, t/2)', 'left');

/** A page below its tabs; a band in the colour of the selected tab joins the two. */
export class qzShapeMockupHorTabBar extends widget({
  defaults: tabStyle,
  lengths: rowSize(40),
  paint: [
    each(
      ({ lengths: { h, t } }) => [{ a: 5, b: 5, c: Math.min(5, h - t - 5), d: Math.min(5, h - t - 5) }],
      fillAndStroke(cornerBox('0', 't')),
    ),
    shadowOff,
    ...paintTabs(
      across(40),
      standing,
      line => `M(0, t + 5) A(5, 5, 0, 0, 1 → 5, t) ${line} L(w − 5, t) A(5, 5, 0, 0, 1 → w, t + 5) Z`,
      textInRow,
    ),
  ],
  properties: properties({ cone: 'Cone', halfCone: 'Half Cone' }),
}) {}

/** Tabs without a page. */
export class qzShapeMockupWedgeBar extends widget({
  defaults: tabStyle,
  lengths: rowSize(42),
  paint: [shadowOff, ...paintTabs(across(42), standing, line => line.replace('L', 'M'), textInRow)],
  properties: properties({ cone: 'Cone', halfCone: 'Half Cone' }),
}) {}

const down: Tabs = ({ values }) => {
  const height = 1.5 * values.textSize;
  return readItems(values.tabNames).map((item, i) => {
    const top = START + i * (height + GAP);
    return { ...item, top, bottom: top + height };
  });
};

/** A page beside its tabs. */
export class qzShapeMockupVerTabBar extends widget({
  defaults: tabStyle,
  lengths: ({ tabNames, textSize }, w, h) => {
    const items = readItems(tabNames);
    const t = Math.max(...getWidths(items, textSize, 42));
    return {
      t,
      w: Math.max(w, t + 5),
      h: Math.max(h, 2 * START + items.length * 1.5 * textSize + GAP * (items.length - 1)),
    };
  },
  paint: [
    each(
      ({ lengths: { w, t } }) => [{ a: 5, b: Math.min(5, w - t - 5), c: Math.min(5, w - t - 5), d: 5 }],
      fillAndStroke(cornerBox('t')),
    ),
    shadowOff,
    ...paintTabs(
      down,
      lying,
      line => `M(t + 5, h) A(5, 5, 0, 0, 1 → t, h − 5) ${line} L(t, 5) A(5, 5, 0, 0, 1 → t + 5, 0) Z`,
      write(textOf('text'), '(t/2, top/2 + bottom/2)'),
    ),
  ],
  properties: properties(),
}) {}
