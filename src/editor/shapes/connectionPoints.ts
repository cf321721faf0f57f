/*
 * Gives the shapes of the editor the places where edges can be attached. Importing the module is
 * enough, as it exports nothing and does its work while it loads. Shapes whose points depend on
 * folds, tabs or waves get a getConstraints method through `follow`, which measures the figure at
 * the size asked for and turns place texts into constraints. Shapes whose points are plain
 * fractions of the box get a ready list at the end. The texts use the length names that a shape's
 * getLengths returns, so a length renamed there has to be renamed here too.
 */
import { defaults } from '../../core/compose';
import { connectionPoints } from '../../core/shape/connectionPoints';
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzHexagon } from '../../core/shape/qzHexagon';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import type { qzShape } from '../../core/shape/qzShape';
import type { StyleMap } from '../../core/types';
import { qzPoint } from '../../core/util/qzPoint';
import { CalloutShape, CornerShape, CrossShape, DoubleArrowShape, SingleArrowShape, TeeShape } from './blocks';
import { ComponentShape, ModuleShape } from './components';
import { CardShape, DocumentShape, FolderShape, MessageShape, NoteShape, TapeShape } from './documents';
import { type Lengths, measureCorners } from './drawing/outline';
import {
  DataStorageShape,
  DelayShape,
  DisplayShape,
  HexagonShape,
  LoopLimitShape,
  ManualInputShape,
  OffPageConnectorShape,
  ParallelogramShape,
  StepShape,
  TrapezoidShape,
} from './flowchart';
import { CurlyBracketShape } from './lines';
import { PartialRectangleShape } from './partialRectangle';
import {
  CubeShape,
  CylinderShape,
  CylinderShape3,
  DataStoreShape,
  IsoCubeShape,
  IsoCubeShape2,
  IsoRectangleShape,
} from './solids';
import { UMLStateShape, UmlActorShape, UmlFrame, UmlLifeline } from './uml';

/**
 * Connection points in the order in which edges are offered them: a text with points at the named lengths of the
 * shape's figure, or fractions of its width and height with, where need be, a distance from there. Finished points
 * may stand between them.
 */
type Place = string | readonly [x: number, y: number, distance?: string] | qzConnectionConstraint;

/**
 * What `follow` needs of a shape: the named lengths of its figure for a given size and style,
 * without painting it.
 */
interface Drawn<L> extends qzShape {
  getLengths(w: number, h: number, style?: StyleMap | null): L;
}

/**
 * A finished constraint passes through unchanged. A bare text is measured from the upper left
 * corner, so '(w, s)' becomes the relative point (0, 0) with the offset w, s. A triple such as
 * [0.25, 1, '(0, −0.05d)'] keeps its fraction and adds the offset. A text with five points yields
 * five constraints, and a pair without a text yields one with no offset.
 */
const toConstraints = (place: Place, lengths: Lengths): qzConnectionConstraint[] => {
  if (place instanceof qzConnectionConstraint) return [place];
  const [x, y, distance] = typeof place === 'string' ? [0, 0, place] : place;
  const offsets = distance ? measureCorners(distance, lengths) : [[0, 0]];
  return offsets.map(([dx, dy]) => new qzConnectionConstraint(new qzPoint(x, y), false, null, dx, dy));
};

/** Gives a shape points that follow its parts. */
const follow = <L extends Lengths>(
  { prototype }: { prototype: Drawn<L> },
  places: (lengths: L, style: StyleMap | null) => readonly Place[],
): void => {
  // This has to be a function and not an arrow, because `this` is the shape that is asked and
  // supplies the lengths. Set on the prototype, the method also reaches subclasses that don't
  // override it, such as NoteShape2.
  prototype.getConstraints = function (this: Drawn<L>, style, w, h) {
    const lengths = this.getLengths(w, h, style);
    return places(lengths, style).flatMap(place => toConstraints(place, lengths));
  };
};

/** A point that there is room for only in larger shapes. */
const optional = (hasRoom: boolean, ...places: Place[]): Place[] => (hasRoom ? places : []);

// The points go clockwise along the fold's slant, whose middle is (w − s/2, s/2). The middle of
// the top edge comes last and needs w ≥ 2s: with s = 15 and w = 100 the edge ends at 85 and the
// middle, 50, lies on it, while in a sheet 20 wide it would end at 5, short of the middle at 10.
follow(NoteShape, ({ w, s }) => [
  [0, 0],
  '((w − s)/2, 0) (w − s, 0) (w − s/2, s/2) (w, s) (w, (h + s)/2)',
  [1, 1],
  [0.5, 1],
  [0, 1],
  [0, 0.5],
  ...optional(w >= 2 * s, [0.5, 0]),
]);

// The mirror image of the note: the cut is at the upper left, so the middle of the top edge lies
// on the outline as long as s is at most half the width.
follow(CardShape, ({ w, s }) => [
  [1, 0],
  '((w + s)/2, 0) (s, 0) (s/2, s/2) (0, s) (0, (h + s)/2)',
  [0, 1],
  [0.5, 1],
  [1, 1],
  [1, 0.5],
  ...optional(w >= 2 * s, [0.5, 0]),
]);

/**
 * Both lists start at the outer corner of the tab, go along its top and down its inner side, and
 * end in the middle of the body's upper edge beside it.
 */
const folderTabs: Record<string, Place[]> = {
  left: [[0, 0], '(dx/2, 0) (dx, 0) (dx, dy) ((w + dx)/2, dy)'],
  right: [[1, 0], '(w − dx/2, 0) (w − dx, 0) (w − dx, dy) ((w − dx)/2, dy)'],
};
/** The corners and quarters of a side of the folder's body. */
const folderSide = (x: string): string =>
  `(${x}, dy) (${x}, 0.75dy + 0.25h) (${x}, 0.5dy + 0.5h) (${x}, 0.25dy + 0.75h) (${x}, h)`;

// A tab position other than 'left' counts as right, as in the painting of the folder. The body's
// sides start at dy and not at 0: with dy = 15 and h = 75 their points stand at 15, 30, 45, 60 and
// 75. They include the lower corners, so the bottom adds just its quarters.
follow(FolderShape, (_, style) => [
  ...folderTabs[FolderShape.prototype.getValues(style).tabPosition === 'left' ? 'left' : 'right'],
  folderSide('w'),
  folderSide('0'),
  [0.25, 1],
  [0.5, 1],
  [0.75, 1],
]);

/** The waves of a sheet cross the quarters of its width at these heights. */
const lowerWave: Place[] = [
  [0.25, 1, '(0, −0.05d)'],
  [0.5, 1, '(0, −0.5d)'],
  [0.75, 1, '(0, −0.95d)'],
];
// The offsets follow from the curves that paint the wave. At 0.25w the curve is halfway between
// two ends at h − d/2 with its control point at h + 0.4d, which gives h − 0.25d + 0.2d = h −
// 0.05d. The lower corners of the box are left out, because the sheet's sides end at h − d/2.
follow(DocumentShape, () => [[0, 0], [0.25, 0], [0.5, 0], [0.75, 0], [1, 0], [0, 0.5], [1, 0.5], ...lowerWave]);
follow(TapeShape, () => [
  [0.25, 0, '(0, 0.95d)'],
  [0.5, 0, '(0, 0.5d)'],
  [0.75, 0, '(0, 0.05d)'],
  [0, 0.5],
  [1, 0.5],
  ...lowerWave,
]);

follow(CubeShape, () => [
  [0, 0],
  '((w − s)/2, 0) (w − s, 0) (w − s/2, s/2) (w, s) (w, (h + s)/2)',
  [1, 1],
  '((w + s)/2, h) (s, h) (s/2, h − s/2) (0, h − s) (0, (h − s)/2)',
]);

/**
 * The offsets on the sides are measured down from the top corners or up from the bottom ones.
 * Those with h/4 and 0.75h halve the stretches between s, the middle and h − s: with s = 15 and h
 * = 80 the side has points at 15, 27.5, 40, 52.5 and 65.
 */
const cylinder = (): Place[] => [
  [0.5, 0],
  [0, 0.5],
  [0.5, 1],
  [1, 0.5],
  [0, 0, '(0, s)'],
  [1, 0, '(0, s)'],
  [1, 1, '(0, −s)'],
  [0, 1, '(0, −s)'],
  [0, 0, '(0, s/2 + h/4)'],
  [1, 0, '(0, s/2 + h/4)'],
  [1, 0, '(0, 0.75h − s/2)'],
  [0, 0, '(0, 0.75h − s/2)'],
  [0.145, 0, '(0, 0.29s)'],
  [0.855, 0, '(0, 0.29s)'],
  [0.855, 1, '(0, −0.29s)'],
  [0.145, 1, '(0, −0.29s)'],
];
follow(CylinderShape, cylinder);
follow(CylinderShape3, cylinder);

follow(IsoCubeShape, () => [
  `(x, y + 0.25m) (x + 0.5m, y + k) (x + m, y + 0.25m)
   (x + m, y + 0.75m) (x + 0.5m, y + m − k) (x, y + 0.75m)`,
]);
follow(IsoCubeShape2, () => [
  [0.5, 0],
  '(w, isoH)',
  [1, 0.5],
  '(w, h − isoH)',
  [0.5, 1],
  '(0, h − isoH)',
  [0, 0.5],
  '(0, isoH)',
]);

follow(CalloutShape, () => [
  [0, 0],
  [0.25, 0],
  [0.5, 0],
  [0.75, 0],
  [1, 0],
  '(w, (h − s)/2) (w, h − s) (tip, h) (0, h − s) (0, (h − s)/2)',
]);

// The points at 0.75w + 0.25dx and 0.25w − 0.25dx are the middles of the bar's undersides beside
// the stem. With w = 100 and dx = 20 the right underside runs from 60 to 100 and its middle is 75
// + 5 = 80.
follow(TeeShape, () => [
  [0, 0],
  [0.5, 0],
  [1, 0],
  `(w, dy/2) (w, dy) (0.75w + 0.25dx, dy) ((w + dx)/2, dy) ((w + dx)/2, (h + dy)/2) ((w + dx)/2, h)`,
  [0.5, 1],
  `((w − dx)/2, h) ((w − dx)/2, (h + dy)/2) ((w − dx)/2, dy) (0.25w − 0.25dx, dy) (0, dy) (0, dy/2)`,
]);
follow(CornerShape, () => [
  [0, 0],
  [0.5, 0],
  [1, 0],
  '(w, dy/2) (w, dy) ((w + dx)/2, dy) (dx, dy) (dx, (h + dy)/2) (dx, h) (dx/2, h)',
  [0, 0.5],
  [0, 1],
]);
follow(SingleArrowShape, () => [
  [0, 0.5],
  '(0, at) ((w − as)/2, at) (w − as, 0)',
  [1, 0.5],
  '(w − as, h) ((w − as)/2, ab) (0, ab)',
]);
follow(DoubleArrowShape, () => [[0, 0.5], '(as, 0) (w/2, at) (w − as, 0)', [1, 0.5], '(w − as, h) (w/2, ab) (as, h)']);
follow(CrossShape, () => [
  '(l, t/2) (l, 0)',
  [0.5, 0],
  '(r, 0) (r, t/2) (r, t) (l, h − t/2) (l, h)',
  [0.5, 1],
  '(r, h) (r, h − t/2) (r, b) ((w + r)/2, t) (w, t)',
  [1, 0.5],
  '(w, b) ((w + r)/2, b) (l, b) (l/2, t) (0, t)',
  [0, 0.5],
  '(0, b) (l/2, b) (l, t)',
]);

// The middle of the straight edges is halfway between s and w − dx, not w/2: with w = 100, s = 20
// and dx = 30 it stands at 45.
follow(DisplayShape, () => [
  [0, 0.5],
  '(s, 0) ((s + w − dx)/2, 0) (w − dx, 0)',
  [1, 0.5],
  '(w − dx, h) ((s + w − dx)/2, h) (s, h)',
]);

/** Points on the sides, which edges leave straight. */
const top = [0.25, 0.5, 0.75].map((x): [number, number] => [x, 0]);
const right = [0.25, 0.5, 0.75].map((y): [number, number] => [1, y]);
const bottom = [0.25, 0.5, 0.75].map((x): [number, number] => [x, 1]);
const left = [0.25, 0.5, 0.75].map((y): [number, number] => [0, y]);

// Points on the body's left edge are moved in by x0, while those of the two jetties stay on the
// edge of the box. The quarters of the left edge join as the height grows: with jh = 10 and h =
// 100 the points at 0.75 and 0.5 are there, but the one at 0.25 needs more than 150.
follow(ModuleShape, ({ h, jh }) => [
  [0, 0, '(x0, 0)'],
  ...connectionPoints(...top, [1, 0], ...right),
  [0, 1, '(x0, 0)'],
  ...connectionPoints(...bottom, [1, 1]),
  '(0, y0 + jh/2) (0, y1 + jh/2)',
  ...optional(h > 5 * jh, [0, 0.75, '(x0, 0)']),
  ...optional(h > 8 * jh, [0, 0.5, '(x0, 0)']),
  ...optional(h > 15 * jh, [0, 0.25, '(x0, 0)']),
]);
follow(ComponentShape, () => [
  ...connectionPoints(...top, ...right, ...bottom),
  '(0, y0 + jh/2) (0, y1 + jh/2)',
  [0, 0.5, '(x0, 0)'],
]);
// The top edge falls from 0 at the right to s at the left, so with s = 40 its quarters lie at 30,
// 20 and 10.
follow(ManualInputShape, () => [
  [0.25, 0, '(0, 0.75s)'],
  [0.5, 0, '(0, 0.5s)'],
  [0.75, 0, '(0, 0.25s)'],
  ...connectionPoints(...right, ...bottom, [0, 0.5]),
]);
// The right point is moved in by s from the edge of the box, whereas the left one stays on it.
follow(DataStorageShape, () => [
  [0.25, 0],
  [0.5, 0],
  [0.75, 0],
  [1, 0.5, '(−s, 0)'],
  [0.25, 1],
  [0.5, 1],
  [0.75, 1],
  [0, 0.5],
]);
follow(IsoRectangleShape, () => ['(x, y + 0.25m) (x + 0.5m, y + k) (x + m, y + 0.25m) (x + 0.5m, y + 0.5m − k)']);
follow(CurlyBracketShape, () => [
  [1, 0],
  [0, 0.5],
  [1, 1],
]);
follow(UmlActorShape, () => [[0.5, 0], '(w, h/3)', [1, 1], [0, 1], '(0, h/3)']);

/** Lists that fit every size. */
const fixed: [shape: { prototype: qzShape }, constraints: qzConnectionConstraint[] | null][] = [
  [ParallelogramShape, connectionPoints(...top, ...right, ...bottom, ...left)],
  [TrapezoidShape, connectionPoints(...top, ...right, ...bottom, ...left)],
  [HexagonShape, qzHexagon.prototype.constraints],
  [StepShape, qzHexagon.prototype.constraints],
  [LoopLimitShape, connectionPoints([0.5, 0], ...right, ...bottom, ...left)],
  [OffPageConnectorShape, connectionPoints(...top, [1, 0.25], [1, 0.5], [0.5, 1], [0, 0.5], [0, 0.25])],
  [DelayShape, connectionPoints([0.25, 0], [0.5, 0], [1, 0.5], [0.5, 1], [0.25, 1], ...left)],
  [DataStoreShape, connectionPoints([0.5, 0], ...right, [0.5, 1], ...left)],
  [UMLStateShape, connectionPoints(...top, ...right, ...bottom, ...left)],
  [MessageShape, qzRectangleShape.prototype.constraints],
  [PartialRectangleShape, qzRectangleShape.prototype.constraints],
  [UmlFrame, qzRectangleShape.prototype.constraints],
  // Messages may start and end anywhere along the life line.
  [UmlLifeline, null],
];
// These shapes get no getConstraints here, as their points need no measuring. The lists taken from
// qzHexagon and qzRectangleShape are read once, while this module loads, so they must be set on
// those prototypes by then.
for (const [shape, constraints] of fixed) defaults(shape, { constraints });
