import type { ShapeEntry } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import type { IconSet } from './iconSet';

/** Ends before the name of the shape. The label stands below the icon. */
export const ICON_STYLE =
  'sketch=0;pointerEvents=1;shadow=0;dashed=0;html=1;strokeColor=none;labelPosition=center;verticalLabelPosition=bottom;' +
  'verticalAlign=top;align=center;outlineConnect=0;aspect=fixed;';

/** The entries for the stencils of a set, in the colour of the set. */
export const createIcons = ({ set, colour, icons, side }: IconSet, words: string): ShapeEntry[] =>
  readTitledIcons(icons).map(({ title, name }) => {
    const packageName = `qzgraph.${set.replaceAll('/', '.')}`;
    return {
      title,
      style: `${ICON_STYLE}fillColor=${colour};shape=${packageName}.${name};`,
      size: [side, side],
      tags: [packageName, name, words],
    };
  });
