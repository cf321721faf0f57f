/*
 * Describes the drawings of the signs as lists of steps in fractions of `w` and `h`, so one figure
 * serves a whole cell as well as a small corner. Steps run in order on one canvas: later ones
 * cover earlier ones, and a fill, width or dash stays set for the steps after it. Outlines that
 * other modules combine differently are kept as separate path strings. A few figures read
 * `isCorner`, which inCorner sets, to pick their line width.
 */
import { BOX, dash, each, fill, fillAndStroke, type Step, setFill, stroke, within } from '../../editor/shapes/drawing';

/**
 * The signs of the elements. They fill their cell, or a small box in the corner of a labelled element. Shapes that
 * draw them have `ink` among their defaults.
 */
export const ink = { strokeColor: '#000000', strokeWidth: 1 };

/** Fills what follows with the colour of the lines; with none where the cell has no lines. */
export const inked: Step = pen => setFill(pen.shape.state && !pen.shape.stroke ? 'none' : 'strokeColor')(pen);

/** Arrows that stand out; in the corner of an element they would cover what is below them. */
const boldLines: Step = ({ c, values }) => {
  // With a strokeWidth of 2 this gives 3 in a corner and 6 elsewhere. The width stays set, so
  // figures draw their thin lines before this step.
  c.setStrokeWidth((values.isCorner ? 1.5 : 3) * values.strokeWidth);
  c.setLineCap('round');
};

/**
 * Outside a corner the width is 2 whatever the style says. It comes after the spokes in the
 * driver, so only the rim is affected.
 */
const rimLines: Step = ({ c, values }) => c.setStrokeWidth(values.isCorner ? values.strokeWidth : 2);

/**
 * The lower side is two arcs around 0.85h. With radius 0.35 and half a chord of 0.25, each departs
 * by 0.35 − √(0.35² − 0.25²) ≈ 0.105: the right one rises to 0.745h and the left one sinks to
 * 0.955h, where `sheetPoints` has its points.
 */
export const WAVE = `M(0, 0) L(w, 0) L(w, 0.85h) A(0.35w, 0.35h, 0, 0, 0 → 0.5w, 0.85h)
  A(0.35w, 0.35h, 0, 0, 1 → 0, 0.85h) Z`;
/**
 * Both slanted sides shift by a quarter of the width, on which `slantedPoints` relies.
 */
export const SLANTED = '(0.25w, 0) (w, 0) (0.75w, h) (0, h) Z';

/** Lines through the middle of a wheel and its hub. */
export const spokes = [
  stroke(`M(0, 0.5h) L(w, 0.5h) M(0.5w, 0) L(0.5w, h) M(0.145w, 0.145h) L(0.855w, 0.855h)
    M(0.145w, 0.855h) L(0.855w, 0.145h)`),
  inked,
  fillAndStroke('ellipse(0.35w, 0.35h, 0.3w, 0.3h)'),
];
/**
 * The rim has a radius of 0.4, while the spokes end 0.5 from the middle and stick out by 0.1. The
 * diagonal ends at 0.145 follow from this, as 0.355 × √2 ≈ 0.5.
 */
export const wheel = 'ellipse(0.1w, 0.1h, 0.8w, 0.8h)';

/**
 * The inner rings only; the outer circle is drawn before them. The fill stays in the line colour
 * afterwards, so these steps go last.
 */
export const bullseye = [
  stroke('ellipse(0.15w, 0.15h, 0.7w, 0.7h)'),
  inked,
  fillAndStroke('ellipse(0.3w, 0.3h, 0.4w, 0.4h)'),
];

/**
 * The corners lie 0.05 inside because the sides bulge: a radius of 2.3 over a chord of 0.9 swells
 * by about 0.045, which keeps the arcs just within the cell.
 */
export const BULGING_BOX = `M(0.05w, 0.05h) A(2.3w, 2.3h, 0, 0, 1 → 0.95w, 0.05h) A(2.3w, 2.3h, 0, 0, 1 → 0.95w, 0.95h)
  A(2.3w, 2.3h, 0, 0, 1 → 0.05w, 0.95h) A(2.3w, 2.3h, 0, 0, 1 → 0.05w, 0.05h) Z`;
export const exclamationMark = [
  inked,
  fill('(0.45w, 0.7h) (0.42w, 0.15h) (0.58w, 0.15h) (0.55w, 0.7h) Z ellipse(0.45w, 0.75h, 0.1w, 0.1h)'),
];

/**
 * Two half ellipses with a gap of 0.1w between their straight sides. Opposite sweeps make them
 * bulge away from each other, up to the sides of the cell.
 */
export const HALVES = `M(0.55w, 0) A(0.45w, 0.5h, 0, 0, 1 → 0.55w, h) Z
  M(0.45w, 0) A(0.45w, 0.5h, 0, 0, 0 → 0.45w, h) Z`;

/** The round ends of these bars are narrower where the cell is. */
const withEnds = (...steps: Step[]): Step =>
  each(({ lengths: { w, h } }) => [{ r: Math.min(0.5 * w, 0.5 * h) }], ...steps);

/** A gear with eight teeth and an open hub; all lengths are fractions of the cell's size. */
const gear = (x: number, y: number, rx: number, ry: number): string => {
  // `turn` is an angle in radians and `size` a share of the radius. The fixed number of decimals
  // keeps exponents such as 1e-17 out of the path.
  const at = (turn: number, size: number): string =>
    `(${(x + rx * size * Math.cos(turn)).toFixed(4)}w, ${(y + ry * size * Math.sin(turn)).toFixed(4)}h)`;
  // Four points make a tooth: two at its foot, at 0.76 of the radius, and two at its tip. Teeth
  // are π/4 ≈ 0.785 apart and 0.52 wide at the foot, which leaves a gap of about 0.265.
  const corners = Array.from({ length: 8 }, (_, i) => {
    const turn = (i * Math.PI) / 4;
    return [at(turn - 0.26, 0.76), at(turn - 0.15, 1), at(turn + 0.15, 1), at(turn + 0.26, 0.76)];
  }).flat();
  // The hub takes two half arcs, since an arc that ends where it starts draws nothing. Its sweep
  // of 0 runs against the direction of the teeth, so under the nonzero fill rule the two cancel
  // out and the hub stays a hole.
  const [hx, hy] = [0.46 * rx, 0.46 * ry];
  const hub = `A(${hx}w, ${hy}h, 0, 0, 0 →`;
  return `M${corners.join(' L')} Z M(${x - hx}w, ${y}h) ${hub} ${x + hx}w, ${y}h) ${hub} ${x - hx}w, ${y}h) Z`;
};

/**
 * The halves mirror each other around 0.5w, as 0.1524 and 0.8476 add up to 1, so a change to one
 * side needs its counterpart on the other.
 */
const PIN = `M(0.5w, 0) C(0.224w, 0, 0, 0.134h, 0, 0.3001h) C(0, 0.4h, 0.07w, 0.475h, 0.1524w, 0.5485h)
  C(0.29w, 0.67h, 0.43w, 0.83h, 0.5w, h) C(0.57w, 0.83h, 0.71w, 0.67h, 0.8476w, 0.5485h)
  C(0.93w, 0.475h, w, 0.4h, w, 0.3001h) C(w, 0.134h, 0.776w, 0, 0.5w, 0) Z`;

/** A pin whose sides are bent inwards. */
export const slimPin = within(
  '3, 0, w − 6, h',
  stroke(`M(0.5w, h) A(0.1775w, 0.3h, 0, 0, 0 → 0.345w, 0.7h) A(0.538w, 0.364h, 0, 0, 1 → 0.5w, 0)
    A(0.538w, 0.364h, 0, 0, 1 → 0.655w, 0.7h) A(0.1775w, 0.3h, 0, 0, 0 → 0.5w, h) Z`),
);

/**
 * Begins with its own M, so it can be drawn alone or appended to another path.
 */
const chevrons = 'M(0.2w, 0) L(0, 0.5h) L(0.2w, h) M(0.8w, 0) L(w, 0.5h) L(0.8w, h)';
/**
 * Works only inside `withEnds`, which supplies `r`; a size of 20 by 12 gives 6. The path is left
 * open at (0, h) for the caller to shape the left end, with a pointed notch or a round one.
 */
const halfNotched = 'M(0, 0) L(w − r, 0) A(r, 0.5h, 0, 0, 1 → w − r, h) L(0, h)';

/**
 * The keys are the names that `elementTypes` refers to; `satisfies` checks the steps yet keeps
 * these keys in the type. The order within a figure matters: the chevrons of `path` come before
 * `dash` and stay solid, whereas `grouping` starts with it and is dashed throughout. The screen of
 * `device` is painted after the foot and covers its upper edge. In `collaboration` the left
 * ellipse is stroked once more so that its line lies on top. In `course` the centre dot comes last
 * because `inked` changes the fill.
 */
export const figures = {
  component: [
    fillAndStroke('rect(0.25w, 0, 0.75w, h)'),
    fillAndStroke('rect(0, 0.25h, 0.5w, 0.15h) rect(0, 0.6h, 0.5w, 0.15h)'),
  ],
  collaboration: [fillAndStroke('ellipse(0, 0, 0.6w, h) ellipse(0.4w, 0, 0.6w, h)'), stroke('ellipse(0, 0, 0.6w, h)')],
  contract: [fillAndStroke(BOX), stroke('M(0, 0.2h) L(w, 0.2h) M(0, 0.8h) L(w, 0.8h)')],
  interface: [stroke('M(0, 0.5h) L(0.5w, 0.5h)'), fillAndStroke('ellipse(0.5w, 0, 0.5w, h)')],
  socket: [stroke('M(0, 0.5h) L(0.5w, 0.5h) M(w, 0) A(0.5w, 0.5h, 0, 0, 0 → w, h)')],
  facility: [
    fillAndStroke(`(0, h) (0, 0) (0.13w, 0) (0.13w, 0.7h) (0.42w, 0.55h) (0.42w, 0.7h) (0.71w, 0.55h) (0.71w, 0.7h)
      (w, 0.55h) (w, h) Z`),
  ],
  function: [fillAndStroke('(0, 0.2h) (0.5w, 0) (w, 0.2h) (w, h) (0.5w, 0.8h) (0, h) Z')],
  gap: [fillAndStroke('ellipse(0.15w, 0, 0.7w, h)'), stroke('M(0, 0.4h) L(w, 0.4h) M(0, 0.6h) L(w, 0.6h)')],
  interaction: [fillAndStroke(HALVES)],
  location: [within('3, 0, w − 6, h', fillAndStroke(PIN))],
  service: [
    withEnds(fillAndStroke('M(r, 0) L(w − r, 0) A(r, 0.5h, 0, 0, 1 → w − r, h) L(r, h) A(r, 0.5h, 0, 0, 1 → r, 0) Z')),
  ],
  equipment: [fillAndStroke(`${gear(0.725, 0.26, 0.275, 0.26)} ${gear(0.355, 0.665, 0.355, 0.335)}`)],
  event: [withEnds(fillAndStroke(`${halfNotched} L(r, 0.5h) Z`))],
  roundEvent: [withEnds(fillAndStroke(`${halfNotched} A(r, 0.5h, 0, 0, 0 → 0, 0) Z`))],
  node: [
    fillAndStroke(`(0, 0.25h) (0.25w, 0) (w, 0) (w, 0.75h) (0.75w, h) (0, h) Z
      M(0, 0.25h) L(0.75w, 0.25h) L(0.75w, h) M(w, 0) L(0.75w, 0.25h)`),
  ],
  network: [
    within(
      '0, 2, w, h − 4',
      stroke('(0.4w, 0.2h) (0.85w, 0.2h) (0.6w, 0.8h) (0.15w, 0.8h) Z'),
      inked,
      fill(`ellipse(0.25w, 0, 0.3w, 0.4h) ellipse(0.7w, 0, 0.3w, 0.4h) ellipse(0, 0.6h, 0.3w, 0.4h)
        ellipse(0.45w, 0.6h, 0.3w, 0.4h)`),
    ),
  ],
  connection: [stroke(`M(0, 0.5h) L(w, 0.5h) ${chevrons}`)],
  actor: [
    fillAndStroke('ellipse(0.2w, 0, 0.6w, 0.3h)'),
    stroke('M(0.5w, 0.3h) L(0.5w, 0.75h) M(0, 0.45h) L(w, 0.45h) M(0, h) L(0.5w, 0.75h) L(w, h)'),
  ],
  assessment: [fillAndStroke('ellipse(0.2w, 0, 0.8w, 0.8h)'), stroke('M(0, h) L(0.32w, 0.68h)')],
  goal: [fillAndStroke('ellipse(0, 0, w, h)'), ...bullseye],
  grouping: [
    dash,
    fillAndStroke('(0, 0) (0.65w, 0) (0.65w, 0.25h) (w, 0.25h) (w, h) (0, h) Z'),
    stroke('M(0, 0.25h) L(0.65w, 0.25h)'),
  ],
  outcome: [
    fillAndStroke('ellipse(0, 0.2h, 0.8w, 0.8h)'),
    stroke('ellipse(0.15w, 0.35h, 0.5w, 0.5h) ellipse(0.3w, 0.5h, 0.2w, 0.2h)'),
    boldLines,
    stroke(`M(0.4w, 0.6h) L(0.9w, 0.1h) M(0.42w, 0.4h) L(0.4w, 0.6h) L(0.6w, 0.58h)
      M(0.8w, 0) L(0.75w, 0.25h) L(w, 0.2h)`),
  ],
  role: [
    fillAndStroke('M(0.8w, 0) L(0.2w, 0) A(0.2w, 0.5h, 0, 0, 0 → 0.2w, h) L(0.8w, h)'),
    fillAndStroke('ellipse(0.6w, 0, 0.4w, h)'),
  ],
  passive: [fillAndStroke(BOX), stroke('M(0, 0.2h) L(w, 0.2h)')],
  plateau: [inked, fill('rect(0.4w, 0, 0.6w, 0.2h) rect(0.2w, 0.4h, 0.6w, 0.2h) rect(0, 0.8h, 0.6w, 0.2h)')],
  process: [fillAndStroke('(0, 0.3h) (0.6w, 0.3h) (0.6w, 0) (w, 0.5h) (0.6w, h) (0.6w, 0.7h) (0, 0.7h) Z')],
  product: [fillAndStroke(BOX), stroke('M(0, 0.2h) L(0.5w, 0.2h) L(0.5w, 0)')],
  deliverable: [fillAndStroke(WAVE)],
  device: [
    fillAndStroke('(0.1w, 0.88h) (0, h) (w, h) (0.9w, 0.88h) Z'),
    fillAndStroke('roundrect(0, 0, w, 0.88h, 0.05w, 0.05h)'),
  ],
  driver: [...spokes, rimLines, stroke(wheel)],
  principle: [fillAndStroke(BULGING_BOX), ...exclamationMark],
  requirement: [fillAndStroke(SLANTED)],
  representation: [fillAndStroke(WAVE), stroke('M(0, 0.2h) L(w, 0.2h)')],
  constraint: [fillAndStroke(SLANTED), stroke('M(0.45w, 0) L(0.2w, h)')],
  resource: [
    fillAndStroke(`M(0.19w, 0.34h) L(0.19w, 0.65h) M(0.35w, 0.34h) L(0.35w, 0.65h) M(0.51w, 0.34h) L(0.51w, 0.65h)
      M(0.91w, 0.4h) L(0.97w, 0.4h) Q(w, 0.4h, w, 0.43h) L(w, 0.57h) Q(w, 0.6h, 0.97w, 0.6h) L(0.91w, 0.6h)
      M(0.07w, 0.2h) L(0.84w, 0.2h) Q(0.91w, 0.2h, 0.91w, 0.28h) L(0.91w, 0.71h) Q(0.91w, 0.79h, 0.84w, 0.79h)
      L(0.07w, 0.79h) Q(0, 0.79h, 0, 0.71h) L(0, 0.28h) Q(0, 0.2h, 0.07w, 0.2h) Z`),
  ],
  capability: [
    fillAndStroke(`(w, 0) (w, h) (0, h) (0, 0.67h) (0.33w, 0.67h) (0.33w, 0.33h) (0.67w, 0.33h) (0.67w, 0) Z
      M(0.67w, 0.33h) L(w, 0.33h) M(0.33w, 0.67h) L(w, 0.67h) M(0.33w, 0.67h) L(0.33w, h) M(0.67w, 0.33h) L(0.67w, h)`),
  ],
  course: [
    fillAndStroke('ellipse(0.4w, 0, 0.6w, 0.6h)'),
    stroke('ellipse(0.5w, 0.1h, 0.4w, 0.4h)'),
    boldLines,
    stroke('M(0, h) A(0.7w, 0.7h, 0, 0, 1 → 0.41w, 0.56h) M(0.14w, 0.54h) L(0.41w, 0.56h) L(0.3w, 0.78h)'),
    inked,
    fill('ellipse(0.6w, 0.2h, 0.2w, 0.2h)'),
  ],
  material: [
    fillAndStroke(`(0, 0.5h) (0.25w, 0) (0.75w, 0) (w, 0.5h) (0.75w, h) (0.25w, h) Z
      M(0.15w, 0.5h) L(0.31w, 0.2h) M(0.69w, 0.2h) L(0.85w, 0.5h) M(0.68w, 0.8h) L(0.32w, 0.8h)`),
  ],
  meaning: [
    fillAndStroke(`M(0.2w, 0.35h) C(0.2w, 0, 0.55w, −0.05h, 0.6w, 0.18h) C(0.8w, 0.02h, w, 0.2h, 0.9w, 0.42h)
      C(1.05w, 0.6h, 0.92w, 0.9h, 0.72w, 0.78h) C(0.65w, 1.05h, 0.35w, 1.02h, 0.32w, 0.82h)
      C(0.1w, 0.95h, −0.06w, 0.7h, 0.08w, 0.58h) C(−0.05w, 0.45h, 0.05w, 0.28h, 0.2w, 0.35h) Z`),
  ],
  distribution: [
    fillAndStroke('(0.1w, 0.25h) (0.9w, 0.25h) (w, 0.5h) (0.9w, 0.75h) (0.1w, 0.75h) (0, 0.5h)'),
    stroke(chevrons),
  ],
  systemSoftware: [fillAndStroke('ellipse(0.2w, 0, 0.8w, 0.8h) ellipse(0, 0.2h, 0.8w, 0.8h)')],
  artifact: [
    fillAndStroke('(0, 0) (0.7w, 0) (w, 0.22h) (w, h) (0, h) Z'),
    stroke('M(0.7w, 0) L(0.7w, 0.22h) L(w, 0.22h)'),
  ],
  path: [stroke(chevrons), dash, stroke('M(0, 0.5h) L(w, 0.5h)')],
  value: [fillAndStroke('ellipse(0, 0, w, h)')],
  valueStream: [fillAndStroke('(0, 0) (0.75w, 0) (w, 0.5h) (0.75w, h) (0, h) (0.25w, 0.5h) Z')],
  workPackage: [
    stroke(`M(0.733w, 0.7765h) L(0.3308w, 0.7765h) C(0.167w, 0.7765h, 0.034w, 0.6h, 0.034w, 0.3939h)
      C(0.034w, 0.19h, 0.167w, 0.0381h, 0.3308w, 0.0381h) C(0.494w, 0.0381h, 0.6267w, 0.19h, 0.6267w, 0.3939h)
      C(0.6267w, 0.51h, 0.57w, 0.615h, 0.4776w, 0.6743h)`),
    inked,
    fillAndStroke('(0.7247w, 0.908h) (0.7247w, 0.6418h) (0.9147w, 0.7749h) Z'),
  ],
} satisfies Record<string, readonly Step[]>;
