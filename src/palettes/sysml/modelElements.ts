/*
 * Builds the entries for packages, notes, views and the dependencies between model elements.
 * Simple symbols become flat entries with one vertex style or one edge style, whereas packages
 * with contents and the viewpoint are composed of nested cells. The small builders put the common
 * words in front of the tags and complete the styles, so the table at the end states just what
 * differs. The array is built once, when the module loads.
 */
import type { PaletteEntry, Size } from '../../editor/sidebar';
import { box, entry, link } from '../parts/cells';
import { blockEntry, CENTRED, divider, INHERIT, ITEM, NAME } from './styles';

/**
 * Put before the tags of every entry here, so these words are common to the whole palette.
 */
const WORDS = 'sysml model element';

/**
 * Ends with a semicolon so that more settings can follow, as Model does by appending folderSymbol.
 */
const FOLDER = 'shape=folder;tabWidth=40;tabHeight=14;tabPosition=left;html=1;whiteSpace=wrap;';
const SUBPACKAGE = `${INHERIT}shape=folder;spacingLeft=10;tabWidth=40;tabHeight=14;tabPosition=left;fontSize=10;html=1;whiteSpace=wrap;`;

/** A package that holds two others, one of which imports the other. */
const importingPackage = (title: string, words: string, value: string, style: string, top: number): PaletteEntry =>
  entry(
    title,
    `${WORDS} ${words}`,
    [300, 120],
    box(
      value,
      [0, 0, 300, 120],
      style,
      { ...box('\nSubpackage1', [15, 60, 100, 50], SUBPACKAGE), name: 'first' },
      { ...box('\nSubpackage2', [190, top, 100, 50], SUBPACKAGE), name: 'second' },
      link(
        '&lt;&lt;import&gt;&gt;',
        `${INHERIT}edgeStyle=none;endArrow=open;dashed=1;verticalAlign=top;labelBackgroundColor=none;endSize=12;html=1;`,
        'first',
        'second',
      ),
    ),
  );

/**
 * For symbols that consist of a single cell. The style is used exactly as given, so it has to
 * bring html and whiteSpace itself.
 */
const shape = (title: string, words: string, size: Size, style: string, value: string): PaletteEntry => ({
  title,
  value,
  style,
  size,
  tags: `${WORDS} ${words}`,
});

/**
 * The common settings are appended directly, so the given edge style must end with a semicolon.
 * The size describes a horizontal line, 160 long and without height.
 */
const relation = (title: string, words: string, value: string, edge: string): PaletteEntry => ({
  title,
  value,
  edge: `${edge}edgeStyle=none;html=1;verticalAlign=bottom;labelBackgroundColor=none;`,
  size: [160, 0],
  tags: `${WORDS} ${words}`,
});

/**
 * Comment and Constraint Note share this style and differ in their text alone.
 */
const NOTE = 'shape=note;size=15;align=left;spacingLeft=10;html=1;whiteSpace=wrap;';

/**
 * In both package entries the last argument is the top of the second subpackage: 20 or 30 against
 * 60 for the first, so the import arrow rises to the right across the gap from 115 to 190. Labels
 * are HTML, which is why the angle brackets of keywords are escaped.
 */
export const modelElementEntries: readonly PaletteEntry[] = [
  shape('Comment', 'comment note', [120, 60], NOTE, 'Comment text.'),
  shape('Constraint Note', 'constraint note', [120, 60], NOTE, '{constraint text}'),
  importingPackage(
    'Package Diagram',
    'package diagram',
    '<p style="margin:0px;margin-top:4px;margin-left:10px;text-align:left;"><b>pkg</b>   Name</p>',
    'html=1;shape=qzgraph.sysml.package;xSize=90;align=left;spacingLeft=10;overflow=fill;recursiveResize=0;',
    20,
  ),
  importingPackage(
    'Package (Tab)',
    'package tab',
    'Package1',
    'shape=folder;xSize=90;align=left;spacingLeft=10;align=left;verticalAlign=top;spacingLeft=5;spacingTop=-4;' +
      'tabWidth=70;tabHeight=20;tabPosition=left;html=1;recursiveResize=0;',
    30,
  ),
  shape('Model', 'model', [120, 60], `${FOLDER}folderSymbol=triangle;`, 'Model1'),
  blockEntry(
    'Viewpoint',
    `${WORDS} viewpoint`,
    [120, 160],
    [
      ['&lt;&lt;viewpoint&gt;&gt;', 20, CENTRED],
      ['Name', 14, NAME],
      divider,
      ...['stakeholders', 'purpose', 'concerns', 'languages', 'methods'].map(
        key => [`${key}="..."`, 16, ITEM] as const,
      ),
      ['', 20, ITEM],
    ],
  ),
  shape('View', 'view', [120, 60], FOLDER, '&lt;&lt;view&gt;&gt;<br>Name'),
  relation('Conform', 'conform dependency', '&lt;&lt;conform&gt;&gt;', 'endArrow=block;endFill=0;endSize=12;dashed=1;'),
  relation('Dependency', 'dependency', '', 'endArrow=open;endSize=12;dashed=1;'),
  relation('Realization', 'realization', '', 'endArrow=block;endFill=0;endSize=12;dashed=1;'),
  relation(
    'Public Package Import',
    'public package import',
    '&lt;&lt;import&gt;&gt;',
    'endArrow=open;endSize=12;dashed=1;',
  ),
  relation(
    'Private Package Import',
    'private package import',
    '&lt;&lt;access&gt;&gt;',
    'endArrow=open;endSize=12;dashed=1;',
  ),
  relation('Package Containment', 'package containment', '', 'endArrow=none;startArrow=sysMLPackCont;startSize=12;'),
];
