/*
 * Turns a colour element of a theme into an object that works out its colour later. The element's
 * name picks the maker, its attributes give the raw value, and its children are stored on the
 * object as transforms without being applied yet. Unknown kinds and a missing element give null.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import { HslClr } from './HslClr';
import { fromLinear } from './linearLight';
import type { OoxmlColor } from './OoxmlColor';
import { PrstClr } from './PrstClr';
import { SchemeClr } from './SchemeClr';
import { ScrgbClr } from './ScrgbClr';
import { SrgbClr } from './SrgbClr';
import { SysClr } from './SysClr';

/** Light in thousandths of a percent. */
const component = (element: Element, name: string): number =>
  Math.round(255 * fromLinear(Math.min(1, Math.max(0, qzVsdxUtils.getIntAttr(element, name) / 100000))));

/**
 * The makers bring the units of the file to those of the classes: a hue of 7200000 becomes 120, a
 * saturation of 50000 becomes 50.
 */
const kinds: Record<string, (element: Element, val: string) => OoxmlColor> = {
  'a:srgbClr': (_, val) => new SrgbClr(val),
  'a:scrgbClr': element => new ScrgbClr(component(element, 'r'), component(element, 'g'), component(element, 'b')),
  'a:hslClr': element =>
    new HslClr(
      qzVsdxUtils.getIntAttr(element, 'hue') / 60000,
      qzVsdxUtils.getIntAttr(element, 'sat') / 1000,
      qzVsdxUtils.getIntAttr(element, 'lum') / 1000,
    ),
  'a:sysClr': (element, val) => new SysClr(val, element.getAttribute('lastClr')),
  'a:prstClr': (_, val) => new PrstClr(val),
  'a:schemeClr': (_, val) => new SchemeClr(val),
};

export const OoxmlColorFactory = {
  getOoxmlColor(element: Element | null): OoxmlColor | null {
    // Object.hasOwn keeps a name that every object inherits from counting as a kind.
    const make = element && Object.hasOwn(kinds, element.nodeName) ? kinds[element.nodeName] : null;
    if (!element || !make) return null;
    const color = make(element, element.getAttribute('val') ?? '');
    for (const child of element.children) {
      // Unknown children set the flag too; with no transform stored, the colour only goes to HSV
      // and back.
      color.hasEffects = true;
      const value = qzVsdxUtils.getIntAttr(child, 'val');
      if (child.nodeName === 'a:tint') color.tint = value;
      else if (child.nodeName === 'a:shade') color.shade = value;
      else if (child.nodeName === 'a:satMod') color.satMod = value;
      else if (child.nodeName === 'a:lumMod') color.lumMod = value;
      else if (child.nodeName === 'a:hueMod') color.hueMod = value;
    }
    return color;
  },
};
