import { qzUtils } from '../../../core/util/qzUtils';

/**
 * The built-in look of cells: the defaults of vertices and edges and the styles that cells name.
 *
 * The colour "default" is that of the light or dark mode at hand, so one description serves both.
 */
const styles: [name: string, style: string][] = [
  [
    'defaultVertex',
    'shape=label;perimeter=rectanglePerimeter;fontSize=12;fontFamily=Helvetica;align=center;verticalAlign=middle;' +
      'fillColor=default;strokeColor=default;fontColor=default',
  ],
  [
    'defaultEdge',
    'shape=connector;labelBackgroundColor=default;endArrow=classic;fontSize=11;fontFamily=Helvetica;align=center;' +
      'verticalAlign=middle;rounded=1;strokeColor=default;fontColor=default',
  ],
  ['text', 'fillColor=none;gradientColor=none;strokeColor=none;align=left;verticalAlign=top'],
  ['edgeLabel', 'text;labelBackgroundColor=default;fontSize=11'],
  [
    'label',
    'fontStyle=1;align=left;verticalAlign=middle;spacing=2;spacingLeft=52;imageWidth=42;imageHeight=42;rounded=1',
  ],
  ['swimlane', 'shape=swimlane;fontSize=12;fontStyle=1;startSize=23'],
  ['group', 'verticalAlign=top;fillColor=none;strokeColor=none;gradientColor=none;pointerEvents=0'],
  ['ellipse', 'shape=ellipse;perimeter=ellipsePerimeter'],
  ['rhombus', 'shape=rhombus;perimeter=rhombusPerimeter'],
  ['triangle', 'shape=triangle;perimeter=trianglePerimeter'],
  ['line', 'shape=line;strokeWidth=4;labelBackgroundColor=default;verticalAlign=top;spacingTop=8'],
  ['image', 'shape=image;labelBackgroundColor=default;verticalAlign=top;verticalLabelPosition=bottom'],
];

/** What a named style says about a key, as a text. */
export const getNamedValue = (style: string, key: string): string | undefined =>
  new RegExp(`\\b${key}=([^;]*)`).exec(styles.find(([name]) => name === style)?.[1] ?? '')?.[1];

const createTheme = (): Element => {
  const document = qzUtils.createXmlDocument();
  const theme = document.appendChild(document.createElement('qzStylesheet'));
  for (const [name, style] of styles) {
    const entry = theme.appendChild(document.createElement('add'));
    entry.setAttribute('as', name);
    entry.setAttribute('value', style);
  }
  return theme;
};

const theme = createTheme();

export const builtInThemes: Record<string, Element> = { 'default-style2': theme, darkTheme: theme };
