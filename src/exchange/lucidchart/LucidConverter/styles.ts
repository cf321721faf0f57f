/*
 * Translates the properties of an object into style tokens. addAllStyles walks two lists of keys
 * and calls through addStyle the getter of each key that the given style lacks, so tokens already
 * there take precedence. Most getters just return text, but getOpacity rewrites colours in the
 * properties and getRotation may turn the geometry of the cell. normalizeStyle cleans up cells in
 * the graph, where a key can occur more than once.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../../../editor/graph';
import { lostPictureStyle } from '../../../editor/ui/lostPicture';
import { toStyleAddress } from '../../../editor/ui/toStyleAddress';
import {
  type Action,
  fix1Digit,
  isObject,
  type Properties,
  type TurnedGeometry,
  toDegrees,
  toStyleValue,
} from '../lucidTypes';
import { getDashes } from '../tables/edgeStyleMap';
import { LucidConverter } from './LucidConverter';

/**
 * Classes that getRotation turns by a further -90 degrees, swapping the sides of their box. Those
 * in the next set get 180 and keep the box.
 */
const rccw = new Set(['AEUSBBlock', 'AGSCutandpasteBlock', 'iOSDeviceiPadLandscape', 'iOSDeviceiPadProLandscape']);
const rcw2 = new Set(['fpDoor']);

/**
 * These keys are left out when the label carries its own formatting as HTML.
 */
const labelKeys = [
  'fontSize',
  'fontFamily',
  'fontColor',
  'fontStyle',
  'align',
  'spacingLeft',
  'spacingRight',
  'spacingTop',
  'spacingBottom',
] as const;
/**
 * The key alignGlobal is no style name: its getter is skipped when the style already has align.
 */
const shapeKeys = [
  'alignGlobal',
  'spacing',
  'verticalAlign',
  'strokeColor',
  'opacity',
  'rounded',
  'rotation',
  'flipH',
  'flipV',
  'shadow',
  'fillColor',
  'dashed',
  'strokeWidth',
  'image',
  'pointerEvents',
] as const;
/**
 * As the table of getters is a record over this type, a key added to either list does not compile
 * until it has a getter.
 */
type Key = (typeof labelKeys)[number] | (typeof shapeKeys)[number];
type Getter = (converter: LucidConverter, properties: Properties, action: Action, cell: qzCell) => string;

/** Where the tokens of a key come from. */
const getters: Readonly<Record<Key, Getter>> = {
  fontSize: (converter, properties) => converter.getFontSize(properties),
  fontFamily: (converter, properties) => converter.getFontFamily(properties),
  fontColor: (converter, properties) => converter.getFontColor(properties),
  fontStyle: (converter, properties) => converter.getFontStyle(properties),
  align: (converter, properties) => converter.getTextAlignment(properties),
  spacingLeft: (converter, properties) => converter.getTextLeftSpacing(properties),
  spacingRight: (converter, properties) => converter.getTextRightSpacing(properties),
  spacingTop: (converter, properties) => converter.getTextTopSpacing(properties),
  spacingBottom: (converter, properties) => converter.getTextBottomSpacing(properties),
  alignGlobal: (converter, properties) => converter.getTextGlobalAlignment(properties),
  spacing: (converter, properties) => converter.getTextGlobalSpacing(properties),
  verticalAlign: (converter, properties) => converter.getTextVerticalAlignment(properties),
  strokeColor: (converter, properties, action) => converter.getStrokeColor(properties, action),
  opacity: (converter, properties, action, cell) => converter.getOpacity(properties, action, cell),
  rounded: (converter, properties, action, cell) => converter.getRounded(properties, action, cell),
  rotation: (converter, properties, action, cell) => converter.getRotation(properties, action, cell),
  flipH: (converter, properties) => converter.getFlipH(properties),
  flipV: (converter, properties) => converter.getFlipV(properties),
  shadow: (converter, properties) => converter.getShadow(properties),
  fillColor: (converter, properties, action) => converter.getFillColor(properties, action),
  dashed: (converter, properties) => converter.getStrokeStyle(properties),
  strokeWidth: (converter, properties) => converter.getStrokeWidth(properties),
  image: (converter, properties, action) => converter.getImage(properties, action),
  pointerEvents: (converter, properties, action) => converter.getPointerEvents(properties, action),
};

const isNone = (token: string): boolean => token === 'fillColor=none' || token === 'strokeColor=none';

const styles = feature<LucidConverter>()({
  hasStyle(style: string, key: string): boolean {
    // The semicolon in front lets the first token match like the others, and the equals sign keeps
    // spacing from matching spacingLeft=4.
    return `;${style}`.includes(`;${key === 'alignGlobal' ? 'align' : key}=`);
  },

  createStyle(key: string, value: unknown, defaultValue?: unknown): string {
    // Only null and undefined fall back to the default. An empty text writes no token, while 0 and
    // false are written.
    const used = value ?? defaultValue;
    return used == null || used === '' ? '' : `${key}=${toStyleValue(used)};`;
  },

  /** What has to be appended to a style, so that it has all that the properties say. */
  addAllStyles(
    style: string,
    properties: Properties,
    action: Action,
    cell: qzCell,
    noLblStyle = false,
    overrideNone = false,
  ): string {
    let known = style;
    let result = '';
    // With overrideNone the tokens that say none are hidden from the check, so a real colour can
    // be appended after fillColor=none. Otherwise a missing last semicolon is supplied.
    if (overrideNone)
      known = style
        .split(';')
        .filter(token => token && !isNone(token))
        .join(';');
    else if (style && !style.endsWith(';')) result = ';';
    const add = (key: Key): void => {
      // The check is made against the given style, not against what has been added so far. Two
      // getters can thus write the same key, and the later one stands last.
      result += this.addStyle(key, known, properties, action, cell);
    };
    if (!this.hasStyle(known, 'whiteSpace')) result += 'whiteSpace=wrap;';
    if (noLblStyle) {
      if (!this.hasStyle(known, 'overflow')) result += 'overflow=block;blockSpacing=1;';
      if (!this.hasStyle(known, 'html')) result += 'html=1;';
      result += `fontSize=${this.defaultFontSize};${this.gFontFamilyStyle}`;
    } else {
      labelKeys.forEach(add);
    }
    shapeKeys.forEach(add);
    if (overrideNone) {
      // Here the result is searched: if no getter supplied a colour, none is written again.
      if (!this.hasStyle(result, 'fillColor')) result += 'fillColor=none;';
      if (!this.hasStyle(result, 'strokeColor')) result += 'strokeColor=none;';
    }
    // The font family belongs to one label, so it must not carry over to the next cell.
    this.gFontFamilyStyle = '';
    return result;
  },

  addStyle(key: Key, style: string, properties: Properties, action: Action, cell: qzCell): string {
    // A skipped getter also skips its side effects: when the style already has a rotation,
    // getRotation does not turn the geometry.
    return this.hasStyle(style, key) ? '' : getters[key](this, properties, action, cell);
  },

  rgbToHex(color: any): string {
    // Empty values come back unchanged, so callers must expect null or undefined.
    if (!color) return color;
    if (typeof color === 'object') {
      // Of a gradient only the first colour is used, or white when it has none.
      const first = color.cs?.[0]?.c;
      return typeof first === 'string' && first ? this.rgbToHex(first) : '#ffffff';
    }
    const text = toStyleValue(color);
    if (text.startsWith('rgb')) {
      // Each number becomes two hex digits: rgb(255, 0, 128) gives #ff0080.
      const parts = text.match(/\d+/g) ?? [];
      return `#${parts.map(part => Number(part).toString(16).padStart(2, '0')).join('')}`;
    }
    return text.startsWith('#') ? text : `#${text}`;
  },

  /** A colour without its opacity. */
  getColor(color: unknown): string {
    // Cutting after seven characters drops the two opacity digits: #336699cc becomes #336699. A
    // missing colour gives an empty text.
    return (this.rgbToHex(color) ?? '').slice(0, 7);
  },

  getOpacity(properties: Properties, _action: Action, cell: qzCell): string {
    const read = (name: string, key: string): string => {
      if (typeof properties[name] !== 'string') return '';
      const color = this.rgbToHex(properties[name]);
      // The hex form is stored back, so the properties passed in are changed. Gradients and other
      // values that are not strings are left alone.
      properties[name] = color;
      if (color.length <= 7 || cell.style?.includes(key)) return '';
      // The last two digits are the opacity from 0 to 255, brought to percent: cc is 204, and 204
      // / 2.55 gives 80.
      return `${key}=${Math.round(Number.parseInt(color.slice(-2), 16) / 2.55) || 0};`;
    };
    return read('LineColor', 'strokeOpacity') + read('FillColor', 'fillOpacity');
  },

  getStrokeColor(properties: Properties, _action: Action): string {
    // Only a width of exactly 0 hides the line; a missing width does not.
    if (properties['LineWidth'] === 0) return 'strokeColor=none;';
    const color = properties['LineColor'];
    return color ? this.createStyle('strokeColor', this.getColor(color)) : '';
  },

  getFillColor(properties: Properties, _action: Action): string {
    const color = properties['FillColor'];
    if (!color) return '';
    if (typeof color === 'string') return this.createStyle('fillColor', this.getColor(color), '#FFFFFF');
    if (typeof color !== 'object') return 'fillColor=none;';
    // An object with fewer than two colours writes no fill here. This covers picture fills, whose
    // address getImage reads from the same property. Of longer gradients only the first two
    // colours are used.
    if (!(color.cs?.length > 1)) return '';
    const [first, second] = color.cs;
    return (
      this.createStyle('fillColor', this.getColor(first.c)) + this.createStyle('gradientColor', this.getColor(second.c))
    );
  },

  getStrokeWidth(properties: Properties): string {
    const width = Number(properties['LineWidth']);
    // The comparison also turns away widths that are missing, negative or not a number.
    return width > 0 ? `strokeWidth=${fix1Digit(width * this.scale)};` : '';
  },

  getStrokeStyle(properties: Properties): string {
    return getDashes(properties['StrokeStyle']);
  },

  getShadow(properties: Properties): string {
    return properties['Shadow'] || properties['DropShadow'] ? 'shadow=1;' : '';
  },

  getFlipH(properties: Properties): string {
    return properties['FlipX'] ? 'flipH=1;' : '';
  },

  getFlipV(properties: Properties): string {
    return properties['FlipY'] ? 'flipV=1;' : '';
  },

  /** What lies below a frame can be clicked through it. */
  getPointerEvents(_properties: Properties, action: Action): string {
    return action.Class?.includes('Container') ? 'pointerEvents=0;' : '';
  },

  getRounded(properties: Properties, _action: Action, cell: qzCell): string {
    const rounding = Number(properties['Rounding']);
    if (!cell.vertex || cell.style?.includes('rounded') || !(rounding > 0)) return '';
    // With absoluteArcSize the radius is a length rather than a share of the shape, so it has to
    // be scaled like other lengths.
    return `rounded=1;absoluteArcSize=1;arcSize=${fix1Digit(rounding * this.scale)};`;
  },

  getRotation(properties: Properties, action: Action, cell: qzCell): string {
    // Without a rotation property nothing is turned, not even the classes in the sets above.
    if (properties['Rotation'] == null) return '';
    let degrees = toDegrees(properties['Rotation']) || 0;
    const name = action.Class ?? '';
    const isTurnedLane =
      name === 'UMLSwimLaneBlockV2' ||
      ((name.includes('Pool') || name.includes('SwimLane')) &&
        (name.includes('Rotated') || degrees === -90 || degrees === 270));
    // Changes the geometry of the cell itself, so calling getRotation again on the same cell would
    // turn it once more.
    const turn = (): void => {
      const geometry = cell.geometry as TurnedGeometry;
      geometry.rotate90();
      geometry.isRotated = true;
    };
    let lane = '';
    // A lane is drawn upright with horizontal=0 instead of being rotated: -90 becomes 0, which
    // leaves no rotation token. A lane at 0 degrees is not touched.
    if (degrees && isTurnedLane) {
      degrees += 90;
      turn();
      lane = 'horizontal=0;';
    } else if (rccw.has(name)) {
      degrees -= 90;
      turn();
    } else if (rcw2.has(name)) {
      degrees += 180;
    }
    return (degrees ? `rotation=${degrees};` : '') + lane;
  },

  getImage(properties: Properties, action: Action, url?: string): string {
    const fill = isObject(properties['FillColor']) ? properties['FillColor'] : undefined;
    let address = url;
    let extra = '';
    // The address of a picture fill goes before those of the picture classes and the url passed
    // in.
    if (fill?.['url']) {
      address = fill['url'];
      if (fill['pos'] === 'fill') extra = 'imageAspect=0;';
    } else if (action.Class === 'ImageSearchBlock2') {
      address = properties['URL'];
    } else if (action.Class === 'UserImage2Block') {
      address = properties['ImageFillProps']?.url;
    }
    if (!address && /^(?:ImageSearchBlock2|UserImage2Block|ImageBlock)$/.test(action.Class ?? ''))
      return lostPictureStyle;
    return address ? `image=${toStyleAddress(this.mapImgUrl(String(address)))};${extra}` : '';
  },

  mapImgUrl(address: string): string {
    const { attMap = {}, imgRepl = [] } = this.imgSrcRepl ?? {};
    if (!this.imgSrcRepl || !address) return address;
    // An address listed as a whole is final. Otherwise the replacements run in order, each on the
    // result of the one before.
    if (Object.hasOwn(attMap, address)) return attMap[address];
    let result = address;
    for (const { searchVal, replVal } of imgRepl) {
      // The replacement is given as a function, so that dollar signs in it are taken literally.
      result = result.replace(searchVal, () => replVal);
      this.hasExtImgs = true;
    }
    return result;
  },

  /** Leaves the last value of each key. */
  normalizeStyle(graph: Graph, cell: qzCell): void {
    if (!graph.model.contains(cell) || !cell.style) return;
    const keys = new Set<string>();
    const kept = cell.style
      .split(';')
      .reverse()
      .filter(token => {
        const [key, , rest] = token.split('=');
        // Tokens without an equals sign, such as style names, are kept, and so are those with more
        // than one, even if their key repeats. Empty tokens are dropped.
        if (!token?.includes('=') || rest !== undefined) return !!token;
        const isNew = !keys.has(key);
        keys.add(key);
        return isNew;
      });
    cell.style = `${kept.reverse().join(';')};`;
  },
});

type Styles = typeof styles;
declare module './LucidConverter' {
  interface LucidConverter extends Styles {}
}
extend(LucidConverter, styles);
