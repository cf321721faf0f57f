import { toISvgElement } from '../ISvgElement';
import { readOpacity, SVGStyle, splitFont } from '../style';
import { cutOut, joinBlended, joinMany } from './artworks';
import { findReferred } from './effects';
import { prepareFigure } from './figures';
import { toFontSize } from './fontSizes';
import { prepareImage } from './images';
import { readLength } from './lengths';
import { identity, multiply, toMatrix } from './matrix';
import { createReferences } from './references';
import type { Prepare, Setting, Styles } from './Setting';
import { prepareText } from './texts';
import { fitViewBox, getInnerSize, getPageSize } from './viewBox';

/** What elements take over from those around them. */
const inherited =
  /^(color|fill|fill-.*|clip-rule|stroke|stroke-.*|marker-.*|font-.*|letter-spacing|word-spacing|text-anchor|dominant-baseline|visibility|opacity)$/;

const effects = /^(filter|mask|mix-blend-mode)$/;

/** A shadow is often given to a group around a single shape, which can show it as well. */
function isWrapper(element: Element): boolean {
  const [shape, ...others] = element.children;
  if (element.localName !== 'g' || !shape || others.length) return false;
  return !new SVGStyle(toISvgElement(shape)).hasStyle('transform');
}

/** Where an element stands that has its own transform and style within what is around it. */
function enter(element: Element, outer: Setting): Setting {
  const style = new SVGStyle(toISvgElement(element));
  splitFont(style);
  const own = style.getAllStyles();
  const styles: Styles = new Map([...outer.styles, ...own]);
  const [around, itself] = [outer.styles, own].map(from => readOpacity(from.get('opacity')));
  if (around * itself < 1) styles.set('opacity', String(around * itself));
  const [outerSize, size] = [outer.styles, own].map(from => from.get('font-size'));
  if (size) styles.set('font-size', `${toFontSize(size, outerSize ? toFontSize(outerSize) : undefined)}px`);
  return { ...outer, styles, matrix: multiply(outer.matrix, toMatrix(style.getStyle('transform') ?? '')) };
}

/**
 * Brings the elements of a drawing into the form that the converters read: each with all of its style and its place on
 * the page, and basic shapes as paths. Gives those that are drawn, from the back to the front.
 */
export function preparePage(root: Element): Element[] {
  const prepare: Prepare = (element, outer) => {
    const setting = enter(element, outer);
    if (setting.styles.get('display') === 'none') return [];
    const isKnown = Object.hasOwn(kinds, element.localName);
    return (isKnown ? kinds[element.localName] : prepareVisible(prepareFigure))(element, setting);
  };
  /** Clips what an element shows. Figures do so themselves. */
  const clipped =
    (draw: Prepare): Prepare =>
    (element, setting) => {
      const clip = prepareClip(element, setting);
      const parts = draw(element, setting);
      return clip ? cutOut(parts, clip) : parts;
    };
  const prepareContent = clipped((element, setting) => {
    const isPassed = (name: string): boolean => inherited.test(name) || (effects.test(name) && isWrapper(element));
    const styles: Styles = new Map([...setting.styles].filter(([name]) => isPassed(name)));
    return joinBlended([...element.children].flatMap(child => prepare(child, { ...setting, styles })));
  });
  /** The clip path of an element in the units of the page. */
  function prepareClip(element: Element, setting: Setting): Element | null {
    const id = findReferred(toISvgElement(element), 'clip-path')?.getAttribute('id');
    const original = id && Array.from(root.getElementsByTagName('clipPath')).find(clip => clip.id === id);
    if (!original || original.getAttribute('clipPathUnits') === 'objectBoundingBox') return null;
    const clip = original.cloneNode(true) as Element;
    original.after(clip);
    const outlines = [...clip.children].flatMap(child =>
      prepare(child, { ...enter(clip, setting), styles: new Map() }),
    );
    clip.removeAttribute('style');
    clip.replaceChildren(...outlines.filter(({ localName }) => localName === 'path'));
    return clip;
  }
  const prepareDrawing: Prepare = (element, setting) => {
    const { viewport, matrix } = setting;
    const [x, y] = element === root ? [0, 0] : ['x', 'y'].map(name => readLength(element, name, viewport));
    const [width, height] = (['width', 'height'] as const).map(name =>
      element === root ? viewport[name] : readLength(element, name, viewport, viewport[name]),
    );
    const place = multiply([1, 0, 0, 1, x, y], fitViewBox(element, { width, height }));
    const inner = getInnerSize(element, { width, height });
    return prepareContent(element, { ...setting, viewport: inner, matrix: multiply(matrix, place) });
  };
  const kinds: Record<string, Prepare> = {
    svg: prepareDrawing,
    g: prepareContent,
    a: prepareContent,
    switch: prepareContent,
    use: createReferences(root, prepare),
    text: prepareVisible(prepareText),
    image: prepareVisible(clipped(prepareImage)),
  };
  return joinMany(prepare(root, { matrix: identity, styles: new Map(), viewport: getPageSize(root), depth: 0 }));
}

/** Hidden groups may hold parts that show. */
const prepareVisible =
  (prepare: Prepare): Prepare =>
  (element, setting) =>
    setting.styles.get('visibility') === 'hidden' ? [] : prepare(element, setting);
