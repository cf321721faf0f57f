/*
 * Describes SysML figures as data: packages, blocks with ports, item flows, single ports and
 * constraint figures, all registered under one family. The classes add no methods; each passes
 * drawnShape a list of paint steps written in terms of w and h. Steps are painted in the order of
 * the list, so a body comes before the ports and arrows that lie on it. Style values pick variants
 * through when and choose, and the properties offer those values.
 */
import {
  BOX,
  CORNERS_AND_SIDES,
  choices,
  choose,
  drawnShape,
  fillAndStroke,
  registerFamily,
  type Step,
  shadowOff,
  stroke,
  when,
  within,
} from '../../editor/shapes/drawing';
import { arrows, MIDDLES, nameTab, roundBody } from './parts';

/**
 * The key labelX has to match the one in the defaults and in nameTab, which reads the end of the
 * tab from it. The tab is cut to the shape's width: 90 in a shape 60 wide ends at 60. At 20 or
 * less no tab is drawn.
 */
const tabWidth = { labelX: { dispName: 'Tab Width', type: 'int', min: 0, defVal: 90 } };

/** A frame with a tab for the kind of diagram. */
export class qzShapeSysMLPackage extends drawnShape({
  defaults: { labelX: '90' },
  paint: [fillAndStroke(BOX), shadowOff, nameTab('labelX', { isFilled: false })],
  points: CORNERS_AND_SIDES,
  properties: tabWidth,
}) {}

/** A package whose tab hides what lies below it. */
export class qzShapeSysMLPackage2 extends drawnShape({
  defaults: { labelX: '90' },
  paint: [fillAndStroke(BOX), shadowOff, nameTab('labelX')],
  properties: tabWidth,
}) {}

/**
 * Fractions of the size, set on the edges of a body that runs from 0.05w to 0.95w: at a width of
 * 200 the sides are at 10 and 190.
 */
const blockPoints = `(0.05, 0) (0.25, 0) (0.5, 0) (0.75, 0) (0.95, 0) (0.95, 0.25) (0.95, 0.75)
  (0.95, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0.05, 1) (0.05, 0.75) (0.05, 0.25)`;

/** Blocks leave room for the halves of ports that stand out on their sides. */
export class qzShapeSysMLPortOne extends drawnShape({
  paint: [fillAndStroke('rect(0.05w, 0, 0.9w, h)')],
  points: blockPoints,
}) {}

export class qzShapeSysMLPortTwo extends qzShapeSysMLPortOne {}

/** With ports on the left only. */
export class qzShapeSysMLPortFour extends drawnShape({
  paint: [fillAndStroke('rect(0.05w, 0, 0.95w, h)')],
  points: `(0.05, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75)
    (1, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0.05, 1) (0.05, 0.75) (0.05, 0.25)`,
}) {}

/**
 * The body runs from 0.07w to 0.93w and the ports are 0.14w wide, so the body's edge passes
 * through their middle. At a width of 100 the left ports cover 0 to 14 around the edge at 7.
 */
export class qzShapeSysMLPortThree extends drawnShape({
  paint: [
    fillAndStroke(`rect(0.07w, 0, 0.86w, h) rect(0, 0.125h, 0.14w, 0.25h) rect(0, 0.625h, 0.14w, 0.25h)
      rect(0.86w, 0.375h, 0.14w, 0.25h)`),
    within('0.01w, 0.2h, 0.11w, 0.1h', stroke(arrows.right)),
    within('0.02w, 0.7h, 0.11w, 0.1h', stroke(arrows.left)),
    within('0.88w, 0.45h, 0.1w, 0.1h', stroke(arrows.both)),
  ],
}) {}

/** A block with a port on one side, through which something flows in or out. */
const flow = (body: string, port: string, glyph: string, inwards: string, outwards: string): readonly Step[] => [
  fillAndStroke(`rect(${body})`),
  shadowOff,
  fillAndStroke(`rect(${port})`),
  within(glyph, choose('flowType', { in: [stroke(inwards)], out: [stroke(outwards)] })),
];
const { up, down, left, right } = arrows;
/**
 * The body gives up 10 on the side of the port, so the 20 × 20 port sits half inside it. For "w"
 * and a height of 100 the port covers 0 to 20 across and 40 to 60 down, and the body starts at 10.
 * Inwards depends on the side: down at the top, right at the left.
 */
const flows: Readonly<Record<string, readonly Step[]>> = {
  n: flow('0, 10, w, h − 10', '0.5w − 10, 0, 20, 20', '0.5w − 5, 2, 10, 16', down, up),
  s: flow('0, 0, w, h − 10', '0.5w − 10, h − 20, 20, 20', '0.5w − 5, h − 18, 10, 16', up, down),
  w: flow('10, 0, w − 10, h', '0, 0.5h − 10, 20, 20', '2, 0.5h − 5, 16, 10', right, left),
  e: flow('0, 0, w − 10, h', 'w − 20, 0.5h − 10, 20, 20', 'w − 18, 0.5h − 5, 16, 10', left, right),
};

/**
 * Only the style's value is put into lower case, so the keys of flows must stay lower case: "N"
 * finds "n". The default "none" matches no side, so none of these steps runs. A flowType of "none"
 * has no arrow in flow, which leaves a plain port.
 */
export class qzShapeSysMLItemFlow extends drawnShape({
  defaults: { flowDir: 'none', flowType: 'none' },
  // The sides may be written in capital letters.
  paint: Object.entries(flows).map(([side, steps]) =>
    when(({ values }) => String(values['flowDir']).toLowerCase() === side, ...steps),
  ),
  properties: {
    flowDir: choices('Port Side', { none: 'None', n: 'Top', e: 'Right', s: 'Bottom', w: 'Left' }),
    flowType: choices('Flow', { none: 'None', in: 'Input', out: 'Output' }),
  },
}) {}

/**
 * The bar from 0.03w to 0.13w is centred on the body's left edge at 0.08w, and the three small
 * ports are centred on the bar's left edge at 0.03w.
 */
export class qzShapeSysMLNestedPort extends drawnShape({
  paint: [
    fillAndStroke(`rect(0.08w, 0, 0.92w, h) rect(0.03w, 0.1h, 0.1w, 0.8h)
      rect(0, 0.15h, 0.06w, 0.16h) rect(0, 0.42h, 0.06w, 0.16h) rect(0, 0.69h, 0.06w, 0.16h)`),
  ],
}) {}

/** An arrow head with a stem behind it. */
const flowSigns = {
  flowN: 'M(0.25w, 0.5h) L(0.5w, 0.25h) L(0.75w, 0.5h) M(0.5w, 0.25h) L(0.5w, 0.75h)',
  flowE: 'M(0.5w, 0.25h) L(0.75w, 0.5h) L(0.5w, 0.75h) M(0.75w, 0.5h) L(0.25w, 0.5h)',
  flowS: 'M(0.25w, 0.5h) L(0.5w, 0.75h) L(0.75w, 0.5h) M(0.5w, 0.75h) L(0.5w, 0.25h)',
  flowW: 'M(0.5w, 0.25h) L(0.25w, 0.5h) L(0.5w, 0.75h) M(0.25w, 0.5h) L(0.75w, 0.5h)',
  doubleH: 'M(0.6w, 0.25h) L(0.85w, 0.5h) L(0.6w, 0.75h) M(0.4w, 0.25h) L(0.15w, 0.5h) L(0.4w, 0.75h)',
  doubleV: 'M(0.25w, 0.6h) L(0.5w, 0.85h) L(0.75w, 0.6h) M(0.25w, 0.4h) L(0.5w, 0.15h) L(0.75w, 0.4h)',
};

/**
 * The keys of flowSigns double as style values, so a new sign needs the same key in the choices
 * below. "empty" has no sign and leaves the bare box. defVal comes after the spread so that it
 * replaces any value from choices.
 */
export class qzShapeSysMLPort extends drawnShape({
  defaults: { sysMLPortType: 'empty' },
  paint: [
    fillAndStroke('rect(0, 0, w, h)'),
    choose(
      'sysMLPortType',
      Object.fromEntries(Object.entries(flowSigns).map(([type, outline]) => [type, [stroke(outline)]])),
    ),
  ],
  points: MIDDLES,
  properties: {
    sysMLPortType: {
      ...choices('Port Type', {
        empty: 'Empty',
        flowN: 'Flow Up',
        flowE: 'Flow Right',
        flowS: 'Flow Down',
        flowW: 'Flow Left',
        doubleH: 'Double Horizontal',
        doubleV: 'Double Vertical',
      }),
      defVal: undefined,
    },
  },
}) {}

/** Two parameters on the left, for which a low shape has no room. */
const parameters = (first: string, second: string): readonly Step[] => [
  shadowOff,
  when(({ lengths }) => lengths.h > 60, stroke(`rect(0, ${first}, 20, 20) rect(0, ${second}, 20, 20)`)),
];

/**
 * Subtracting 10 centres the 20 high boxes on the quarter lines: at a height of 100 they start at
 * 15 and 65.
 */
export class qzShapeSysMLParametricDiagram extends drawnShape({
  paint: [roundBody(), ...parameters('0.25h − 10', '0.75h − 10')],
}) {}

/**
 * Here the boxes keep fixed distances from the top, 50 and 80, however high the shape grows.
 */
export class qzShapeSysMLConstraintProperty extends drawnShape({
  paint: [fillAndStroke(BOX), ...parameters('50', '80')],
}) {}

registerFamily('qzgraph.sysml', {
  package: qzShapeSysMLPackage,
  package2: qzShapeSysMLPackage2,
  port1: qzShapeSysMLPortOne,
  port2: qzShapeSysMLPortTwo,
  port3: qzShapeSysMLPortThree,
  port4: qzShapeSysMLPortFour,
  itemFlow: qzShapeSysMLItemFlow,
  nestedPort: qzShapeSysMLNestedPort,
  port: qzShapeSysMLPort,
  paramDgm: qzShapeSysMLParametricDiagram,
  consProp: qzShapeSysMLConstraintProperty,
});
