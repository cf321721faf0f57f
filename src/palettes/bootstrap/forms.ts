/*
 * Builds the Bootstrap entries for whole forms and for input groups. A form is a flat list of
 * rows, each with a text, a style, a box and optional parts, and form turns them into cells placed
 * by absolute coordinates; nothing is laid out automatically, so moving one row means moving those
 * below it. An input group is instead a single field 800 wide whose add-ons are pinned to its
 * ends. Rows that repeat a pattern are generated by flatMap from small tables, and variants of a
 * shared style come from replacing exact text in it.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { selects } from './dropdowns';
import {
  addOn,
  BORDERED,
  BUTTON,
  checkbox,
  DARK_LABEL,
  DISABLED,
  DISABLED_INPUT,
  form,
  HELP,
  INLINE_SUBMIT,
  INPUT,
  indentedInput,
  LABEL,
  type Row,
  radio,
  SELECT,
  SUBMIT,
  selectArrows,
  WHITE_INPUT,
} from './formParts';
import { arrow, type Box, EMAIL, pinned, shaped, single } from './style';

/**
 * Has no border, fill or spacing, so the value looks like plain text. Labels that should line up
 * with the text of a field append spacing=15; to it.
 */
const VALUE =
  'strokeColor=none;fillColor=none;fontColor=#777777;whiteSpace=wrap;align=left;verticalAlign=middle;fontStyle=0;fontSize=14;';
/**
 * Unlike VALUE this draws a border and a white fill, and its spacing is already included.
 */
const READ_ONLY = shaped(
  'rrect',
  'rSize=5;strokeColor=#999999;fillColor=#ffffff;fontColor=#777777;whiteSpace=wrap;align=left;verticalAlign=middle;' +
    'fontStyle=0;fontSize=14;spacing=15;',
);

/**
 * Draws the box as a plain rounded rectangle rather than with the shape behind checkbox, so it
 * carries no checked state.
 */
const LEGACY_CHECKBOX = shaped(
  'rrect',
  'rSize=2;fillColor=#EDEDED;strokeColor=#999999;align=left;fontSize=14;fontColor=#000000;labelPosition=right;' +
    'verticalLabelPosition=middle;verticalAlign=middle;spacingLeft=5;spacingTop=-2;gradientColor=#DEDEDE;',
);

/**
 * The box measures only the sign. The label is placed to the right of it by the style and lies
 * outside these 10 by 10, so the size of the form has to leave room for it.
 */
const sign = (x: number, y: number): Box => [x, y, 10, 10];
/**
 * Passed through the style option of a check, which puts it at the very end of the style string.
 */
const PLAIN = { style: 'sketch=0;' };

/**
 * checkbox and radio come from the same factory and share one type, so either can be passed. The
 * disabled sign sets pale and no stroke, so its style holds a single strokeColor.
 */
const inline = (check: typeof radio): Row[] => [
  ['1', check(), sign(0, 0)],
  ['2', check(), sign(50, 0)],
  ['(disabled)', check({ ...DISABLED, pale: '#D0D0D0' }), sign(100, 0)],
];

/** Signs in the horizontal form are darker. */
const DARK = { stroke: '#666666', font: '#212529', ...PLAIN };

/**
 * Each tuple holds the text, y, height and font size, and gives a label 200 wide with a field in
 * the remaining 600. The first one becomes two rows at y 0, 20 high, with fontSize=12. The
 * replacement works only while DARK_LABEL and INPUT both contain the exact text fontSize=14.
 */
const sizes = (
  [
    ['col-form-label-sm', 0, 20, 12],
    ['col-form-label', 35, 30, 14],
    ['col-form-label-lg', 80, 40, 16],
  ] as const
).flatMap(([text, y, height, size]): Row[] => [
  ['Email', DARK_LABEL.replace('fontSize=14', `fontSize=${size}`), [0, y, 200, height]],
  [text, INPUT.replace('fontSize=14', `fontSize=${size}`), [200, y, 600, height]],
]);

const OPTION = 'fillColor=none;strokeColor=none;align=left;fontSize=14;fontColor=#495057;';
/**
 * Measures the box from the top left corner of the field that holds the part; use pinned itself
 * for a part that should follow another edge.
 */
const inField = (text: string, style: string, box: Box, ...parts: VertexTemplate[]) =>
  pinned(text, style, [0, 0], box, ...parts);

/**
 * Made for a field 100 high, whose right edge it meets with an offset of -20 and a width of 20.
 * The lower arrow is pinned to the bottom, so at that height it lies at 87.5 to 92.5 and mirrors
 * the upper one at 7.5 to 12.5.
 */
const scrollBar = pinned(
  '',
  shaped('rightButton', 'rSize=5;fillColor=#F1F1F1;strokeColor=#999999;resizeHeight=1;'),
  [1, 0],
  [-20, 0, 20, 100],
  inField('', 'fillColor=#C1C1C1;strokeColor=none;', [2, 20, 16, 45]),
  inField('', arrow('north', '#C1C1C1'), [5, 7.5, 10, 5]),
  pinned('', arrow('south', '#505050'), [0, 1], [5, -12.5, 10, 5]),
);

/**
 * A label takes 40, a field 30 and a help text 30, which is why the password starts at 100. These
 * rows end at 170, and the form that spreads them places its own rows below that.
 */
const signIn: readonly Row[] = [
  ['Email address', LABEL, [0, 0, 260, 40]],
  ['', INPUT, [0, 40, 800, 30]],
  ["We'll never share your email with anyone else.", HELP, [0, 70, 260, 30]],
  ['Password', LABEL, [0, 100, 260, 40]],
  ['', INPUT, [0, 140, 800, 30]],
];

/** Further kinds of fields. */
const controls: readonly Row[] = [
  ['Email address', LABEL, [0, 0, 260, 40]],
  [EMAIL, INPUT, [0, 40, 800, 30]],
  ['Example select', LABEL, [0, 80, 260, 40]],
  ['1', WHITE_INPUT, [0, 120, 800, 30], ...selectArrows()],
  ['Example textarea', LABEL, [0, 160, 260, 40]],
  ['', INPUT, [0, 200, 800, 80]],
];

/** The address of somebody in columns of different widths. */
const grid = (['Email', 'Password', 'Address', 'City', 'State', 'Zip'] as const).flatMap((text, i): Row[] => {
  // Each line is x, y and width for the name with the same index, so both lists must keep their
  // order and length. A name without a line would throw when box is taken apart, as soon as the
  // module loads.
  const box = [
    [0, 0, 390],
    [410, 0, 390],
    [0, 80, 800],
    [0, 160, 390],
    [410, 160, 250],
    [680, 160, 120],
  ][i];
  // A label is at most 260 wide but never wider than its field: 390 gives 260, while the 120 of
  // Zip stays 120. The field follows 40 below the label, so the last ones end at 160 + 40 + 30 =
  // 230, the height of the form.
  const [x, y, width] = box;
  return [
    [text, DARK_LABEL, [x, y, Math.min(width, 260), 40]],
    [
      text === 'State' ? 'Choose...' : '',
      WHITE_INPUT,
      [x, y + 40, width, 30],
      ...(text === 'State' ? selectArrows() : []),
    ],
  ];
});

/**
 * Colours both the border of a field and the message below it, as RED does for a wrong value.
 */
const GREEN = '#33A64C';
const RED = '#DB2843';

/** What is right and wrong in a form. */
const validated = (
  [
    ['First name', 'Mark', GREEN, 'Looks good!'],
    ['Last name', 'Otto', GREEN, 'Looks good!'],
    ['City', '', RED, 'Please provide a valid city.'],
  ] as const
).flatMap(([name, value, colour, message], i): Row[] => {
  // Columns are 260 wide with a gap of 10, so the third starts at 540 and ends at 800, the width
  // of the form.
  const x = 270 * i;
  // The replaced texts have to match WHITE_INPUT and HELP exactly; otherwise the field and its
  // message keep their grey without any error.
  return [
    [name, DARK_LABEL, [x, 0, 260, 40]],
    [value, WHITE_INPUT.replace('strokeColor=#999999', `strokeColor=${colour}`), [x, 40, 260, 30]],
    [message, HELP.replace('fontColor=#999999', `fontColor=${colour}`), [x, 70, 260, 30]],
  ];
});

/**
 * The order here is the order in the palette, with the select fields from the dropdowns in the
 * middle. Where options are combined by spreading, later keys win, so isChecked and single colours
 * are written after a shared set such as DARK. In the last entry the options lie at y 30, 50 and
 * 70 and end at x 770, which keeps them clear of the scroll bar that begins at 780.
 */
export const forms = [
  form(
    'Form',
    'form',
    [800, 500],
    ...signIn,
    ['Check me out', LEGACY_CHECKBOX, sign(0, 190)],
    ['Sign in', SUBMIT, [0, 220, 70, 40]],
  ),
  form('Form with select and text area', 'form controls', [800, 280], ...controls),
  form(
    'File input form',
    'file input form',
    [190, 70],
    ['Example file input', LABEL, [0, 0, 150, 40]],
    ['Choose File', 'fillColor=#FEFEFE;strokeColor=#AAAAAA;fontSize=14;gradientColor=#F0F0F0;', [0, 40, 90, 30]],
    ['No file chosen', 'fillColor=none;strokeColor=none;align=left;fontSize=14;spacing=5;', [90, 40, 100, 30]],
  ),
  ...selects,
  form(
    'Readonly plain text',
    'readonly plain text',
    [800, 90],
    ['Email', `${VALUE}spacing=15;`, [0, 0, 150, 40]],
    [EMAIL, VALUE, [150, 0, 150, 40]],
    ['Password', `${VALUE}spacing=15;`, [0, 50, 150, 40]],
    ['', READ_ONLY, [150, 50, 650, 40]],
  ),
  form(
    'Readonly plain text',
    'readonly plain text',
    [485, 40],
    [EMAIL, VALUE, [0, 0, 150, 40]],
    ['Password', READ_ONLY, [150, 0, 200, 40]],
    [
      'Confirm identity',
      shaped(
        'rrect',
        'rSize=5;strokeColor=none;fillColor=#0085FC;fontColor=#ffffff;whiteSpace=wrap;align=center;verticalAlign=middle;' +
          'fontStyle=0;fontSize=14;spacing=14;',
      ),
      [360, 0, 125, 40],
    ],
  ),
  form(
    'Stacked checkboxes',
    'stacked checkboxes',
    [150, 30],
    ['Default checkbox', checkbox({ isChecked: true, ...PLAIN }), sign(0, 0)],
    ['Disabled checkbox', checkbox({ ...DISABLED, ...PLAIN }), sign(0, 20)],
  ),
  form(
    'Stacked radio buttons',
    'stacked radio buttons',
    [150, 50],
    ['Default radio', radio({ isChecked: true, ...PLAIN }), sign(0, 0)],
    ['Second default radio', radio(PLAIN), sign(0, 20)],
    ['Disabled radio', radio({ ...DISABLED, ...PLAIN }), sign(0, 40)],
  ),
  form('Inline checkboxes', 'inline checkboxes', [150, 10], ...inline(checkbox)),
  form('Inline radio buttons', 'inline radio buttons', [150, 10], ...inline(radio)),
  form(
    'Form groups',
    'form groups',
    [800, 150],
    ['Example label', DARK_LABEL, [0, 0, 260, 40]],
    ['Example input placeholder', INPUT, [0, 40, 800, 30]],
    ['Another label', DARK_LABEL, [0, 80, 260, 40]],
    ['Another input placeholder', INPUT, [0, 120, 800, 30]],
  ),
  form(
    'Form grid',
    'form grid',
    [800, 30],
    ['First name', INPUT, [0, 0, 390, 30]],
    ['Last name', INPUT, [410, 0, 390, 30]],
  ),
  form('Grid layout', 'grid layout', [800, 230], ...grid),
  form(
    'Horizontal form',
    'horizontal form',
    [800, 200],
    ['Email', DARK_LABEL, [0, 0, 200, 30]],
    ['', INPUT, [200, 0, 600, 30]],
    ['Password', DARK_LABEL, [0, 40, 200, 30]],
    ['', INPUT, [200, 40, 600, 30]],
    ['Radios', DARK_LABEL, [0, 80, 200, 30]],
    ['First radio', radio({ ...DARK, isChecked: true }), sign(200, 90)],
    ['Second radio', radio(DARK), sign(200, 110)],
    ['Third disabled radio', radio({ ...PLAIN, stroke: '#D2D2D2', font: '#7D868C' }), sign(200, 130)],
    ['Checkbox', DARK_LABEL, [0, 160, 200, 30]],
    ['Example checkbox', checkbox({ ...DARK, isChecked: true }), sign(200, 170)],
    ['Sign in', `${SUBMIT}sketch=0;`, [0, 200, 70, 40]],
  ),
  form('Horizontal form label sizing', 'horizontal form label sizing', [800, 110], ...sizes),
  form(
    'Inline form',
    'inline form',
    [590, 30],
    ['Jane Doe', WHITE_INPUT, [0, 0, 200, 30]],
    [
      'Username',
      indentedInput,
      [210, 0, 200, 30],
      inField(
        '@',
        shaped('leftButton', 'rSize=5;strokeColor=#999999;fillColor=#f0f0f0;whiteSpace=wrap;resizeHeight=1;'),
        [0, 0, 40, 30],
      ),
    ],
    ['Remember me', checkbox(BORDERED), sign(420, 10)],
    ['Submit', INLINE_SUBMIT, [530, 0, 60, 30]],
  ),
  form(
    'Inline form',
    'inline form',
    [340, 30],
    ['Choose...', WHITE_INPUT, [0, 0, 100, 30], ...selectArrows('sketch=0;')],
    ['Remember my preference', checkbox(BORDERED), sign(110, 10)],
    ['Submit', `${INLINE_SUBMIT}sketch=0;`, [280, 0, 60, 30]],
  ),
  form(
    'Help text',
    'help text',
    [800, 100],
    ['Password', LABEL, [0, 0, 260, 40]],
    ['', INPUT, [0, 40, 800, 30]],
    [
      'Your password must be 8-20 characters long, contain letters and numbers, and must not contain spaces, special characters, or emoji.',
      HELP,
      [0, 70, 260, 30],
    ],
  ),
  form(
    'Help text',
    'help text',
    [460, 40],
    ['Password', LABEL, [0, 0, 70, 40]],
    ['', INPUT, [80, 0, 200, 40]],
    ['Must be 8-20 characters long.', HELP, [290, 0, 170, 40]],
  ),
  form(
    'Help text',
    'help text',
    [800, 240],
    ['Disabled input', LABEL, [0, 0, 100, 30]],
    ['Disabled input', DISABLED_INPUT, [0, 30, 800, 40]],
    ['Disabled select menu', LABEL, [0, 80, 100, 30]],
    ['Disabled select', DISABLED_INPUT, [0, 110, 800, 40], selectArrows()[0]],
    ["Can't check this", checkbox({ ...BORDERED, ...DISABLED }), sign(0, 170)],
    ['Submit', INLINE_SUBMIT, [0, 200, 70, 40]],
  ),
  form('Form with validation', 'custom styles', [800, 100], ...validated),
  form('Select menu', 'select menu', [800, 40], ['Open this select menu', SELECT, [0, 0, 800, 40], ...selectArrows()]),
  form(
    'Form controls',
    'form controls',
    [800, 100],
    [
      '',
      INPUT,
      [0, 0, 800, 100],
      scrollBar,
      inField(
        'Open this select menu',
        'fillColor=#C8C8C8;strokeColor=none;align=left;fontSize=14;fontColor=#323232;',
        [10, 10, 760, 20],
      ),
      ...['One', 'Two', 'Three'].map((text, i) => inField(text, OPTION, [10, 30 + 20 * i, 760, 20])),
    ],
  ),
];

/** A field whose parts stand at its ends; the text begins after one at the left, or at the left end itself. */
const group = (
  title: string,
  tags: string,
  isLeading: boolean,
  height: number,
  text: string,
  ...parts: VertexTemplate[]
) =>
  single(
    title,
    `bootstrap ${tags}`,
    text,
    shaped(
      'rrect',
      'rSize=5;strokeColor=#CED4DA;html=1;whiteSpace=wrap;fillColor=#FFFFFF;fontColor=#7D868C;align=left;' +
        `${isLeading ? 'spacing=15;spacingLeft=40;' : 'spacingLeft=0;spacing=15;'}fontSize=14;`,
    ),
    [800, height],
    ...parts,
  );

/**
 * Writes the template out directly instead of going through pinned, and hangs further parts, such
 * as a centred sign, below the add-on. It sits at the origin and is 40 high, so it suits only
 * groups of that height.
 */
const plain = (text: string, width: number, ...parts: VertexTemplate[]): VertexTemplate => ({
  value: text,
  style: addOn('left'),
  at: [0, 0],
  size: [width, 40],
  children: parts,
});
/**
 * Half of the size of 10 is taken off in both directions, so in an add-on of 40 by 40 the sign
 * covers 15 to 25.
 */
const centred = (style: string) => pinned('', style, [0.5, 0.5], [-5, -5, 10, 10]);
/**
 * x is where the part begins, so a second one has to start where the first ends: '$' covers 0 to
 * 30 and '0.00' follows at 30.
 */
const atLeft = (text: string, x: number, width: number, style = addOn('left')) =>
  inField(text, style, [x, 0, width, 40]);
/**
 * The negative width as offset makes the part end flush with the right edge. The height is a
 * parameter because the file browser is 30 high where the other groups are 40.
 */
const atRight = (text: string, width: number, height: number, style: string) =>
  pinned(text, style, [1, 0], [-width, 0, width, height]);
/** Between others its corners are square. */
const between = (style: string): string => style.replace('shape=qzgraph.bootstrap.leftButton;', '');

/**
 * Two add-ons at the right are counted back from the edge: '0.00' takes the last 50, so '$' with
 * its width of 30 starts at -80. In the multiple input the unfilled part at the right is 370 wide
 * and starts at 430, which leaves 140 to 430 for the first input.
 */
export const inputGroups = [
  group('File browser', 'file browser', false, 30, 'Choose file', atRight('Browse', 70, 30, addOn('right'))),
  group('Basic input group', 'basic input group', true, 40, 'Username', atLeft('@', 0, 35)),
  group(
    'Input groupwith checkbox',
    'input group with checkbox',
    true,
    40,
    '',
    plain('', 40, centred(checkbox(BORDERED))),
  ),
  group(
    'Input group with radio button',
    'input group with radio button',
    true,
    40,
    '',
    plain('', 40, centred(radio(BORDERED))),
  ),
  group(
    'Multiple input',
    'multiple input',
    true,
    40,
    '',
    plain('First and last name', 140),
    atRight('', 370, 40, addOn('right', { fill: 'none' })),
  ),
  group(
    'Multiple addons',
    'multiple addons',
    true,
    40,
    '',
    atLeft('$', 0, 30),
    atLeft('0.00', 30, 50, between(addOn('left'))),
  ),
  group(
    'Multiple addons',
    'multiple addons',
    false,
    40,
    '',
    pinned('$', between(addOn('left')), [1, 0], [-80, 0, 30, 40]),
    atRight('0.00', 50, 40, addOn('right')),
  ),
  group('Button addon', 'button addon', true, 40, '', atLeft('Button', 0, 70, addOn('left', BUTTON))),
  group(
    'Button addon right',
    'button addon right',
    false,
    40,
    "Recipient's username",
    atRight('Button', 70, 40, addOn('right', BUTTON)),
  ),
];
