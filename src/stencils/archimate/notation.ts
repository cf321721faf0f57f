/*
 * Defines the shapes that fill their cell with a single figure and the boxes with ruler lines, a
 * corner sign or a block outline. The former come from `sign`, which joins a figure to connection
 * points; the latter list their own paint steps. The base classes are built while the module
 * loads, so the helpers and constants they use must be declared above them. The connection points
 * repeat the geometry of the figures in numbers, so a changed figure needs its points changed too.
 */
import {
  BOX,
  choose,
  drawnShape,
  fillAndStroke,
  type Step,
  shadowOff,
  stroke,
  when,
} from '../../editor/shapes/drawing';
import { inCorner } from './elements';
import { figures, ink, slimPin, WAVE } from './figures';
import * as points from './points';

/** Elements that are shown by their sign alone, and those with an outline of their own. */

const sign = (figure: readonly Step[], places: string) => drawnShape({ defaults: ink, paint: figure, points: places });

/**
 * The body starts at 0.25w, which puts the middle of its top at 0.25 + 0.75 / 2 = 0.625. The
 * points at 0.325 and 0.675 are the middles of the two lugs, such as 0.25 + 0.15 / 2.
 */
export class qzArchiMate3Component extends sign(
  figures.component,
  '(0.625, 0) (1, 0.5) (0.625, 1) (0, 0.325) (0, 0.675) (0.25, 0) (1, 0) (1, 1) (0.25, 1)',
) {}
/**
 * The points at 0.3 and 0.7 are the tops and bottoms of the two ellipses; those at 0.5 lie where
 * their outlines cross, about 0.125 from the top and the bottom.
 */
export class qzArchiMate3Collaboration extends sign(
  figures.collaboration,
  `(0.11, 0.11) (0.5, 0.125) (0.89, 0.11) (0.11, 0.89) (0.5, 0.875) (0.89, 0.89) (0.3, 0) (0.7, 0) (0.3, 1) (0.7, 1)
  (0, 0.5) (1, 0.5)`,
) {}
/**
 * The circle takes up the right half, so its top and bottom are at 0.75; the left point is the
 * free end of the line.
 */
export class qzArchiMate3Interface extends sign(figures.interface, '(0, 0.5) (1, 0.5) (0.75, 0) (0.75, 1)') {}
export class qzArchiMate3ContractSmall extends sign(figures.contract, points.arrowPoints) {}
export class qzArchiMate3RepresentationSmall extends sign(figures.representation, points.arrowPoints) {}
export class qzArchiMate3Passive extends sign(figures.passive, points.arrowPoints) {}
export class qzArchiMate3Plateau extends sign(figures.plateau, points.arrowPoints) {}
export class qzArchiMate3ProductSmall extends sign(figures.product, points.arrowPoints) {}
/**
 * The shaft runs from 0.3 to 0.7 of the height and the head starts at 0.6 of the width, just as
 * the shared points have it.
 */
export class qzArchiMate3Process extends sign(figures.process, points.arrowPoints) {}
export class qzArchiMate3Driver extends sign(figures.driver, points.arrowPoints) {}
export class qzArchiMate3Assessment extends sign(figures.assessment, points.arrowPoints) {}
export class qzArchiMate3Goal extends sign(figures.goal, points.arrowPoints) {}
export class qzArchiMate3Outcome extends sign(figures.outcome, points.arrowPoints) {}
export class qzArchiMate3Principle extends sign(figures.principle, points.arrowPoints) {}
export class qzArchiMate3Facility extends sign(figures.facility, points.bannerPoints) {}
export class qzArchiMate3Function extends sign(figures.function, points.bannerPoints) {}
export class qzArchiMate3Grouping extends sign(figures.grouping, points.ringPoints) {}
export class qzArchiMate3Interaction extends sign(figures.interaction, points.ringPoints) {}
export class qzArchiMate3Material extends sign(figures.material, points.ringPoints) {}
export class qzArchiMate3LocationIcon extends sign(figures.location, points.ringPoints) {}
/**
 * Needs `lengths` for the `a` and `b` in its points, which `sign` does not pass on. A cell of 100
 * by 60 gives 30 and 70. One of 40 by 60 gives 20 for both, so the ends meet in the middle, as
 * they do in the figure, where `r` is limited in the same way.
 */
export class qzArchiMate3Service extends drawnShape({
  lengths: points.serviceEnds,
  paint: figures.service,
  points: points.servicePoints,
}) {}
/**
 * The points on the sides follow the slant: a quarter of the way down, the right side is at 1 −
 * 0.25 × 0.25 = 0.9375.
 */
export class qzArchiMate3Requirement extends sign(figures.requirement, points.slantedPoints) {}
export class qzArchiMate3Constraint extends sign(figures.constraint, points.slantedPoints) {}
export class qzArchiMate3Equipment extends sign(figures.equipment, points.eventPoints) {}
/**
 * The round end depends on the height, so its points are lengths instead of fractions. At 100 by
 * 60 the straight edge ends at 70, its middle is at 35 and the tip of the notch is at (30, 30).
 */
export class qzArchiMate3Event extends sign(figures.event, points.eventPoints) {}
/**
 * The first three points lie on the head, whose sides are at half of its height of 0.3; the others
 * are the hands and the feet.
 */
export class qzArchiMate3Actor extends sign(
  figures.actor,
  '(0.2, 0.15) (0.5, 0) (0.8, 0.15) (0, 0.45) (1, 0.45) (0, 1) (1, 1)',
) {}
export class qzArchiMate3Role extends sign(
  figures.role,
  '(0.2, 0) (0.5, 0) (0.8, 0) (1, 0.5) (0.8, 1) (0.5, 1) (0.2, 1) (0, 0.5)',
) {}
export class qzArchiMate3GapIcon extends sign(figures.gap, points.sheetPoints) {}
/**
 * The points at 0.2 and 0.8 are the ends of the chevrons, those at 0.25 and 0.75 of the height the
 * edges of the bar.
 */
export class qzArchiMate3Distribution extends sign(
  figures.distribution,
  '(0, 0.5) (0.2, 0) (0.5, 0.25) (0.8, 0) (1, 0.5) (0.8, 1) (0.5, 0.75) (0.2, 1)',
) {}
export class qzArchiMate3Resource extends sign(
  figures.resource,
  '(0, 0.5) (0.25, 0.2) (0.5, 0.2) (0.75, 0.2) (1, 0.5) (0.75, 0.79) (0.5, 0.79) (0.25, 0.79)',
) {}
export class qzArchiMate3Capability extends sign(
  figures.capability,
  '(0.67, 0) (1, 0) (1, 0.5) (1, 1) (0.5, 1) (0, 1) (0, 0.67) (0.33, 0.33)',
) {}
/**
 * The tail of the arrow, then the top, right, bottom and left of the circle, whose middle is (0.7,
 * 0.3) and radius 0.3.
 */
export class qzArchiMate3Course extends sign(figures.course, '(0, 1) (0.7, 0) (1, 0.3) (0.7, 0.6) (0.4, 0.3)') {}
export class qzArchiMate3ValueStream extends sign(
  figures.valueStream,
  '(0, 0) (0.375, 0) (0.75, 0) (1, 0.5) (0.75, 1) (0.375, 1) (0, 1) (0.25, 0.5)',
) {}
/**
 * The shared points leave out (0, 0), because the block's outline cuts that corner off.
 */
export class qzArchiMate3Node extends sign(figures.node, points.nodePoints) {}
export class qzArchiMate3Network extends sign(figures.network, points.nodePoints) {}
export class qzArchiMate3Device extends sign(
  figures.device,
  `(0.03, 0.03) (0.25, 0) (0.5, 0) (0.75, 0) (0.97, 0.03) (1, 0.25) (1, 0.5) (1, 0.75) (1, 1) (0.75, 1) (0.5, 1)
  (0.25, 1) (0, 1) (0, 0.75) (0, 0.5) (0, 0.25)`,
) {}
/**
 * The folded corner runs from (0.7, 0) to (1, 0.22); (0.85, 0.11) is the middle of the fold.
 */
export class qzArchiMate3Artifact extends sign(
  figures.artifact,
  `(0, 0) (0.25, 0) (0.5, 0) (0.7, 0) (0.85, 0.11) (1, 0.22) (1, 0.5) (1, 0.75) (1, 1) (0.75, 1) (0.5, 1) (0.25, 1)
  (0, 1) (0, 0.75) (0, 0.5) (0, 0.25)`,
) {}
/**
 * The left, top and right of the loop, then the tip of the arrowhead and the start of the line
 * below.
 */
export class qzArchiMate3WorkPackage extends sign(
  figures.workPackage,
  '(0.034, 0.3939) (0.3308, 0.0381) (0.6267, 0.3939) (0.9147, 0.7749) (0.3308, 0.7765)',
) {}

/** Lines that divide a box, 15 units from its sides; small boxes have none. */
export const rulers = (outline: string): Step => when(({ lengths }) => lengths.h >= 20, shadowOff, stroke(outline));
/**
 * At 15 units the line still fits the lowest box that `rulers` accepts, which is 20 high.
 */
export const HEADER = 'M(0, 15) L(w, 15)';

export class qzArchiMate3BusinessObject extends drawnShape({
  paint: [fillAndStroke(BOX), rulers(HEADER)],
  points: points.framePoints(),
}) {}
export class qzArchiMate3Contract extends drawnShape({
  paint: [fillAndStroke(BOX), rulers(`${HEADER} M(0, h − 15) L(w, h − 15)`)],
  points: points.framePoints(),
}) {}
/**
 * The line turns up in the middle and so marks off a tab in the upper left; `rulers` switches the
 * shadow off before it.
 */
export class qzArchiMate3Product extends drawnShape({
  paint: [fillAndStroke(BOX), rulers('M(0, 15) L(0.5w, 15) L(0.5w, 0)')],
  points: points.framePoints(),
}) {}
export class qzArchiMate3Representation extends drawnShape({
  paint: [fillAndStroke(WAVE), rulers(HEADER)],
  points: points.sheetPoints,
}) {}
export class qzArchiMate3Deliverable extends sign(figures.deliverable, points.sheetPoints) {}
export class qzArchiMate3Gap extends drawnShape({
  defaults: ink,
  paint: [fillAndStroke(WAVE), shadowOff, inCorner([20, 14], figures.gap)],
  points: points.sheetPoints,
}) {}
/**
 * The pin takes 3 units off each side of its square by itself, so it is 14 units wide.
 */
export class qzArchiMate3Location extends drawnShape({
  paint: [fillAndStroke(BOX), shadowOff, inCorner([20, 20], [slimPin])],
  points: points.framePoints(),
}) {}

/** A block seen from its upper right. */
export const block: readonly Step[] = [
  fillAndStroke('(0, 10) (10, 0) (w, 0) (w, h − 10) (w − 10, h) (0, h) Z'),
  shadowOff,
  stroke('M(0, 10) L(w − 10, 10) L(w − 10, h) M(w, 0) L(w − 10, 10)'),
];

/** "techType" is the sign on the front of the block. */
export class qzArchiMate3Tech extends drawnShape({
  defaults: { ...ink, techType: 'device' },
  paint: [
    ...block,
    choose('techType', {
      device: [inCorner([18, 15], figures.device, 10)],
      sysSw: [inCorner([16, 16], figures.systemSoftware, 10)],
    }),
  ],
  points: points.blockPoints,
}) {}
