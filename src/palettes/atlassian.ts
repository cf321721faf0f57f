import { type CellsEntry, registerPalettes, text, type VertexTemplate } from '../editor/sidebar';
import { composed, label, part } from './parts/interfaceParts';

const WORDS = 'atlassian jira';
const SIZE = [200, 50] as const;

const CARD =
  'html=1;whiteSpace=wrap;shape=qzgraph.atlassian.issue;strokeColor=#A8ADB0;fillColor=#EEEEEE;fontSize=12;' +
  'verticalAlign=top;align=left;spacingTop=20;spacingLeft=4;';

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
      offset: [20, 0],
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

const COLUMN = [210, 250] as const;
const columns = [
  ['TO DO', 'todo', ['story', 'bug']],
  ['IN PROGRESS', 'inProgress', ['task']],
  ['DONE', 'done', ['improvement']],
] as const;

const column = ([name, status, types]: (typeof columns)[number], x: number): VertexTemplate => ({
  ...part(
    'html=1;whiteSpace=wrap;rounded=1;absoluteArcSize=1;arcSize=6;fillColor=#F4F5F7;strokeColor=none;fontColor=#5E6C84;' +
      'fontSize=11;fontStyle=1;verticalAlign=top;align=left;spacingLeft=8;container=1;collapsible=0;recursiveResize=0;',
    [x, 0],
    COLUMN,
    name,
  ),
  children: types.map((type, i) => card({ type, status }, [5, 30 + 60 * i])),
});

const lozenge = (title: string, value: string, fill: string, ink: string) => ({
  title,
  value,
  style: `html=1;rounded=1;absoluteArcSize=1;arcSize=6;strokeColor=none;fillColor=${fill};fontColor=${ink};fontSize=11;fontStyle=1;`,
  size: [90, 18] as const,
  tags: `${WORDS} lozenge status label badge`,
});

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
  composed(
    'Sprint',
    `${WORDS} backlog scrum agile list`,
    'html=1;whiteSpace=wrap;rounded=1;absoluteArcSize=1;arcSize=6;fillColor=#F4F5F7;strokeColor=none;',
    [410, 200],
    [
      label('Sprint 1', [10, 5], [200, 20], 'fontStyle=1;fontSize=13;fontColor=#172B4D;'),
      ...['story', 'task', 'bug'].map((type, i) => card({ type }, [5, 30 + 55 * i], [400, 50])),
    ],
  ),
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
