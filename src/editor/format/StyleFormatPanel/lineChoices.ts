import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';

/** An entry of a menu of pictures: null removes a key, keys that aren't named stay as they are. */
export interface LineChoice {
  /** Resource key of the tooltip, and the number of those that share it. */
  label: string;
  number?: number;
  /** Resource key of the name that also says what only the picture tells beside the label. */
  fullName?: string;
  style: Record<string, string | null>;
  sprite?: string;
}

/** How the line is broken. */
export const patterns: LineChoice[] = [
  { label: 'solid', style: { dashed: null, dashPattern: null } },
  { label: 'dashed', number: 1, style: { dashed: '1', dashPattern: null } },
  { label: 'dashed', number: 2, style: { dashed: '1', dashPattern: '8 8' } },
  { label: 'dashed', number: 3, style: { dashed: '1', dashPattern: '12 12' } },
  { label: 'dotted', number: 1, style: { dashed: '1', dashPattern: '1 1' } },
  { label: 'dotted', number: 2, style: { dashed: '1', dashPattern: '1 2' } },
  { label: 'dotted', number: 3, style: { dashed: '1', dashPattern: '1 4' } },
];

/** The sizes belong to the shape that an edge had. */
const shape = (name: string | null): LineChoice['style'] => ({
  shape: name,
  startSize: null,
  endSize: null,
  width: null,
});

export const lineShapes: LineChoice[] = [
  { label: 'line', sprite: 'connection', style: shape(null) },
  { label: 'doubleLine', sprite: 'linkedge', style: shape('link') },
  { label: 'arrow', sprite: 'arrow', style: shape('flexArrow') },
  { label: 'simpleArrow', sprite: 'simplearrow', style: shape('arrow') },
];

const route = (edgeStyle: string | null, more: LineChoice['style'] = {}): LineChoice['style'] => ({
  edgeStyle,
  curved: null,
  [qzConstants.STYLE_NOEDGESTYLE]: null,
  ...more,
});

export const edgeRoutes: LineChoice[] = [
  { label: 'straight', sprite: 'straight', style: route(null) },
  { label: 'orthogonal', sprite: 'orthogonal', style: route('orthogonalEdgeStyle') },
  { label: 'vertical', sprite: 'horizontalelbow', style: route('elbowEdgeStyle', { elbow: null }) },
  { label: 'horizontal', sprite: 'verticalelbow', style: route('elbowEdgeStyle', { elbow: 'vertical' }) },
  {
    label: 'isometric',
    fullName: 'verticalIsometric',
    sprite: 'horizontalisometric',
    style: route('isometricEdgeStyle', { elbow: null }),
  },
  {
    label: 'isometric',
    fullName: 'horizontalIsometric',
    sprite: 'verticalisometric',
    style: route('isometricEdgeStyle', { elbow: 'vertical' }),
  },
  { label: 'curved', sprite: 'curved', style: route('orthogonalEdgeStyle', { curved: '1' }) },
  { label: 'entityRelation', sprite: 'entity', style: route('entityRelationEdgeStyle') },
];

/** The ends of lines: the marker, its name, and whether it comes filled, empty or both ways. */
export const markers: [marker: string, name: string, fills: string[]][] = [
  ['none', 'None', ['0']],
  ['classic', 'Arrow', ['1', '0']],
  ['classicThin', 'Thin Arrow', ['1', '0']],
  ['open', 'Open Arrow', ['0']],
  ['openThin', 'Thin Open Arrow', ['0']],
  ['openAsync', 'Half Open Arrow', ['0']],
  ['block', 'Triangle', ['1', '0']],
  ['blockThin', 'Thin Triangle', ['1', '0']],
  ['async', 'Half Triangle', ['1', '0']],
  ['doubleBlock', 'Double Triangle', ['1', '0']],
  ['oval', 'Circle', ['1', '0']],
  ['diamond', 'Diamond', ['1', '0']],
  ['diamondThin', 'Thin Diamond', ['1', '0']],
  ['box', 'Box', ['0']],
  ['halfCircle', 'Half Circle', ['0']],
  ['circle', 'Circle at Point', ['0']],
  ['circlePlus', 'Circle with Plus', ['0']],
  ['cross', 'Cross', ['0']],
  ['dash', 'Slash', ['0']],
  ['baseDash', 'Bar', ['0']],
  ['ERone', 'One', ['0']],
  ['ERmandOne', 'Exactly One', ['0']],
  ['ERmany', 'Many', ['0']],
  ['ERoneToMany', 'One to Many', ['0']],
  ['ERzeroToOne', 'Zero to One', ['0']],
  ['ERzeroToMany', 'Zero to Many', ['0']],
];

/** What a key means that a style doesn't have. Some styles say so themselves. */
const defaults: StyleMap = { curved: 0, dashed: 0, elbow: 'horizontal', edgeStyle: 'none', noEdgeStyle: 0 };

/** The choice that a style agrees with, or the first one. */
export const findChoice = (choices: LineChoice[], style: StyleMap, keys: string[]): LineChoice => {
  const getValue = (values: StyleMap, key: string): string => String(values[key] ?? defaults[key] ?? '');
  const isLike = (choice: LineChoice, key: string): boolean =>
    !(key in choice.style) || getValue(style, key) === getValue(choice.style, key);
  return choices.find(choice => keys.every(key => isLike(choice, key))) ?? choices[0];
};
