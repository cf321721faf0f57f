/*
 * Paints a rectangle whose corners can be shaped differently and whose sides can be left out. The
 * sides that are on are gathered into runs of neighbours; the outer outline follows a run
 * clockwise and the inner one comes back the other way. A frame fills the band between the two in
 * one go, whereas the other outlines fill the whole figure first, then its inside, and stroke the
 * lines last. The single strokes come from outlineSteps, which is mixed into the class at the end,
 * and are called by names put together from sides and corners.
 */
import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { defaults } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { drawnShape, registerShapes } from '../drawing/drawnShape';
import { clamp } from '../drawing/numbers';
import { type Corner, place } from './corners';
import { outlineSteps } from './outlineSteps';

type OutlineSteps = typeof outlineSteps;

const choice = (...labels: [val: string, dispName: string][]) => ({
  type: 'enum',
  enumList: labels.map(([val, dispName]) => ({ val, dispName })),
});
const kinds: [string, string][] = [
  ['square', 'Square'],
  ['rounded', 'Round'],
  ['snip', 'Snip'],
  ['invRound', 'Inv. Round'],
  ['fold', 'Fold'],
];
/**
 * A corner's own kind wins over the common style; 'default' falls back to it.
 */
const cornerKind = choice(['default', 'Default'], ...kinds);

/** The sides in clockwise order, with the corners where they start and end. */
const SIDES = [
  { side: 'top', name: 'Top', start: 'NW', end: 'NE' },
  { side: 'right', name: 'Right', start: 'NE', end: 'SE' },
  { side: 'bottom', name: 'Bottom', start: 'SE', end: 'SW' },
  { side: 'left', name: 'Left', start: 'SW', end: 'NW' },
] as const;
type Side = (typeof SIDES)[number];

/**
 * Adding 3 instead of taking away 1 keeps the index from going below zero: the side before top, 0,
 * is 3, left.
 */
const previous = (side: Side): Side => SIDES[(SIDES.indexOf(side) + 3) % 4];

type SidesOn = Readonly<Record<Side['side'], boolean>>;

/** The sides that are on, in runs of neighbours. */
const getRuns = (on: SidesOn): (readonly Side[])[] => {
  // A full ring has no side with a gap before it, so the search below would find no start. The run
  // of four also tells the tracing methods to close the outline.
  if (SIDES.every(({ side }) => on[side])) return [SIDES];
  // A run starts where the side before it is off and may pass the end of the list: with just the
  // bottom off it starts at left, index 3, and goes on with top and right. The loop ends because
  // at least one side is off here. With no side on, the result is empty.
  return SIDES.filter(way => on[way.side] && !on[previous(way).side]).map(first => {
    const run: Side[] = [];
    for (let i = SIDES.indexOf(first); on[SIDES[i % 4].side]; i++) run.push(SIDES[i % 4]);
    return run;
  });
};

/** What the steps of the outlines need. */
interface Figure {
  on: SidesOn;
  d: number;
  /** The arguments of a step that paints a corner or runs into it. */
  at(corner: Corner): [...Box, rectStyle: string, cornerStyle: string, s: number];
}
type Box = [c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number];

/** A rectangle whose corners and sides are styled one by one, with an inner outline that has a fill of its own. */
export class qzShapeBasicRect2 extends drawnShape({
  defaults: {
    rectStyle: 'square',
    size: 10,
    absoluteCornerSize: true,
    indent: 2,
    rectOutline: 'single',
    fillColor2: 'none',
    gradientColor2: 'none',
    gradientDirection2: 'south',
    top: true,
    right: true,
    bottom: true,
    left: true,
    topLeftStyle: 'default',
    topRightStyle: 'default',
    bottomRightStyle: 'default',
    bottomLeftStyle: 'default',
  },
  properties: {
    rectStyle: { dispName: 'Style', ...choice(...kinds) },
    size: 'Corner Size',
    absoluteCornerSize: 'Abs. Corner Size',
    indent: 'Indent',
    rectOutline: { dispName: 'Outline', ...choice(['single', 'Single'], ['double', 'Double'], ['frame', 'Frame']) },
    fillColor2: { dispName: 'Inside Fill Color', type: 'color' },
    gradientColor2: { dispName: 'Inside Gradient Color', type: 'color' },
    gradientDirection2: {
      dispName: 'Inside Gradient Direction',
      ...choice(['south', 'South'], ['west', 'West'], ['north', 'North'], ['east', 'East']),
    },
    top: 'Top Line',
    right: 'Right',
    bottom: 'Bottom Line',
    left: 'Left ',
    topLeftStyle: { dispName: 'Top Left Style', ...cornerKind },
    topRightStyle: { dispName: 'Top Right Style', ...cornerKind },
    bottomRightStyle: { dispName: 'Bottom Right Style', ...cornerKind },
    bottomLeftStyle: { dispName: 'Bottom Left Style', ...cornerKind },
  },
  lengths: ({ size, absoluteCornerSize, indent }, w, h) => {
    // Half the smaller side bounds both lengths, so that opposite corners can't overlap. A
    // relative size is a percentage of the smaller side: 10 in a box of 100 by 50 gives s = 5.
    const half = Math.min(w, h) / 2;
    return {
      s: clamp(absoluteCornerSize ? size : (size * 2 * half) / 100, 0, half),
      // A percentage of half the height, as the handle shows it
      d: Math.min((clamp(indent, 0, 100) * h) / 200, half),
    };
  },
}) {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    // The outline steps ignore the x and y they are handed, so the origin has to be moved to the
    // box before they run.
    c.translate(x, y);
    this.strictDrawShape(c, 0, 0, w, h);
  }

  strictDrawShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const values = this.getValues();
    const { rectStyle, rectOutline, topLeftStyle: NW, topRightStyle: NE, bottomRightStyle: SE } = values;
    const { s, d } = this.getLengths(w, h);
    const figure: Figure = {
      on: values,
      d,
      at: corner => [c, x, y, w, h, rectStyle, { NW, NE, SE, SW: values.bottomLeftStyle }[corner], s],
    };
    const runs = getRuns(values);
    // Without a side there is nothing to paint, not even the fill.
    if (runs.length === 0) return;

    c.begin();
    if (rectOutline === 'frame') {
      for (const run of runs) {
        this.traceOuter(figure, run);
        // In an open run a line leads from the end of the outer outline to the inner one, and
        // closing the path makes a band of the two. With four sides both outlines are closed on
        // their own, and as they run in opposite directions the inside stays a hole.
        this.traceInner(figure, run, run.length < 4 ? 'line' : 'move');
        if (run.length < 4) c.close();
      }
      c.fillAndStroke();
      return;
    }

    // The fill covers the whole figure even where sides are off; corners next to such a side are
    // square.
    this.traceOuter(figure, SIDES);
    c.fill();
    // The shadow belongs to the first fill; left on, the inside and the lines would cast their
    // own.
    c.setShadow(false);
    this.fillInside(figure);

    const { top, right, bottom, left } = values;
    c.begin();
    this.paintFolds(c, x, y, w, h, rectStyle, NW, NE, SE, values.bottomLeftStyle, s, top, right, bottom, left);
    for (const run of runs) {
      this.traceOuter(figure, run);
      if (rectOutline === 'double') this.traceInner(figure, run, 'move');
    }
    c.stroke();
  }

  private fillInside(figure: Figure): void {
    const { fillColor2, gradientColor2, gradientDirection2 } = this.getValues();
    const isFrom = fillColor2 !== qzConstants.NONE;
    const isTo = gradientColor2 !== qzConstants.NONE;
    // One colour is enough for a fill: with just fillColor2 set to red, it fades from red to fully
    // transparent red.
    if (!isFrom && !isTo) return;
    const [c, x, y, w, h] = figure.at('NW');
    // Saving and restoring keeps the gradient of the inside from reaching the lines that are
    // stroked afterwards.
    c.save();
    // A missing colour is the other one, fully transparent; the shape's opacity is that of the canvas.
    const [from, to] = [isFrom ? fillColor2 : gradientColor2, isTo ? gradientColor2 : fillColor2];
    c.setGradient(from, to, x, y, w, h, gradientDirection2, isFrom ? 1 : 0, isTo ? 1 : 0);
    c.begin();
    this.traceInner(figure, SIDES, 'move');
    c.fill();
    c.restore();
  }

  /** Adds the outer outline along sides that follow each other, clockwise; all four make it closed. */
  private traceOuter({ on, at }: Figure, sides: readonly Side[]): void {
    const [c, , , w, h] = at('NW');
    const isWhole = sides.length === 4;
    if (isWhole) {
      // The closed outline starts with the turn at the upper left, which the loop below therefore
      // leaves out at its end. An open run starts in the bare corner, since the side before it is
      // off.
      this.moveNW(...at('NW'), on.left && on.top);
      this.paintNW(...at('NW'), on.left && on.top);
    } else c.moveTo(...place(sides[0].start, w, h, 0, 0));
    sides.forEach(({ side, name, end }, i) => {
      const next = SIDES.find(({ start }) => start === end)!;
      // Passing four sides doesn't mean that they are on, so this is looked up for both sides of
      // the corner. The first step runs up to the corner and the second one turns through it.
      const isShaped = on[side] && on[next.side];
      this[`paint${name}`](...at(end), isShaped);
      if (i < sides.length - 1) this[`paint${end}`](...at(end), isShaped);
    });
    if (isWhole) c.close();
  }

  /** Adds the inner outline along the same sides in the other direction. */
  private traceInner({ on, d, at }: Figure, sides: readonly Side[], begin: 'move' | 'line'): void {
    const isWhole = sides.length === 4;
    const { end } = sides[sides.length - 1];
    // A run that ends in another corner than the upper left is open, so the side after it is off,
    // which is what `false` says.
    if (end === 'NW') this[`${begin}NWInner`](...at(end), d, on.top, on.left);
    else this[`${begin}${end}Inner`](...at(end), d, false);
    sides.toReversed().forEach((current, i) => {
      const { side, name, start } = current;
      // Going backwards, a side ends in the corner where it starts clockwise, and the side that
      // follows is the one before it. The last corner of an open run isn't turned, as nothing
      // follows there.
      this[`paint${name}Inner`](...at(start), d, on[previous(current).side], on[side]);
      if (isWhole || i < sides.length - 1) {
        this[`paint${start}Inner`](...at(start), d, on[previous(current).side], on[side]);
      }
    });
    if (isWhole) at('NW')[0].close();
  }
}
/**
 * Merges the steps into the type of the class, while the next statement supplies them at run time;
 * the two must name the same object.
 */
export interface qzShapeBasicRect2 extends OutlineSteps {}
defaults(qzShapeBasicRect2, outlineSteps);

registerShapes({ 'qzgraph.basic.rect': qzShapeBasicRect2 });
