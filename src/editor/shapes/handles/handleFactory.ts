/*
 * Looks up, by shape name, the factory that builds the drag handles of a selected cell. Most
 * entries are plain data for shapeHandles: `at` gives a point in the lengths with which the figure
 * is drawn, and the functions under `set` turn a dragged place into style values. The two have to
 * mirror each other, or a handle would not stay where it was dropped. Shapes with a common
 * geometry use the factories of families.ts, whose default sizes are read from the shapes'
 * prototypes once, when the module loads. An entry that allows round corners adds the arc handle
 * after its own handles.
 */
import type { qzHandle } from '../../../core/handler/qzHandle';
import type { StyleMap } from '../../../core/types';
import { isOn } from '../../../core/util/isOn';
import { CalloutShape, CornerShape, CrossShape, TeeShape } from '../blocks';
import { ModuleShape } from '../components';
import { qzShapeBasicRect2 } from '../cornerRectangle/qzShapeBasicRect2';
import { CardShape, DocumentShape, FolderShape, NoteShape, NoteShape2, TapeShape } from '../documents';
import { clamp } from '../drawing/numbers';
import {
  DataStorageShape,
  DisplayShape,
  HexagonShape,
  InternalStorageShape,
  LoopLimitShape,
  ManualInputShape,
  OffPageConnectorShape,
  ParallelogramShape,
  ProcessShape,
  StepShape,
  TrapezoidShape,
} from '../flowchart';
import { CurlyBracketShape } from '../lines';
import { CubeShape, CylinderShape, CylinderShape3, IsoCubeShape2 } from '../solids';
import { UMLStateShape, UmlFrame, UmlLifeline } from '../uml';
import { arcHandles } from './arcHandle';
import { createBroadArrowHandles, createEdgeWidthHandle } from './edgeHandles';
import {
  createArrowHandleFunction,
  createCubeHandleFunction,
  createCylinderHandleFunction,
  createDisplayHandleFunction,
  createTrapezoidHandleFunction,
  type HandleFactory,
} from './families';
import { shapeHandles } from './shapeHandles';
import { createSwimlaneHandles } from './swimlaneHandles';

/**
 * The dragged point, measured from the upper left corner of the unturned shape, with the shape's
 * width and height. The pointer may leave the shape, so x and y can be negative or larger than w
 * and h, and the rules have to limit them.
 */
interface Place {
  x: number;
  y: number;
  w: number;
  h: number;
}

/**
 * Keeps fractions short in the style: 0.3712 becomes 0.37.
 */
const toHundredths = (value: number): number => Math.round(value * 100) / 100;
/**
 * A missing key counts as 0, so `size` is then taken as a fraction and not as a length.
 */
const isFixed = (style: StyleMap): boolean => isOn(style['fixedSize'] ?? 0);

/** A distance in whole units from the left or the upper side. */
const fromLeft = ({ x, w }: Place): number => Math.round(clamp(x, 0, w));
/**
 * With a height of 60, a drag to 90 gives 60 and one to -5 gives 0.
 */
const fromTop = ({ y, h }: Place): number => Math.round(clamp(y, 0, h));

/** Adds the handle for round corners. */
const rounded =
  (factory: HandleFactory): HandleFactory =>
  (state): qzHandle[] => [...factory(state), ...arcHandles(state)];

/**
 * The folded corner is a square, so the smaller distance to the two sides wins and the handle
 * stays on the corner's diagonal. In a shape of 100 by 60, the place (70, 20) gives min(100, 30,
 * 60, 20) = 20, which puts the handle at (80, 20).
 */
const note = {
  at: '(w − s, s)',
  set: { size: ({ x, y, w, h }: Place) => Math.round(Math.max(0, Math.min(w, w - x, h, y))) },
};

/**
 * Reads the style through the shape's getValues, as the drag rules do for their values. Whatever
 * isn't 'left' is treated as a tab on the right.
 */
const isTabLeft = (style: StyleMap): boolean => FolderShape.prototype.getValues(style).tabPosition === 'left';

/** The handles that the selected cells of a shape show, by the name of the shape. */
export const handleFactory: Record<string, HandleFactory> = {
  /** Every shape with round corners that has no entry of its own gets these handles as well. */
  rectangle: state => arcHandles(state),
  swimlane: createSwimlaneHandles,

  umlLifeline: shapeHandles(UmlLifeline, { at: '(w/2, size)', set: { size: fromTop }, snap: true }),
  umlFrame: shapeHandles(UmlFrame, {
    at: '(w0, h0)',
    set: {
      // The title box can't become narrower than its cut corner.
      width: ({ x, w, corner }) => Math.round(clamp(x, corner, w)),
      // Leaves half a corner of height above the cut: a corner of 10 keeps the title at 15 or
      // more.
      height: ({ y, h, corner }) => Math.round(clamp(y, 1.5 * corner, h)),
    },
    snap: true,
  }),
  // Whether there is a handle depends on the style, so the factory is made anew for each state.
  // The empty list still counts as an entry, which keeps the handle for rectangles from taking its
  // place.
  umlState: state =>
    isOn(state.style['rounded'] ?? 0)
      ? shapeHandles(UMLStateShape, {
          at: '(w − arc, h/8)',
          set: {
            // The distance from the right side is the radius, up to half the smaller side. It is
            // stored as a length or as a fraction of that side, not as the percentage that
            // arcHandle.ts writes: with 100 by 60, x = 85 gives 15 or 0.25.
            arcSize: ({ x, w, h }, style) => {
              const radius = clamp(w - x, 0, Math.min(w, h) / 2);
              return isOn(style['absoluteArcSize'] ?? 0) ? Math.round(radius) : toHundredths(radius / Math.min(w, h));
            },
          },
        })(state)
      : [],

  process: rounded(
    shapeHandles(ProcessShape, {
      at: '(inset, h/4)',
      set: { size: ({ x, w }, style) => (isFixed(style) ? clamp(x, 0, w / 2) : clamp(x / w, 0, 0.5)) },
      snap: true,
    }),
  ),
  internalStorage: rounded(
    shapeHandles(InternalStorageShape, { at: '(dx, dy)', set: { dx: fromLeft, dy: fromTop }, snap: true }),
  ),
  manualInput: rounded(
    shapeHandles(ManualInputShape, {
      at: '(w/4, 0.75s)',
      set: { size: ({ y, h }) => Math.round(clamp((y * 4) / 3, 0, h)) },
      snap: true,
    }),
  ),
  dataStorage: shapeHandles(DataStorageShape, {
    at: '(w − s, h/2)',
    set: { size: ({ x, w }, style) => (isFixed(style) ? clamp(w - x, 0, w) : clamp((w - x) / w, 0, 1)) },
    snap: true,
  }),
  offPageConnector: shapeHandles(OffPageConnectorShape, {
    at: '(w/2, h − s)',
    set: { size: ({ y, h }) => clamp((h - y) / h, 0, 1) },
    snap: true,
  }),
  parallelogram: createTrapezoidHandleFunction(
    1,
    ParallelogramShape.prototype.size,
    ParallelogramShape.prototype.fixedSize,
  ),
  trapezoid: createTrapezoidHandleFunction(0.5, TrapezoidShape.prototype.size, TrapezoidShape.prototype.fixedSize),
  step: createDisplayHandleFunction(StepShape.prototype.size, true, 1, true, StepShape.prototype.fixedSize),
  hexagon: createDisplayHandleFunction(HexagonShape.prototype.size, true, 0.5, true, HexagonShape.prototype.fixedSize),
  display: createDisplayHandleFunction(DisplayShape.prototype.size, false, 1),
  curlyBracket: createDisplayHandleFunction(CurlyBracketShape.prototype.size, false, 1),
  loopLimit: createCubeHandleFunction(0.5, LoopLimitShape.prototype.size, true),

  note: shapeHandles(NoteShape, note),
  note2: shapeHandles(NoteShape2, note),
  card: createCubeHandleFunction(0.5, CardShape.prototype.size, true),
  folder: shapeHandles(FolderShape, {
    // A function, because the side of the tab is a style value; it is asked again whenever the
    // position is computed.
    at: style => (isTabLeft(style) ? '(dx, dy)' : '(w − dx, dy)'),
    set: {
      // Measured from the side on which the tab sits, to match `at`: with a width of 100, x = 30
      // is a tab of 30 on the left but one of 70 on the right.
      tabWidth: ({ x, w }, style) => Math.round(clamp(isTabLeft(style) ? x : w - x, 0, w)),
      tabHeight: fromTop,
    },
    snap: true,
  }),
  document: shapeHandles(DocumentShape, {
    at: '(0.75w, h − d)',
    set: { size: ({ y, h }) => clamp((h - y) / h, 0, 1) },
    snap: true,
  }),
  tape: shapeHandles(TapeShape, {
    at: '(w/2, d/2)',
    set: { size: ({ y, h }) => clamp((2 * y) / h, 0, 1) },
    snap: true,
  }),

  callout: rounded(
    shapeHandles(
      CalloutShape,
      {
        at: '(left, h − s)',
        set: {
          // The height that the tip takes at the bottom, so it grows as the handle moves up: y =
          // 40 of 60 gives 20.
          size: ({ y, h }) => Math.round(clamp(h - y, 0, h)),
          // Both positions are fractions and move along when the cell is resized, while `size` and
          // `base` are lengths and stay as they are.
          position: ({ x, w }) => toHundredths(clamp(x / w, 0, 1)),
        },
        snap: true,
      },
      { at: '(tip, h)', set: { position2: ({ x, w }) => toHundredths(clamp(x / w, 0, 1)) }, snap: true },
      { at: '(right, h − s)', set: { base: ({ x, w, left }) => Math.round(clamp(x - left, 0, w)) }, snap: true },
    ),
  ),
  corner: shapeHandles(CornerShape, { at: '(dx, dy)', set: { dx: fromLeft, dy: fromTop }, snap: true }),
  tee: shapeHandles(TeeShape, {
    at: '((w + dx)/2, dy)',
    set: { dx: ({ x, w }) => Math.round(2 * clamp(x - w / 2, 0, w / 2)), dy: fromTop },
    snap: true,
  }),
  cross: shapeHandles(CrossShape, {
    at: '(l, t)',
    set: { size: ({ x, y, w, h }) => clamp((Math.min(h / 2 - y, w / 2 - x) * 2) / Math.min(w, h), 0, 1) },
  }),
  singleArrow: createArrowHandleFunction(1),
  doubleArrow: createArrowHandleFunction(0.5),
  module: shapeHandles(ModuleShape, {
    at: '(x0, y0 + jh)',
    set: {
      // Doubled before it is limited, so from the middle of the shape onwards the result is the
      // full width.
      jettyWidth: ({ x, w }) => Math.round(clamp(2 * x, 0, w)),
      // Limited before it is halved, so the largest result is h/2; y = 40 gives 20.
      jettyHeight: ({ y, h }) => Math.round(clamp(y, 0, h) / 2),
    },
  }),

  cube: createCubeHandleFunction(1, CubeShape.prototype.size, false),
  cylinder2: createCylinderHandleFunction(CylinderShape.prototype.size),
  cylinder3: createCylinderHandleFunction(CylinderShape3.prototype.size),
  isoCube2: shapeHandles(IsoCubeShape2, {
    at: '(0, isoH)',
    set: { isoAngle: ({ y, w }) => Math.max(0, (Math.atan(y / w) * 200) / Math.PI) },
  }),
  'qzgraph.basic.rect': shapeHandles(
    qzShapeBasicRect2,
    {
      at: '(s, s)',
      set: {
        // Here a missing flag counts as 1, so the value is a length by default. Otherwise it is a
        // percentage of the smaller side: with 100 by 60, x = 15 gives 15 or 25.
        size: ({ x, w, h }, style) => {
          const length = clamp(x, 0, Math.min(w, h) / 2);
          return toHundredths(isOn(style['absoluteCornerSize'] ?? 1) ? length : (length * 100) / Math.min(w, h));
        },
      },
    },
    { at: '(0.75w, d)', set: { indent: ({ y, h }) => toHundredths(clamp((200 * y) / h, 0, 100)) } },
  ),

  flexArrow: createBroadArrowHandles,
  // The spacing is in screen pixels, half of it on the handle's side, so the handle stays 5 pixels
  // outside the border at every zoom.
  link: state => [createEdgeWidthHandle(state, true, 10)],
};
