import { Editor } from '../ui/Editor';
import { commonEdgeProperties, commonVertexProperties } from './properties/commonProperties';
import type { StyleScheme } from './StyleScheme';
import type { Choice } from './translatedNames';

const fillStyles: Choice[] = [
  { val: 'auto', dispName: 'Automatic' },
  { val: 'hatch', dispName: 'Hatched' },
  { val: 'cross-hatch', dispName: 'Cross-Hatched' },
  { val: 'dots', dispName: 'Dots' },
  { val: 'dashed', dispName: 'Dashed' },
  { val: 'zigzag-line', dispName: 'Zigzag' },
];

/** What the panels offer. Configuration and plug-ins may change it. */
const settings = {
  /** The style tab ends with the properties of shapes. */
  enableCustomProperties: true,
  /** Shadows of single cells can be switched. */
  enableShadowOption: true,
  /** Stands after font sizes. */
  fontSizeUnit: 'pt',

  fillStyles,
  /** The same for cells that look drawn by hand. */
  roughFillStyles: [
    { val: 'auto', dispName: 'Automatic' },
    { val: 'hachure', dispName: 'Hatched' },
    { val: 'solid', dispName: 'Solid' },
    { val: 'zigzag', dispName: 'Zigzag' },
    { val: 'cross-hatch', dispName: 'Cross-Hatched' },
    { val: 'dashed', dispName: 'Dashed' },
    { val: 'zigzag-line', dispName: 'Zigzag Lines' },
  ] as Choice[],

  /** New cells look drawn by hand; and how much so. */
  sketchMode: false,
  sketchDefaultCurveFitting: '1',
  sketchDefaultJiggle: '2',

  commonVertexProperties,
  commonEdgeProperties,
};

type Settings = typeof settings;
declare module '../ui/Editor/Editor' {
  namespace Editor {
    let enableCustomProperties: Settings['enableCustomProperties'];
    let enableShadowOption: Settings['enableShadowOption'];
    let fontSizeUnit: Settings['fontSizeUnit'];
    let fillStyles: Settings['fillStyles'];
    let roughFillStyles: Settings['roughFillStyles'];
    let sketchMode: Settings['sketchMode'];
    let sketchDefaultCurveFitting: Settings['sketchDefaultCurveFitting'];
    let sketchDefaultJiggle: Settings['sketchDefaultJiggle'];
    /** Colours for a whole diagram; later layers fill the list. */
    let styles: StyleScheme[];
    let commonVertexProperties: Settings['commonVertexProperties'];
    let commonEdgeProperties: Settings['commonEdgeProperties'];
  }
}
Object.assign(Editor, settings);
Editor.styles ??= [];
