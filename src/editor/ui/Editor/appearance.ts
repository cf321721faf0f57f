import eye from '@tabler/icons/outline/eye.svg?raw';
import eyeOff from '@tabler/icons/outline/eye-off.svg?raw';
import photoOff from '@tabler/icons/outline/photo-off.svg?raw';
import { icons } from '../../../core/handler/look';
import { toBase64 } from '../../../core/io/base64';
import { qzClient } from '../../../core/util/qzClient';
import { qzImage } from '../../../core/util/qzImage';
import { qzUtils } from '../../../core/util/qzUtils';
import { iconUri } from '../pictures';
import { Editor } from './Editor';

const GUID_CHARACTERS = '0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ-_';

/** How all diagrams of the window are shown and exported, and the conversions that drawing them needs. */
const appearance = {
  /** The window is dark, with diagrams drawn in dark colours. `cssDarkMode`: darkened by the page's style sheet. */
  darkMode: false,
  cssDarkMode: false,
  /** Dark mode is left to the style sheet, in the window as in exported SVG. */
  enableCssDarkMode: false,
  darkColor: '#1e1f22',
  lightColor: '#e6e8eb',

  /** New cells get plain text labels. */
  simpleLabels: false,
  /** Exported SVG holds the properties of the cells. */
  addSvgMetadata: false,
  /** Exported SVG draws embedded SVG images as part of itself. */
  replaceSvgDataUris: false,
  /** Values of placeholders that hold for every diagram. */
  globalVars: null as Record<string, string> | null,
  /** Pixels of the picture for each pixel of HTML that is turned into one. */
  htmlRasterScale: 2,
  /** Distance between a hint and what it is about, in pixels. */
  hintOffset: 20,
  /** Icons of what is shown and what is hidden, such as layers. */
  visibleImage: iconUri(eye),
  hiddenImage: iconUri(eyeOff),
  /** The handle that moves a node of a tree with everything below it. */
  moveImage: icons.move.src,
  /** Stands for a picture that is missing or damaged. */
  svgBrokenImage: new qzImage(iconUri(photoOff), 24, 24),
  /** `qzClient.NO_FO` as it is when no export has changed it for a while. */
  originalNoForeignObject: qzClient.NO_FO,
  /** Addresses of the web-font service's style sheets begin with this. */
  GOOGLE_FONTS: 'https://fonts.googleapis.com/css?family=',
  /** Users can add fonts by their addresses. */
  enableWebFonts: true,

  isDarkMode(): boolean {
    return Editor.darkMode;
  },

  createSvgDataUri(svg: string): string {
    return `data:image/svg+xml;base64,${toBase64(new TextEncoder().encode(svg))}`;
  },

  /** What a reader sees of the markup. Nothing in it is run or loaded. */
  convertHtmlToText(html: string): string {
    const { body } = new DOMParser().parseFromString(html, 'text/html');
    return qzUtils.extractTextWithWhitespace(body.childNodes);
  },

  /** A random identifier, which can stand in names and addresses. */
  guid(length = 20): string {
    const random = crypto.getRandomValues(new Uint8Array(length));
    return Array.from(random, byte => GUID_CHARACTERS[byte % GUID_CHARACTERS.length]).join('');
  },
};

type Appearance = typeof appearance;
declare module './Editor' {
  namespace Editor {
    let darkMode: Appearance['darkMode'];
    let cssDarkMode: Appearance['cssDarkMode'];
    let enableCssDarkMode: Appearance['enableCssDarkMode'];
    let darkColor: Appearance['darkColor'];
    let lightColor: Appearance['lightColor'];
    let simpleLabels: Appearance['simpleLabels'];
    let addSvgMetadata: Appearance['addSvgMetadata'];
    let replaceSvgDataUris: Appearance['replaceSvgDataUris'];
    let globalVars: Appearance['globalVars'];
    let htmlRasterScale: Appearance['htmlRasterScale'];
    let hintOffset: Appearance['hintOffset'];
    let visibleImage: Appearance['visibleImage'];
    let hiddenImage: Appearance['hiddenImage'];
    let moveImage: Appearance['moveImage'];
    let svgBrokenImage: Appearance['svgBrokenImage'];
    let originalNoForeignObject: Appearance['originalNoForeignObject'];
    let GOOGLE_FONTS: Appearance['GOOGLE_FONTS'];
    let enableWebFonts: Appearance['enableWebFonts'];
    let isDarkMode: Appearance['isDarkMode'];
    let createSvgDataUri: Appearance['createSvgDataUri'];
    let convertHtmlToText: Appearance['convertHtmlToText'];
    let guid: Appearance['guid'];
  }
}
Object.assign(Editor, appearance);
