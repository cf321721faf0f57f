/*
 * Registers a palette of issue cards, board columns, a sprint list and status labels. A card is a
 * template whose style carries the type, priority and status of the issue; columns and the sprint
 * hold such cards as children. The places given to these cards are those that the stack layout of
 * their container arrives at, so margins, spacing and places have to be changed together. The
 * module exports nothing: importing it runs the registration.
 */
import { type CellsEntry, registerPalettes, text, type VertexTemplate } from '../editor/sidebar';
import { composed, part } from './parts/interfaceParts';

const WORDS = 'atlassian jira';
/**
 * Also the size of cards in a column, whose width of 210 less the side margins of 5 and 5 leaves
 * 200.
 */
const SIZE = [200, 50] as const;

/**
 * With dropTarget=0 a card doesn't take in what is dropped on it, so the column around it does.
 * The closing semicolon is needed because card appends further keys.
 */
const CARD =
  'html=1;whiteSpace=wrap;shape=qzgraph.atlassian.issue;strokeColor=#A8ADB0;fillColor=#EEEEEE;fontSize=12;' +
  'verticalAlign=top;align=left;spacingTop=20;spacingLeft=4;dropTarget=0;';
/** Columns and lists of cards keep these in a row, and become longer for more of them. */
const LIST =
  'container=1;collapsible=0;childLayout=stackLayout;horizontalStack=0;marginTop=30;marginLeft=5;marginRight=5;marginBottom=5;';

interface Issue {
  type: string;
  priority?: string;
  status?: string;
}

/** A card with the text of the issue; its number is a cell of its own. */
const card = (
  { type, priority = 'major', status = 'todo' }: Issue,
  at: [number, number] = [0, 0],
  size: readonly [number, number] = SIZE,
): VertexTemplate => ({
  ...part(`${CARD}issueType=${type};issuePriority=${priority};issueStatus=${status};`, at, size, 'Task description'),
  children: [
    {
      value: 'ID',
      style: 'text;html=1;align=left;verticalAlign=middle;spacingLeft=2;',
      anchor: [0, 0],
      offset: [20, 2],
      size: [60, 20],
      connectable: false,
    },
  ],
});

const issue = (title: string, words: string, values: Issue): CellsEntry => ({
  title,
  tags: `${WORDS} issue card ticket ${words}`,
  size: SIZE,
  cells: [card(values)],
});

const PANEL =
  'html=1;whiteSpace=wrap;rounded=1;absoluteArcSize=1;arcSize=6;fillColor=#F4F5F7;strokeColor=none;fontStyle=1;' +
  'verticalAlign=top;align=left;spacingLeft=8;';
/**
 * Three cards of 50 with gaps of 5 end at 30 + 160 = 190, which with the bottom margin of 5 still
 * fits into 200.
 */
const SPRINT = [410, 200] as const;
/**
 * The two cards of the first column end at 140; a third one would end at 200, so there is room for
 * a drop without growing.
 */
const COLUMN = [210, 250] as const;
const columns = [
  ['TO DO', 'todo', ['story', 'bug']],
  ['IN PROGRESS', 'inProgress', ['task']],
  ['DONE', 'done', ['improvement']],
] as const;

/**
 * The 60 is the card height of 50 plus stackSpacing=10, so the second card lies at 30 + 60 = 90.
 * The board passes multiples of 220 as x, which leaves gaps of 10: the third column starts at 440
 * and ends at 650, the width of the board.
 */
const column = ([name, status, types]: (typeof columns)[number], x: number): VertexTemplate => ({
  ...part(`${PANEL}fontSize=11;fontColor=#5E6C84;${LIST}stackSpacing=10;`, [x, 0], COLUMN, name),
  children: types.map((type, i) => card({ type, status }, [5, 30 + 60 * i])),
});

const lozenge = (title: string, value: string, fill: string, ink: string) => ({
  title,
  value,
  style: `html=1;rounded=1;absoluteArcSize=1;arcSize=6;strokeColor=none;fillColor=${fill};fontColor=${ink};fontSize=11;fontStyle=1;`,
  size: [90, 18] as const,
  tags: `${WORDS} lozenge status label badge`,
});

/**
 * The first column and the To Do lozenge have the same text, so a search for a cell by its value
 * can meet either.
 */
const entries = [
  issue('Story', 'user', { type: 'story', priority: 'blocker', status: 'inProgress' }),
  issue('Issue Task', 'work', { type: 'task' }),
  issue('Subtask', 'part', { type: 'subTask', priority: 'minor' }),
  issue('Feature', 'new', { type: 'feature' }),
  issue('Bug', 'error defect', { type: 'bug', priority: 'critical' }),
  issue('Technical Task', 'work', { type: 'techTask', status: 'inReview' }),
  issue('Epic', 'large', { type: 'epic' }),
  issue('Improvement', 'better', { type: 'improvement', status: 'done' }),
  issue('Issue Fault', 'error incident', { type: 'fault', priority: 'blocker' }),
  issue('Change Request', 'change', { type: 'change' }),
  issue('Access Request', 'right login', { type: 'access', priority: 'minor' }),
  issue('Purchase Request', 'buy', { type: 'purchase', priority: 'trivial' }),
  issue('IT Help Request', 'support desk', { type: 'itHelp' }),
  {
    title: 'Board Column',
    tags: `${WORDS} kanban scrum agile`,
    size: COLUMN,
    cells: [column(columns[0], 0)],
  },
  composed(
    'Scrum Board',
    `${WORDS} kanban agile sprint columns`,
    'group;html=1;',
    [650, 250],
    columns.map((values, i) => column(values, 220 * i)),
  ),
  {
    title: 'Sprint',
    tags: `${WORDS} backlog scrum agile list`,
    size: SPRINT,
    cells: [
      {
        ...part(`${PANEL}fontSize=13;fontColor=#172B4D;${LIST}stackSpacing=5;`, [0, 0], SPRINT, 'Sprint 1'),
        children: ['story', 'task', 'bug'].map((type, i) => card({ type }, [5, 30 + 55 * i], [400, 50])),
      },
    ],
  },
  lozenge('Status To Do', 'TO DO', '#DFE1E6', '#42526E'),
  lozenge('Status In Progress', 'IN PROGRESS', '#DEEBFF', '#0747A6'),
  lozenge('Status Done', 'DONE', '#E3FCEF', '#006644'),
];

registerPalettes({
  id: 'atlassian',
  operation: 'addAtlassianPalette',
  title: text('atlassian'),
  group: 'software',
  palettes: [
    {
      title: text('atlassian'),
      entries: () => entries,
      stencils: {
        file: 'atlassian/logos.xml',
        style: ';html=1;pointerEvents=1;strokeColor=none;fillColor=#0052CC;',
        scale: 0.5,
      },
    },
  ],
});
