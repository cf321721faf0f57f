/*
 * Draws an issue card on top of a rectangle shape, with up to three signs picked by style values.
 * The tables give each sign a name, a colour and outlines; mapSigns turns them into paint steps
 * when the module loads, and choose selects among these steps by the style. The same tables supply
 * the property choices, so a new entry shows up both in the drawing and in the menu.
 */
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import {
  bold,
  choices,
  choose,
  drawnShape,
  each,
  fill,
  font,
  getTextWidth,
  registerFamily,
  type Step,
  setFill,
  setLineWidth,
  setStroke,
  stroke,
  within,
  write,
} from '../../editor/shapes/drawing';

/** The card of an issue in a tracker, with signs for its type, its priority and its status. */

/** Signs are drawn in a square of this size. */
const SIGN = 16;

interface Sign {
  /**
   * Label in the property choices; for a status it is also the text on the card, in capitals.
   */
  name: string;
  /**
   * Background of types and statuses, but the colour of the lines themselves for a priority that
   * has lines.
   */
  color: string;
  /** White lines on the colour. */
  lines?: string;
  /** White areas. */
  areas?: string;
}

/**
 * The keys are the values of the style's issueType, so renaming one leaves existing cards without
 * their sign. Coordinates count from 0 to 16, the square set by SIGN.
 */
const types: Record<string, Sign> = {
  story: { name: 'Story', color: '#57a836', areas: '(5, 4) (11, 4) (11, 12.5) (8, 9.5) (5, 12.5) Z' },
  task: { name: 'Task', color: '#3f9fdb', lines: 'M(4.5, 8.5) L(7, 11) L(11.5, 5.5)' },
  subTask: {
    name: 'Sub-Task',
    color: '#3f9fdb',
    lines: 'M(9.5, 4.5) L(4.5, 4.5) L(4.5, 9.5) M(7.5, 7.5) L(11.5, 7.5) L(11.5, 11.5) L(7.5, 11.5) Z',
  },
  feature: { name: 'Feature', color: '#57a836', lines: 'M(8, 4) L(8, 12) M(4, 8) L(12, 8)' },
  bug: { name: 'Bug', color: '#e2483d', areas: 'ellipse(4.5, 4.5, 7, 7)' },
  techTask: {
    name: 'Tech Task',
    color: '#5d6b84',
    lines: 'M(6, 5) L(3.5, 8) L(6, 11) M(10, 5) L(12.5, 8) L(10, 11)',
  },
  epic: {
    name: 'Epic',
    color: '#8f4ee0',
    areas: '(9.2, 2.8) (4.8, 8.8) (7.6, 8.8) (6.8, 13.2) (11.2, 7.2) (8.4, 7.2) Z',
  },
  improvement: {
    name: 'Improvement',
    color: '#57a836',
    lines: 'M(8, 12) L(8, 4.5) M(4.8, 7.5) L(8, 4.3) L(11.2, 7.5)',
  },
  fault: { name: 'Fault', color: '#e2483d', lines: 'M(8, 4) L(8, 8.8) M(8, 11) L(8, 12)' },
  change: {
    name: 'Change',
    color: '#1f9eb5',
    lines: 'M(4, 6) L(12, 6) L(9.8, 3.8) M(12, 10) L(4, 10) L(6.2, 12.2)',
  },
  access: {
    name: 'Access',
    color: '#e88b2d',
    lines: 'M(7.5, 8) A(2, 2, 0, 1, 0 → 7.5, 8.1) M(7.5, 8) L(12.5, 8) L(12.5, 10.5) M(10.3, 8) L(10.3, 10)',
  },
  purchase: {
    name: 'Purchase',
    color: '#4a6785',
    lines: 'M(3, 4) L(4.8, 4) L(6, 9.2) L(11.2, 9.2) L(12.5, 5.5) L(5.2, 5.5)',
    areas: 'ellipse(5.6, 10.8, 2, 2) ellipse(9.8, 10.8, 2, 2)',
  },
  itHelp: {
    name: 'IT Help',
    color: '#3f9fdb',
    lines: 'M(5.8, 6.2) A(2.2, 2.2, 0, 1, 1 → 8, 8.4) L(8, 9.6) M(8, 11.4) L(8, 12.2)',
  },
};

/**
 * A priority without lines, as the first one here, gets a disc with a bar from drawPriority.
 */
const priorities: Record<string, Sign> = {
  blocker: { name: 'Blocker', color: '#c9372c' },
  critical: { name: 'Critical', color: '#e2483d', lines: 'M(4, 7.5) L(8, 3.5) L(12, 7.5) M(4, 12) L(8, 8) L(12, 12)' },
  major: { name: 'Major', color: '#e88b2d', lines: 'M(4, 10) L(8, 6) L(12, 10)' },
  minor: { name: 'Minor', color: '#57a836', lines: 'M(4, 6) L(8, 10) L(12, 6)' },
  trivial: { name: 'Trivial', color: '#7a869a', lines: 'M(4, 4) L(8, 8) L(12, 4) M(4, 8.5) L(8, 12.5) L(12, 8.5)' },
};

const statuses: Record<string, Sign> = {
  todo: { name: 'TODO', color: '#5d6b84' },
  inProgress: { name: 'In Progress', color: '#1868db' },
  inReview: { name: 'In Review', color: '#8f4ee0' },
  done: { name: 'Done', color: '#3d8b26' },
};

const roundEnds: Step = ({ c }) => {
  c.setLineCap('round');
  c.setLineJoin('round');
};

const mapSigns = (
  signs: Record<string, Sign>,
  toSteps: (sign: Sign) => readonly Step[],
): Record<string, readonly Step[]> =>
  Object.fromEntries(Object.entries(signs).map(([value, sign]) => [value, toSteps(sign)]));

/**
 * The tile must come first, as the white parts lie on it. The lines take the white stroke that the
 * foreground list sets beforehand, since only the fill is set here.
 */
const drawType = ({ color, lines = '', areas = '' }: Sign): Step[] => [
  setFill(color),
  fill(`roundrect(0, 0, ${SIGN}, ${SIGN}, 2)`),
  setFill('#ffffff'),
  fill(areas),
  stroke(lines),
];

/**
 * Lines are drawn in the sign's own colour, without a tile. The other form is a disc from 1 to 15
 * with a white bar from 4 to 12, both centred on 8.
 */
const drawPriority = ({ color, lines }: Sign): Step[] =>
  lines
    ? [setStroke(color), stroke(lines)]
    : [setFill(color), fill('ellipse(1, 1, 14, 14)'), setFill('#ffffff'), fill('rect(4, 6.75, 8, 2.5)')];

/**
 * Used both to measure the text and to write it; with two different sizes the label would no
 * longer fit its text.
 */
const STATUS_SIZE = 8;

/**
 * The width is measured inside each, while painting, and 12 is added for 6 on either side. A text
 * 30 wide gives t = 42: the label runs from w − 66 to w − 24, 4 short of the priority sign, and
 * the text is placed at its middle, w − 45. Its centre at a height of 12 is also that of the two
 * signs.
 */
const drawStatus = ({ name, color }: Sign): Step[] => {
  const text = name.toUpperCase();
  return [
    each(
      () => [{ t: getTextWidth(text, STATUS_SIZE) + 12 }],
      setFill(color),
      fill('roundrect(w − 24 − t, 5, t, 14, 3)'),
      font(STATUS_SIZE, '#ffffff'),
      bold,
      write(text, '(w − 24 − 0.5t, 12)'),
    ),
  ];
};

/**
 * defVal has to follow the spread to override any default that choices may set.
 */
const signChoices = (dispName: string, signs: Record<string, Sign>) => ({
  ...choices(dispName, Object.fromEntries(Object.entries(signs).map(([val, { name }]) => [val, name]))),
  defVal: undefined,
});

/**
 * Line ends, width and white stroke are set before the signs, which rely on them. The type sits 4
 * from the left and the priority 4 from the right; the status label grows leftwards from the
 * priority, so a long one needs a wider card.
 */
export class qzAtlassianJiraIssue extends drawnShape(
  {
    defaults: { issueType: '', issuePriority: '', issueStatus: '' },
    foreground: [
      roundEnds,
      setLineWidth(1.6),
      setStroke('#ffffff'),
      within(`4, 4, ${SIGN}, ${SIGN}`, choose('issueType', mapSigns(types, drawType))),
      choose('issueStatus', mapSigns(statuses, drawStatus)),
      within(`w − 20, 4, ${SIGN}, ${SIGN}`, choose('issuePriority', mapSigns(priorities, drawPriority))),
    ],
    properties: {
      issueType: signChoices('Issue Type', types),
      issuePriority: signChoices('Issue Priority', priorities),
      issueStatus: signChoices('Issue Status', statuses),
    },
  },
  qzRectangleShape,
) {
  dx = 0.5;
}

registerFamily('qzgraph.atlassian', { issue: qzAtlassianJiraIssue });
