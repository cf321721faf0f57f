/*
 * Makes SVG pages from two outputs for the same drawing: the pictures, and the calls that
 * `readCalls` turns into page names and text boxes. Pages, and the texts in them, are matched by
 * their order alone. For each page `adaptPage` scales the size, marks the groups, joins areas with
 * their outlines and places the texts, then writes the tree back to a string.
 */
import { toISvgElement } from '../ISvgElement';
import { SHAPE } from '../page/groupShapes';
import { SVGStyle } from '../style';
import { type DrawnPage, readCalls, type TextBox } from './readCalls';
import type { VSDOutput } from './VSDConverter';

/** Pixels of the page for an inch, and units of the pictures. */
const pixels = 100;
const units = 72;

const anchors: Record<string, string> = { center: 'middle', end: 'end', right: 'end' };

/** Gives a text the box that it has in the drawing, and its paragraphs back. */
function placeText(text: Element, box: TextBox): void {
  const runs = [...text.children];
  // Read here because the attribute is removed below; the angle comes back as a style.
  const angle = /rotate\(([\d.-]+)/.exec(text.getAttribute('transform') ?? '')?.[1];
  // The y is that of the lower edge: a box at y 2 with height 0.5 inches gives 250.
  const [x, y, width, height] = [box.x, box.y + box.height, box.width, box.height].map(length =>
    Number((length * pixels).toFixed(2)),
  );
  for (const run of runs) {
    // A size of 12 becomes 16.67px; a missing or zero size stays as it is.
    const size = Number.parseFloat(run.getAttribute('font-size') ?? '');
    if (size) run.setAttribute('font-size', `${Number(((size * pixels) / units).toFixed(2))}px`);
    // The picture begins each run on a new line, which is no part of the text.
    const [first] = run.childNodes;
    if (first?.textContent) first.textContent = first.textContent.replace(/^\n/, '');
  }
  // Each paragraph takes its number of runs from the front of `runs`, so the order of paragraphs
  // matters. With counts 2 and 1, the first gets runs 0 and 1, the second run 2. Runs left over
  // follow the paragraphs directly.
  const paragraphs = box.paragraphs.map(({ align, runs: count }) => {
    const paragraph = text.ownerDocument.createElementNS(text.namespaceURI, 'tspan');
    paragraph.setAttribute('text-anchor', Object.hasOwn(anchors, align) ? anchors[align] : 'start');
    paragraph.append(...runs.splice(0, count));
    return paragraph;
  });
  text.replaceChildren(...paragraphs, ...runs);
  for (const [name, value] of Object.entries({ x, y, width, height })) text.setAttribute(name, String(value));
  text.removeAttribute('transform');
  const style = new SVGStyle(toISvgElement(text));
  style.setStyles({ 'vertical-align': box.verticalAlign, width: `${width}px` });
  if (angle) style.setStyle('transform', `rotate(${angle})`);
}

/** The pictures paint the area and the outline of a shape one after the other. */
function joinPaths(root: Element): void {
  // The collection is live and outlines are removed in the loop, so it goes over a copy. A removed
  // outline still comes up, but has no next sibling and is skipped.
  for (const area of [...root.getElementsByTagName('path')]) {
    const outline = area.nextElementSibling;
    if (outline?.localName !== 'path' || outline.getAttribute('d') !== area.getAttribute('d')) continue;
    const [areaStyle, outlineStyle] = [area, outline].map(path => new SVGStyle(toISvgElement(path)));
    if (areaStyle.hasStyle('stroke') || outlineStyle.getStyle('fill') !== 'none') continue;
    for (const [name, value] of outlineStyle.getAllStyles()) if (name !== 'fill') areaStyle.setStyle(name, value);
    outline.remove();
  }
}

function adaptPage(svg: string, page: DrawnPage | undefined): string {
  const root = new DOMParser().parseFromString(svg, 'text/xml').documentElement;
  for (const name of ['width', 'height']) {
    const inches = Number.parseFloat(root.getAttribute(name) ?? '');
    if (inches) root.setAttribute(name, String(Number((inches * pixels).toFixed(2))));
  }
  if (page?.name) root.setAttribute('page-name', page.name);
  for (const shape of root.children) if (shape.localName === 'g') shape.setAttribute(SHAPE, '1');
  joinPaths(root);
  const texts = [...root.getElementsByTagName('text')];
  // With differing counts, no text could be matched to its box for sure, so all stay as drawn.
  if (texts.length === page?.texts.length)
    for (const [index, text] of texts.entries()) placeText(text, page.texts[index]);
  return root.outerHTML.replace(/\n\s*\n/g, '\n');
}

/** An SVG document for each page of a drawing. */
export function toSvgPages({ pictures, calls }: VSDOutput): string[] {
  const pages = readCalls(calls);
  // The search below and the new elements need names without prefix, so the prefix goes and its
  // namespace becomes the default.
  const documents = pictures.replace(/(<\/?)svg:/g, '$1').replaceAll('xmlns:svg=', 'xmlns=');
  return Array.from(documents.matchAll(/<svg\b[\s\S]*?<\/svg>/g), ([svg], index) => adaptPage(svg, pages[index]));
}
