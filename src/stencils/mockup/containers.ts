/*
 * Draws mockup widgets that frame other content, such as a video player, an accordion and a titled
 * group, and registers them in one family with windows, tab bars and plain boxes from neighbouring
 * modules. The `lengths` functions first enlarge the size until the parts fit, then derive named
 * measures that the path strings refer to. The accordion turns its items into segments and leaves
 * lines, selection and texts to the helpers for bars.
 */
import {
  apart,
  BOX,
  clamp,
  drawnShape,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  getTextWidth,
  registerFamily,
  setFill,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  write,
} from '../../editor/shapes/drawing';
import { anchor, leftButton, marginBox, roundedBox, topButton } from '../parts/blocks';
import { getWidest, readItems } from '../parts/lists';
import { barStyle, barTexts, type Segments, selection, separators } from './bars';
import { qzShapeMockupHorTabBar, qzShapeMockupVerTabBar } from './tabs';
import { widget } from './widget';
import { qzShapeMockupAlertBox, qzShapeMockupBrowserWindow, qzShapeMockupWindow } from './windows';

const frame = fillAndStroke(BOX);

/**
 * Keeps values set by dragging a handle short in the style: 12.34567 becomes 12.346.
 */
const toThousandths = (value: number): number => Math.round(value * 1000) / 1000;

/**
 * The full track is stroked first and the progress over it, then the knob. All signs are measured
 * in `b` from the bottom edge, so they grow with the bar. The first handle inverts the formula for
 * `p` in `lengths`: at a width of 216, x = 48 gives (48 − 8) · 100 / 200 = 20. A change to one of
 * the two formulas needs the same change in the other.
 */
export class qzShapeMockupVideoPlayer extends widget({
  defaults: {
    fillColor2: '#c4c4c4',
    strokeColor2: '#008cff',
    strokeColor3: '#c4c4c4',
    barHeight: 30,
    barPos: 20,
  },
  // A negative bar height counts as 0. The width of at least 5b keeps the signs on the left, which
  // end before 3b, apart from the full screen sign, which starts at w − 0.9b. The track leaves 8
  // free at both ends, so a width of 216 and a position of 20 put `p` at 8 + 200 · 20 / 100 = 48.
  lengths: ({ barHeight, barPos }, w, h) => {
    const b = Math.max(0, barHeight);
    const width = Math.max(w, 5 * b);
    return {
      w: width,
      h: Math.max(h, b + 10),
      b,
      // The progress and where it stands; the handles need the true height of the cell
      p: 8 + ((width - 16) * clamp(barPos, 0, 100)) / 100,
      cellHeight: h,
    };
  },
  paint: [
    frame,
    shadowOff,
    stroke('M(0, h − b) L(w, h − b)'),
    setLineWidth(2),
    setStroke('strokeColor3'),
    stroke('M(8, h − b − 20) L(w − 8, h − b − 20)'),
    setStroke('strokeColor2'),
    setFill('strokeColor2'),
    stroke('M(8, h − b − 20) L(p, h − b − 20)'),
    fill('ellipse(p − 5, h − b − 25, 10, 10)'),
    setFill('fillColor2'),
    fill(
      // Play, the next one, the volume and the full screen
      '(0.4b, h − 0.8b) (0.9b, h − 0.5b) (0.4b, h − 0.2b) Z',
      '(1.3b, h − 0.75b) (1.65b, h − 0.5b) (1.3b, h − 0.25b) Z',
      '(1.65b, h − 0.75b) (1.75b, h − 0.75b) (1.75b, h − 0.25b) (1.65b, h − 0.25b) Z',
      '(2.2b, h − 0.6b) (2.35b, h − 0.6b) (2.6b, h − 0.8b) (2.6b, h − 0.2b) (2.35b, h − 0.4b) (2.2b, h − 0.4b) Z',
    ),
    setStroke('fillColor2'),
    stroke(
      'M(2.7b, h − 0.65b) A(0.2b, 0.2b, 0, 0, 1 → 2.7b, h − 0.35b)',
      'M(w − 0.9b, h − 0.55b) L(w − 0.9b, h − 0.75b) L(w − 0.7b, h − 0.75b)',
      'M(w − 0.5b, h − 0.75b) L(w − 0.3b, h − 0.75b) L(w − 0.3b, h − 0.55b)',
      'M(w − 0.3b, h − 0.45b) L(w − 0.3b, h − 0.25b) L(w − 0.5b, h − 0.25b)',
      'M(w − 0.7b, h − 0.25b) L(w − 0.9b, h − 0.25b) L(w − 0.9b, h − 0.45b)',
    ),
  ],
  handles: [
    {
      at: '(p, cellHeight − b − 20)',
      set: { barPos: ({ x, w }) => toThousandths(clamp(((x - 8) * 100) / (w - 16), 0, 100)) },
      isExact: true,
    },
    {
      at: '(w − 20, cellHeight − b)',
      set: { barHeight: ({ y, cellHeight }) => toThousandths(clamp(cellHeight - y, 0, cellHeight)) },
      isExact: true,
    },
  ],
  properties: { barHeight: { dispName: 'Bar Height', min: 0 } },
}) {}

/** The headers up to the selected one stand at the top and the others at the bottom: between them is its page. */
const headers: Segments = ({ values, lengths: { w, h } }) => {
  const items = readItems(values.mainText);
  const height = 1.5 * values.textSize;
  // Without a selected item this is −1, and all headers stack at the top. If several are selected,
  // the first one decides where the page opens.
  const selected = items.findIndex(({ isSelected }) => isSelected);
  return items.map((item, i) => {
    // With three headers of height 30 in a cell 300 high and the second selected, the tops are 0,
    // 30 and 300 − 30 = 270, which leaves the page from 60 to 270.
    const top = selected < 0 || i <= selected ? i * height : h - (items.length - i) * height;
    // The first header needs no line above it because the frame is there, and the selected one is
    // set off by its fill. `length` is 0, as no step of the accordion refers to it.
    return {
      ...item,
      left: 0,
      top,
      right: w,
      bottom: top + height,
      x: w / 2,
      y: top + height / 2,
      length: 0,
      isFirst: i === 0,
      isLast: i === items.length - 1,
      isDivided: i > 0 && i !== selected,
    };
  });
};

/**
 * The selected header is filled right up to the sides and covers the inner half of the outline
 * there, so the outline is stroked again afterwards. The texts come last, on top of the fill.
 */
export class qzShapeMockupAccordion extends widget({
  defaults: { ...barStyle, mainText: '+Group 1, Group 2, Group 3' },
  // At the smallest height, 76.5 for three items of size 17, the upper and lower headers meet and
  // the page between them has no height.
  lengths: ({ mainText, textSize }, w, h) => {
    const items = readItems(mainText);
    return { w: Math.max(w, getWidest(items, textSize) + 10), h: Math.max(h, 1.5 * textSize * items.length) };
  },
  paint: [
    frame,
    apart(separators(headers, 'M(0, top) L(w, top)'), selection(headers, fill('rect(0, top, w, bottom − top)'))),
    stroke(BOX),
    shadowOff,
    barTexts(headers),
  ],
}) {}

/**
 * Two halves mirrored at 0.5w. They stay apart between 0.4w and 0.6w, where the neck runs up to
 * the face.
 */
const SHOULDERS =
  'M(0.1w, h) C(0.1w, 0.8h, 0.2w, 0.74h, 0.4w, 0.68h) L(0.4w, 0.6h) M(0.6w, 0.6h) L(0.6w, 0.68h) C(0.8w, 0.74h, 0.9w, 0.8h, 0.9w, h)';

/** The picture of a user: the head and shoulders in a frame. */
const user = (...lines: readonly string[]) =>
  widget({
    defaults: { strokeColor2: '#008cff' },
    paint: [frame, shadowOff, apart(setStroke('strokeColor2'), stroke(SHOULDERS, ...lines)), stroke(BOX)],
  });

export class qzShapeMockupUserMale extends user(
  'M(0.5w, 0.14h) C(0.66w, 0.14h, 0.7w, 0.26h, 0.68w, 0.4h) C(0.66w, 0.54h, 0.58w, 0.63h, 0.5w, 0.63h) C(0.42w, 0.63h, 0.34w, 0.54h, 0.32w, 0.4h) C(0.3w, 0.26h, 0.34w, 0.14h, 0.5w, 0.14h) Z',
  'M(0.32w, 0.36h) C(0.4w, 0.34h, 0.42w, 0.3h, 0.44w, 0.25h) C(0.52w, 0.32h, 0.62w, 0.32h, 0.68w, 0.36h)',
) {}

/**
 * The hair starts and ends at 0.68h on the two lines of the neck, so moving these in `SHOULDERS`
 * means moving the ends here as well.
 */
export class qzShapeMockupUserFemale extends user(
  'M(0.36w, 0.36h) C(0.36w, 0.54h, 0.42w, 0.63h, 0.5w, 0.63h) C(0.58w, 0.63h, 0.64w, 0.54h, 0.64w, 0.36h) C(0.56w, 0.34h, 0.5w, 0.3h, 0.48w, 0.24h) C(0.46w, 0.3h, 0.42w, 0.34h, 0.36w, 0.36h) Z',
  'M(0.4w, 0.68h) C(0.3w, 0.7h, 0.24w, 0.66h, 0.24w, 0.62h) C(0.3w, 0.5h, 0.24w, 0.4h, 0.28w, 0.28h) C(0.32w, 0.08h, 0.68w, 0.08h, 0.72w, 0.28h) C(0.76w, 0.4h, 0.7w, 0.5h, 0.76w, 0.62h) C(0.76w, 0.66h, 0.7w, 0.7h, 0.6w, 0.68h)',
) {}

/** A frame with a title on its upper edge. */
export class qzShapeMockupGroup extends widget({
  defaults: { mainText: 'Group', textSize: 17, textColor: '#666666' },
  // A text measured as 0 wide gets a length of 80, so the title box doesn't collapse. The box
  // starts at 5 and is length + 10 wide, hence the least width of length + 15: a length of 50
  // gives a box from 5 to 65 with its text centred at 35. The frame begins at t/2, so its upper
  // edge runs behind the middle of the title.
  lengths: ({ mainText, textSize }, w, h) => {
    const length = getTextWidth(mainText, textSize) || 80;
    return { length, t: textSize + 10, w: Math.max(w, length + 15), h: Math.max(h, textSize + 10) };
  },
  paint: [
    fillAndStroke('rect(0, t/2, w, h − t/2)'),
    shadowOff,
    fillAndStroke('rect(5, 0, length + 10, t)'),
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(10 + length/2, t/2)'),
  ],
}) {}

export class qzShapeMockupContrainersTopButton extends topButton() {}
export class qzShapeMockupContainersLeftButton extends leftButton() {}
export class qzShapeMockupContainersMarginRect extends marginBox(fillAndStrokeRound(10)) {}
export class qzShapeMockupContainersMarginRect2 extends marginBox(fillAndStroke(BOX)) {}
export class qzShapeMockupContainersRRect extends roundedBox() {}
export class qzShapeMockupContainersAnchor extends drawnShape({ paint: anchor }) {}

registerFamily('qzgraph.mockup.containers', {
  videoPlayer: qzShapeMockupVideoPlayer,
  accordion: qzShapeMockupAccordion,
  browserWindow: qzShapeMockupBrowserWindow,
  userMale: qzShapeMockupUserMale,
  userFemale: qzShapeMockupUserFemale,
  group: qzShapeMockupGroup,
  window: qzShapeMockupWindow,
  horTabBar: qzShapeMockupHorTabBar,
  verTabBar: qzShapeMockupVerTabBar,
  alertBox: qzShapeMockupAlertBox,
  topButton: qzShapeMockupContrainersTopButton,
  leftButton: qzShapeMockupContainersLeftButton,
  marginRect: qzShapeMockupContainersMarginRect,
  marginRect2: qzShapeMockupContainersMarginRect2,
  rrect: qzShapeMockupContainersRRect,
  anchor: qzShapeMockupContainersAnchor,
});
