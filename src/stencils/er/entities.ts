/*
 * Describes the figures of entity-relationship diagrams as data for drawnShape. A description can
 * give default style values, a function that turns the size of the cell into named lengths, and
 * the steps that paint with these lengths in formulas such as '0.5w'. The steps share one canvas,
 * so a fill or font that is set holds for the steps after it, and texts come after the figure
 * beneath them. registerFamily at the end makes the classes known by name.
 */
import {
  BOX,
  choices,
  choose,
  drawnShape,
  each,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  getTextWidth,
  registerFamily,
  roundBox,
  SIDE_POINTS,
  type Step,
  setFill,
  shadowOff,
  stroke,
  textOf,
  within,
  write,
} from '../../editor/shapes/drawing';

/** The texts that the shapes write themselves, beside the label of the cell. */
const texts = { textColor: '#666666', fontSize: 17 };
const textProperties = { buttonText: 'Text', textColor: { dispName: 'Text Color', type: 'color' } };

/** Small cells are drawn in a size in which their parts can be told apart. */
const atLeast = (size: number) => (_: unknown, w: number, h: number) => ({
  w: Math.max(w, size),
  h: Math.max(h, size),
});

/**
 * Goes after the figure, whose fill would otherwise cover the text. The shadow is switched off
 * first so that the text casts none.
 */
const title: Step[] = [shadowOff, font('fontSize', 'textColor'), write(textOf('buttonText'), '(0.5w, 0.5h)')];

/**
 * The keys are values of buttonStyle and have to match the keys given to choose; the words are
 * what the user reads.
 */
const styles = (labels: Record<string, string>) => choices('Style', labels);
const boxStyles = styles({ round: 'Round', rect: 'Square', dblFrame: 'Double' });

/**
 * The radius 10 returns in the arcs that qzShapeEREntityExt spells out, so they have to change
 * together.
 */
const round = fillAndStrokeRound(10);
const rect = fillAndStroke(BOX);

/** A rectangle with another one in it, a tenth of its smaller side further inside. */
const doubleBox: Step[] = [
  setFill('fillColor'),
  rect,
  each(
    ({ lengths: { w, h } }) => [{ i: 0.1 * Math.min(w, h) }],
    stroke('(i, i) (w − i, i) (w − i, h − i) (i, h − i) Z'),
  ),
];
const box = { round: [round], rect: [rect], dblFrame: doubleBox };

/**
 * An ellipse and a rhombus touch their bounds in these four places alone; a line to a point such
 * as (0.25, 0) would end beside the outline.
 */
const corners = '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)';

export class qzShapeEREntity extends drawnShape({
  defaults: { ...texts, buttonText: 'Entity', buttonStyle: 'round', fillColor: '#ffffff' },
  lengths: atLeast(20),
  paint: [choose('buttonStyle', box), ...title],
  points: SIDE_POINTS,
  properties: { ...textProperties, buttonStyle: boxStyles },
}) {}

export class qzShapeERAttribute extends drawnShape({
  defaults: { ...texts, buttonText: 'Entity', buttonStyle: 'simple', fillColor: '#666666' },
  // The inset comes from the raised size: 100 × 60 gives i = 6 and an inner ellipse of 88 × 48,
  // while 10 × 10 is drawn as 20 × 20 with i = 2.
  lengths: (_, w, h) => ({ ...atLeast(20)(_, w, h), i: 0.1 * Math.max(20, Math.min(w, h)) }),
  paint: [
    choose('buttonStyle', {
      simple: [fillAndStroke('ellipse(0, 0, w, h)')],
      dblFrame: [setFill('fillColor'), fillAndStroke('ellipse(0, 0, w, h)'), stroke('ellipse(i, i, w − 2i, h − 2i)')],
    }),
    ...title,
  ],
  points: corners,
  properties: { ...textProperties, buttonStyle: styles({ simple: 'Single', dblFrame: 'Double' }) },
}) {}

/**
 * The inner rhombus is measured in shares of both sides, which keeps its lines parallel to the
 * outer ones: at 100 × 60 its tips lie 10 and 6 further inside.
 */
export class qzShapeERHas extends drawnShape({
  defaults: { ...texts, buttonText: 'Entity', buttonStyle: 'rhombus', fillColor: '#666666' },
  lengths: atLeast(20),
  paint: [
    choose('buttonStyle', {
      rhombus: [fillAndStroke('(0, 0.5h) (0.5w, 0) (w, 0.5h) (0.5w, h) Z')],
      dblFrame: [
        setFill('fillColor'),
        fillAndStroke('(0, 0.5h) (0.5w, 0) (w, 0.5h) (0.5w, h) Z'),
        stroke('(0.1w, 0.5h) (0.5w, 0.1h) (0.9w, 0.5h) (0.5w, 0.9h) Z'),
      ],
    }),
    ...title,
  ],
  points: corners,
  properties: { ...textProperties, buttonStyle: styles({ rhombus: 'Single', dblFrame: 'Double' }) },
}) {}

/**
 * The connection points are the places where the six curves meet, so they lie on the outline.
 * Whoever moves the end of a curve has to move its point too.
 */
export class qzShapeERCloud extends drawnShape({
  defaults: { ...texts, buttonText: 'Entity' },
  lengths: atLeast(20),
  paint: [
    fillAndStroke(`M(0.25w, 0.25h) C(0.05w, 0.25h, 0, 0.5h, 0.16w, 0.55h) C(0, 0.66h, 0.18w, 0.9h, 0.31w, 0.8h)
      C(0.4w, h, 0.7w, h, 0.8w, 0.8h) C(w, 0.8h, w, 0.6h, 0.875w, 0.5h) C(w, 0.3h, 0.8w, 0.1h, 0.625w, 0.2h)
      C(0.5w, 0.05h, 0.3w, 0.05h, 0.25w, 0.25h) Z`),
    ...title,
  ],
  points: '(0.25, 0.25) (0.625, 0.2) (0.875, 0.5) (0.8, 0.8) (0.31, 0.8) (0.16, 0.55)',
  properties: textProperties,
}) {}

/**
 * A comma separates wherever it stands, so a single text cannot contain one. An empty list still
 * gives one empty text, which takes up a row.
 */
const split = (list: string): string[] => list.split(',');

/** An entity with its attributes below a title. */
export class qzShapeEREntityExt extends drawnShape({
  defaults: {
    buttonText: 'Entity',
    subText: '+ attribute 1,+ attribute 2,+ attribute 3',
    fontSize: 17,
    buttonStyle: 'round',
    fillColor2: '#ffffff',
    strokeColor: '#666666',
  },
  lengths: ({ subText, fontSize }, w, h) => {
    const attributes = split(subText);
    // The height of a row. With the default font it is 1.25 × 17 = 21.25, so a title and three
    // attributes need 4 × 21.25 = 85.
    const b = 1.25 * fontSize;
    // Rows are written from x = 5, so the 10 added below leaves 5 units on both sides of the
    // longest attribute.
    const widest = Math.max(...attributes.map(text => getTextWidth(text, fontSize)));
    return { b, w: Math.max(w, 20, widest + 10), h: Math.max(h, 20, (attributes.length + 1) * b) };
  },
  paint: [
    choose('buttonStyle', {
      round: [
        round,
        shadowOff,
        fill('M(0, 10) A(10, 10, 0, 0, 1 → 10, 0) L(w − 10, 0) A(10, 10, 0, 0, 1 → w, 10) L(w, b) L(0, b) Z'),
        setFill('fillColor2'),
        fill('M(w, b) L(w, h − 10) A(10, 10, 0, 0, 1 → w − 10, h) L(10, h) A(10, 10, 0, 0, 1 → 0, h − 10) L(0, b) Z'),
        stroke(roundBox('0', '0', 'w', 'h', '10')),
      ],
      rect: [
        rect,
        shadowOff,
        fill('(0, 0) (w, 0) (w, b) (0, b) Z'),
        setFill('fillColor2'),
        fill('(0, b) (w, b) (w, h) (0, h) Z'),
        stroke(BOX),
      ],
    }),
    shadowOff,
    font('fontSize', 'fillColor2'),
    write(textOf('buttonText'), '(0.5w, 0.5b)'),
    font('fontSize', 'strokeColor'),
    each(
      ({ values, lengths: { b } }) => split(values.subText).map((text, i) => ({ text, y: (i + 1.5) * b })),
      write(textOf('text'), '(5, y)', 'left'),
    ),
  ],
  points: SIDE_POINTS,
  properties: {
    buttonText: 'Text',
    subText: 'Attributes',
    buttonStyle: styles({ round: 'Round', rect: 'Square' }),
    fillColor2: { dispName: 'Inside Fill Color', type: 'color' },
  },
}) {}

/** A type with a box for its subtypes. */
export class qzShapeERHierarchy extends drawnShape({
  defaults: { ...texts, buttonText: 'main', subText: 'sub', buttonStyle: 'round', fillColor: '#666666' },
  // Places the inner box of the double style past the second line of doubleBox, which lies at a
  // tenth: at 100 × 60 that is 9 against 6.
  lengths: (_, w, h) => ({ ...atLeast(20)(_, w, h), i: 0.15 * Math.max(20, Math.min(w, h)) }),
  paint: [
    choose('buttonStyle', {
      round: [round, within('0.5w, 10, 0.5w − 10, h − 20', round)],
      rect: [rect, within('0.5w, 10, 0.5w − 10, h − 20', rect)],
      dblFrame: [...doubleBox, within('0.5w, i, 0.5w − i, h − 2i', ...doubleBox)],
    }),
    shadowOff,
    font('fontSize', 'textColor'),
    // Two lines of each text, above and below the middle
    each(
      ({ values }) => {
        const [s, type, subtype] = [values.fontSize / 2, split(values.buttonText), split(values.subText)];
        // Half a font size up and down sets the lines one font size apart. Only two parts of a
        // text are used: 'a,b,c' loses c, and 'main' has nothing for the lower line.
        return [-s, s].map((line, i) => ({ line, type: type[i], subtype: subtype[i] }));
      },
      write(textOf('type'), '(0.25w, 0.5h + line)'),
      write(textOf('subtype'), '(0.7w, 0.5h + line)'),
    ),
  ],
  points: SIDE_POINTS,
  properties: { ...textProperties, subText: 'Subtype', buttonStyle: boxStyles },
}) {}

/**
 * The fold measures 20 units at any size, hence the least size of 40. Points in square brackets
 * are lengths, not shares, so they stay at the ends of the fold: for a width of 200 the first is
 * at 180.
 */
export class qzShapeERNote extends drawnShape({
  defaults: { ...texts, buttonText: 'Entity', fillColor2: '#ffffff' },
  lengths: atLeast(40),
  paint: [
    fillAndStroke('(0, 0) (w − 20, 0) (w, 20) (w, h) (0, h) Z'),
    shadowOff,
    setFill('fillColor2'),
    fillAndStroke('(w − 20, 0) (w, 20) (w − 20, 20) Z'),
    ...title,
  ],
  points: '(0, 0) (0.25, 0) (0.5, 0) [w − 20, 0] [w, 20] (1, 0.5) (1, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0, 0.5)',
  properties: { ...textProperties, fillColor2: { dispName: 'Fold Color', type: 'color' } },
}) {}

/** The invisible part of a composite entity that holds a text and takes clicks. */
export class qzShapeERAnchor extends drawnShape({
  paint: [setFill('none'), fill('rect(0, 0, w, h)')],
}) {}

registerFamily('qzgraph.er', {
  entity: qzShapeEREntity,
  attribute: qzShapeERAttribute,
  has: qzShapeERHas,
  cloud: qzShapeERCloud,
  entityExt: qzShapeEREntityExt,
  hierarchy: qzShapeERHierarchy,
  note: qzShapeERNote,
  anchor: qzShapeERAnchor,
});
