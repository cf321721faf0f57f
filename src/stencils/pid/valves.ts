/*
 * Draws valves as a body with an optional band for an actuator above it. The style's valve type
 * picks a body from a table, which supplies both the painting steps and the pipe ends. The lengths
 * a (height of the band) and b (base height for the actuator) tie the parts together: they are
 * chosen so that the actuator's stem ends where the ways of the body meet. Back parts are painted
 * first, and front parts follow once the shadow is off.
 */
import {
  choices,
  drawnShape,
  fillAndStroke,
  type Lengths,
  type Step,
  shadowOff,
  stroke,
  when,
  within,
} from '../../editor/shapes/drawing';
import { ANGLE_BLOWDOWN, actuatorBack, actuatorFront, actuatorNames, blowdownLever } from './actuators';
import { roundJoin, solid } from './marks';

/** A body fills its box: `w` × `h`. */
interface Body {
  /**
   * Painted with the shadow still on, after the actuator's back.
   */
  back: readonly Step[];
  /**
   * Painted last, over the actuator's front; a body without it adds nothing there.
   */
  front?: readonly Step[];
  /** Angle valves are higher, and their ways meet above their middle. */
  isAngle?: boolean;
  /** Where pipes join, in fractions of the box. */
  ends: readonly (readonly [x: number, y: number])[];
}

const straight: Body['ends'] = [
  [0, 0.5],
  [1, 0.5],
];

/** Two triangles that meet in the middle; those of a closed valve are solid. */
const gate: Step = pen => {
  // Both triangles are one outline of two closed parts, so a single step paints them. Bodies that
  // are not built on this gate look the same whether open or closed.
  const triangles = '(0, 0) (0.5w, 0.5h) (0, h) Z (w, 0) (0.5w, 0.5h) (w, h) Z';
  (pen.values.defState === 'closed' ? solid : fillAndStroke)(triangles)(pen);
};
/** A gate with an element in its middle, which shows on both sides of the triangles. */
const withElement = (element: Step, front: Step = element): Body => ({
  back: [element, gate],
  front: [front],
  ends: straight,
});
const ball = 'ellipse(0.3w, 0.18h, 0.4w, 0.64h)';

/**
 * The triangles meet at 0.375 of their box. Since the box starts at 0.2w and is 0.8w wide, that is
 * 0.2w + 0.375 · 0.8w = 0.5w of the valve, right below the stem.
 */
const angleTriangles = fillAndStroke(`(0.375w, 0.375h) (w, 0) (w, 0.75h) Z (0.375w, 0.375h) (0.75w, h) (0, h) Z`);
/** Angle bodies leave room on the left, so that their ways meet in the middle of the valve. */
const angled = (...steps: Step[]): Step[] => [within('0.2w, 0, 0.8w, h', ...steps)];
/**
 * Centred on the point where the triangles meet: 0.175 + 0.4 / 2 = 0.375.
 */
const globe = 'ellipse(0.175w, 0.175h, 0.4w, 0.4h)';
const angleEnds: Body['ends'] = [
  [1, 0.375],
  [0.5, 1],
];

/**
 * The diagonal ends at the lower right, where the check valve puts its arrowhead.
 */
const seats = fillAndStroke('M(0, 0) L(0, h) M(w, 0) L(w, h) M(0.05w, 0.05h) L(0.95w, 0.95h)');

/**
 * A map finds no inherited keys, so an unknown valve type yields undefined, which the readers of
 * the table handle.
 */
const bodies = new Map<unknown, Body>(
  Object.entries({
    gate: { back: [gate], ends: straight },
    ball: withElement(fillAndStroke(ball)),
    globe: withElement(fillAndStroke(ball), solid(ball)),
    plug: withElement(within('0.4w, 0.25h, 0.2w, 0.5h', fillAndStroke('(0, 0.5h) (0.5w, 0) (w, 0.5h) (0.5w, h) Z'))),
    needle: withElement(within('0.45w, 0.1h, 0.1w, 0.9h', solid('(0, 0) (w, 0) (0.5w, h) Z'))),
    selfDrain: withElement(
      within(
        '0.48w, 0.5h, 0.04w, 0.49h',
        stroke('M(0.5w, 0) L(0.5w, 0.96h)'),
        solid('(0, 0.9h) (w, 0.9h) (0.5w, h) Z'),
      ),
    ),
    angle: { back: angled(angleTriangles), isAngle: true, ends: angleEnds },
    angleGlobe: {
      back: angled(fillAndStroke(globe), angleTriangles),
      front: angled(solid(globe)),
      isAngle: true,
      ends: angleEnds,
    },
    threeWay: {
      back: [
        fillAndStroke(`(0, 0) (0.5w, 0.375h) (0, 0.75h) Z (w, 0) (0.5w, 0.375h) (w, 0.75h) Z
          (0.5w, 0.375h) (0.8w, h) (0.2w, h) Z`),
      ],
      isAngle: true,
      ends: [[0, 0.375], ...angleEnds],
    },
    [ANGLE_BLOWDOWN]: {
      back: [fillAndStroke('(0.5w, 0.375h) (w, 0) (w, 0.75h) Z'), solid('(0.5w, 0.375h) (0.8w, h) (0.2w, h) Z')],
      isAngle: true,
      ends: angleEnds,
    },
    butterfly: { back: [seats, fillAndStroke('ellipse(0.4w, 0.33h, 0.2w, 0.33h)')], ends: straight },
    check: { back: [seats, solid('(0.8925w, 0.815h) (0.957w, 0.955h) (0.85w, 0.928h) Z')], ends: straight },
  } satisfies Record<string, Body>),
);

/**
 * The body is looked up at each painting, because the type comes from the style. An unknown type
 * paints nothing.
 */
const body =
  (side: 'back' | 'front'): Step =>
  pen =>
    within('0, a, w, h − a', ...(bodies.get(pen.values.valveType)?.[side] ?? []))(pen);

/**
 * This has to agree with the test in the lengths, or an actuator would be painted without a band
 * to stand in.
 */
const hasActuator = ({ values }: { values: Readonly<Record<string, any>> }): boolean => values.actuator !== 'none';

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };

/**
 * A band for the actuator above the body. The stems of actuators end at 0.7 of the base height, where the ways of the
 * body meet.
 */
export class qzShapePidValve extends drawnShape({
  defaults: { valveType: 'gate', actuator: 'none', defState: 'open', ...colors },
  // With an actuator, a straight valve 100 high has a = 40 and b = 100: the stem ends at 70, and
  // the middle of the body is at 40 + 60 / 2 = 70. An angle valve 120 high has a = 40 and b = 100:
  // the stem ends at 70 again, and the ways meet at 40 + 0.375 · 80 = 70. Changing one factor
  // means changing the others.
  lengths: ({ valveType, actuator }, _, h): Lengths & { a: number } => {
    const isAngle = bodies.get(valveType)?.isAngle;
    return { a: actuator === 'none' ? 0 : isAngle ? h / 3 : 0.4 * h, b: isAngle ? h / 1.2 : h };
  },
  paint: [
    roundJoin,
    when(hasActuator, actuatorBack, blowdownLever),
    body('back'),
    shadowOff,
    when(hasActuator, actuatorFront),
    body('front'),
  ],
  // The ends are fractions of the body's box, so they are moved down by the band: the side ends of
  // a gate lie at a + 0.5(h − a).
  points: (_, { valveType }) =>
    (bodies.get(valveType)?.ends ?? []).map(([x, y]) => `[${x}w, a + ${y}(h − a)]`).join(' '),
  properties: {
    valveType: choices('Valve', {
      gate: 'Gate',
      ball: 'Ball',
      globe: 'Globe',
      plug: 'Plug',
      needle: 'Needle',
      selfDrain: 'Self-Draining',
      angle: 'Angle',
      angleGlobe: 'Angle Globe',
      threeWay: '3-Way',
      [ANGLE_BLOWDOWN]: 'Angle Blowdown',
      butterfly: 'Butterfly',
      check: 'Check',
    }),
    actuator: choices('Actuator', { ...actuatorNames, [ANGLE_BLOWDOWN]: 'Blowdown Lever' }),
    defState: choices('Default State', { open: 'Open', closed: 'Closed' }),
  },
}) {}

/**
 * The upper 0.46 of the box is the blocking gate; the line below its middle leads to the bleed.
 */
const blockAndBleed = within(
  '0, a, w, h − a',
  fillAndStroke('(0, 0) (0.5w, 0.23h) (0, 0.46h) Z (0.5w, 0.23h) (w, 0) (w, 0.46h) Z'),
  stroke('M(0.5w, 0.23h) L(0.5w, 0.5h)'),
  solid('(0.3w, 0.5h) (0.7w, 0.5h) (0.5w, 0.75h) Z'),
  solid('M(0.3w, h) L(0.5w, 0.75h) L(0.7w, h)'),
);

export class qzShapePidIntBlockBleedValve extends drawnShape({
  defaults: { actuator: 'none', ...colors },
  // The gate's middle is at 0.23 of the body. For h = 100 that is 23.53 + 0.23 · 76.47 = 41.12,
  // and the stem ends at 0.7 · 58.74 = 41.12.
  lengths: ({ actuator }, _, h) => ({ a: actuator === 'none' ? 0 : 0.2353 * h, b: 0.5874 * h }),
  paint: [roundJoin, when(hasActuator, actuatorBack), blockAndBleed, shadowOff, when(hasActuator, actuatorFront)],
  points: '[0, a + 0.23(h − a)] [w, a + 0.23(h − a)] (0.5, 1)',
  properties: { actuator: choices('Actuator', actuatorNames) },
}) {}

/**
 * The zigzag starts at the upper middle, where the third pipe joins.
 */
export class qzShapePidAutoRecircValve extends drawnShape({
  defaults: colors,
  paint: [
    roundJoin,
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    stroke(`M(0.08w, 0.08h) L(0.08w, 0.92h) M(0.92w, 0.08h) L(0.92w, 0.92h) M(0.12w, 0.122h) L(0.8738w, 0.8837h)
      M(0.5w, 0) L(0.55w, 0.05h) L(0.45w, 0.15h) L(0.55w, 0.25h) L(0.45w, 0.35h) L(0.55w, 0.45h) L(0.49w, 0.5h)`),
    solid('(0.8257w, 0.7695h) (0.8797w, 0.888h) (0.79w, 0.8651h) Z'),
  ],
  points: '(0, 0.5) (1, 0.5) (0.5, 0)',
}) {}
