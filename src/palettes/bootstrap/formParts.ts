import type { CellsEntry, VertexTemplate } from '../../editor/sidebar';
import { arrow, type Box, cell, entry, pinned, shaped } from './style';

/** The parts of forms: [text, style, box] is one of them. */
export type Row = readonly [text: string, style: string, box: Box, ...parts: VertexTemplate[]];

/** A form is a number of cells without one around them. */
export const form = (
  title: string,
  tags: string,
  size: readonly [number, number],
  ...rows: readonly Row[]
): CellsEntry => entry(title, `bootstrap ${tags}`, size, ...rows.map(row => cell(...row)));

export const LABEL = 'fillColor=none;strokeColor=none;align=left;fontSize=14;';
export const DARK_LABEL = `${LABEL}fontColor=#212529;`;
export const HELP = 'fillColor=none;strokeColor=none;align=left;spacing=2;fontSize=12;fontColor=#999999;';

const field = (colors: string, rest = 'spacing=15;fontSize=14;'): string =>
  shaped('rrect', `rSize=5;${colors}align=left;${rest}fontColor=#6C767D;`);
export const INPUT = field('fillColor=none;strokeColor=#999999;');
export const WHITE_INPUT = field('fillColor=#ffffff;strokeColor=#999999;');
export const DISABLED_INPUT = field('fillColor=#E9ECEF;strokeColor=#CED4DA;');
export const SELECT = field('fillColor=#ffffff;strokeColor=#CED4DA;');
export const indentedInput = field('fillColor=#ffffff;strokeColor=#999999;', 'spacingLeft=50;fontSize=14;');

export const SUBMIT = shaped(
  'rrect',
  'rSize=5;fillColor=#0085FC;strokeColor=none;align=center;fontSize=14;fontColor=#FFFFFF;',
);
export const INLINE_SUBMIT = shaped(
  'rrect',
  'rSize=5;fillColor=#0085FC;strokeColor=none;align=center;spacing=15;fontSize=14;fontColor=#ffffff;',
);

interface Check {
  isChecked?: boolean;
  stroke?: string;
  /** The colour of the text beside the sign. */
  font?: string;
  /** A border that stands where that of disabled ones does. */
  pale?: string;
  style?: string;
}

const GREY = '#6C767D';

const check =
  (shape: string) =>
  ({ isChecked = false, stroke, font, pale, style = '' }: Check = {}): string =>
    shaped(
      shape,
      'labelPosition=right;verticalLabelPosition=middle;align=left;verticalAlign=middle;gradientColor=#DEDEDE;' +
        `fillColor=#EDEDED;${stroke ? `strokeColor=${stroke};` : ''}checked=${isChecked ? 1 : 0};` +
        `${pale ? `strokeColor=${pale};` : ''}spacing=5;${font ? `fontColor=${font};` : ''}` +
        `checkedFill=#0085FC;checkedStroke=#ffffff;${style}`,
    );
export const checkbox = check('checkbox2');
export const radio = check('radioButton2');
export const DISABLED: Check = { font: GREY };
export const BORDERED: Check = { stroke: '#A6A6A6' };

/** What shows that a field has a list. */
export const selectArrows = (style = ''): VertexTemplate[] => [
  pinned('', arrow('south', '#343A40') + style, [1, 0.5], [-17, 1, 7, 3]),
  pinned('', arrow('north', '#343A40') + style, [1, 0.5], [-17, -4, 7, 3]),
];

/** A part at one end of a field, which is as high as that. */
export const addOn = (side: 'left' | 'right', { stroke = 'inherit', fill = '#E9ECEF' } = {}): string =>
  shaped(
    `${side}Button`,
    `strokeColor=${stroke};gradientColor=inherit;fontColor=inherit;fillColor=${fill};rSize=5;perimeter=none;` +
      'whiteSpace=wrap;resizeHeight=1;fontSize=14;',
  );
export const BUTTON = { stroke: '#6C757D', fill: 'inherit' };
