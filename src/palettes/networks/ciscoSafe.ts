import { type Palette, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import { PEOPLE, safePalettes } from './ciscoSafeRows';
import { createIcons } from './icons';

const HEXAGON =
  'points=[[0,0.5,0],[0.125,0.25,0],[0.25,0,0],[0.5,0,0],[0.75,0,0],[0.875,0.25,0],[1,0.5,0],[0.875,0.75,0],' +
  '[0.75,1,0],[0.5,1,0],[0.125,0.75,0]];';
const BELOW = 'verticalLabelPosition=bottom;sketch=0;html=1;';
const COMPOSITE =
  `${BELOW}fillColor=#A153A0;strokeColor=#ffffff;verticalAlign=top;align=center;${HEXAGON}pointerEvents=1;` +
  'shape=qzgraph.cisco_safe.compositeIcon;resIcon=';
const PEOPLE_STYLE = `${BELOW}fillColor=#282828;strokeColor=none;verticalAlign=top;pointerEvents=1;align=center;shape=`;

/** What a design consists of stands on hexagons. */
const createDesign = (icons: string): ShapeEntry[] =>
  readTitledIcons(icons).map(({ title, name }) => ({
    title,
    style: `${COMPOSITE}qzgraph.cisco_safe.design.${name};`,
    size: [50, 43],
    tags: ['qzgraph.cisco_safe.design', name, 'cisco safe design'],
  }));

function createPeople(): ShapeEntry[] {
  const packageName = `qzgraph.${PEOPLE.set.replace('/', '.')}`;
  return PEOPLE.icons.map(([title, _icon, width, height], index) => ({
    title,
    style: `${PEOPLE_STYLE}${packageName}.icon${index + 1};`,
    size: [width * PEOPLE.side, height * PEOPLE.side],
    tags: [packageName, '', 'cisco safe people places things'],
  }));
}

const createPalette = (name: string, title: string, entries: () => readonly ShapeEntry[]): Palette => ({
  name,
  title: `Cisco Safe / ${title}`,
  operation: `addCiscoSafe${name.replaceAll(' ', '')}Palette`,
  entries,
});

const palettes = safePalettes.map(palette =>
  createPalette(palette.name, palette.name, () =>
    palette.name === 'Design'
      ? createDesign(palette.icons)
      : createIcons(palette, `cisco safe ${palette.name.toLowerCase()}`),
  ),
);
palettes.splice(5, 0, createPalette(PEOPLE.name, 'People, Places, Things Icons', createPeople));

registerPalettes({
  id: 'cisco_safe',
  operation: 'addCiscoSafePalette',
  title: 'Cisco Safe',
  group: 'networking',
  palettes,
});
