import photoOff from '@tabler/icons/outline/photo-off.svg?raw';
import { createSvgDataUri } from '../../../core/io/svgDataUri';
import { convertHtmlToText } from '../../../core/util/convertHtmlToText';
import { guid } from '../../../core/util/guid';
import { icons } from '../../../core/util/look';
import { qzClient } from '../../../core/util/qzClient';
import { qzImage } from '../../../core/util/qzImage';
import { drawingSettings } from '../../graph/drawingSettings';
import { iconUri, pictures } from '../../pictures';
import { createRoughCanvas } from '../../shapes/sketch/createRoughCanvas';
import { Editor } from './Editor';

/** Pictures, and the conversions that drawing needs. */
const appearance = {
  /** Icons of what is shown and what is hidden, such as layers. */
  visibleImage: pictures.visible,
  hiddenImage: pictures.hidden,
  /** The handle that moves a node of a tree with everything below it. */
  moveImage: icons.move.src,
  /** Stands for a picture that is missing or damaged. */
  svgBrokenImage: new qzImage(iconUri(photoOff), 24, 24),
  /** `qzClient.NO_FO` as it is when no export has changed it for a while. */
  originalNoForeignObject: qzClient.NO_FO,
  /** Users can add fonts by their addresses. */
  enableWebFonts: true,

  isDarkMode(): boolean {
    return drawingSettings.darkMode;
  },

  createSvgDataUri,
  convertHtmlToText,
  guid,
  createRoughCanvas,
};

type Appearance = typeof appearance;
type DrawingSettings = typeof drawingSettings;
declare module './Editor' {
  namespace Editor {
    let darkMode: DrawingSettings['darkMode'];
    let cssDarkMode: DrawingSettings['cssDarkMode'];
    let enableCssDarkMode: DrawingSettings['enableCssDarkMode'];
    let darkColor: DrawingSettings['darkColor'];
    let lightColor: DrawingSettings['lightColor'];
    let simpleLabels: DrawingSettings['simpleLabels'];
    let addSvgMetadata: DrawingSettings['addSvgMetadata'];
    let replaceSvgDataUris: DrawingSettings['replaceSvgDataUris'];
    let globalVars: DrawingSettings['globalVars'];
    let htmlRasterScale: DrawingSettings['htmlRasterScale'];
    let hintOffset: DrawingSettings['hintOffset'];
    let visibleImage: Appearance['visibleImage'];
    let hiddenImage: Appearance['hiddenImage'];
    let moveImage: Appearance['moveImage'];
    let svgBrokenImage: Appearance['svgBrokenImage'];
    let originalNoForeignObject: Appearance['originalNoForeignObject'];
    let GOOGLE_FONTS: DrawingSettings['GOOGLE_FONTS'];
    let enableWebFonts: Appearance['enableWebFonts'];
    let isDarkMode: Appearance['isDarkMode'];
    let createSvgDataUri: Appearance['createSvgDataUri'];
    let convertHtmlToText: Appearance['convertHtmlToText'];
    let guid: Appearance['guid'];
    let createRoughCanvas: Appearance['createRoughCanvas'];
  }
}
Object.assign(Editor, appearance);

for (const name of Object.keys(drawingSettings) as (keyof DrawingSettings)[]) {
  Object.defineProperty(Editor, name, {
    get: () => drawingSettings[name],
    set: value => Object.assign(drawingSettings, { [name]: value }),
    enumerable: true,
    configurable: true,
  });
}
