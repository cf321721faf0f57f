import type { StyleMap } from '../../../core/types';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { findFormats, formats } from './elementFormats';

/** What a label looks like, by style key: the values that its letters have, that of most letters first. */
export type TextLook = Map<string, unknown[]>;

/** Equal colours are written in many ways. */
const toComparable = (key: string, value: unknown): string =>
  String((/color/i.test(key) ? qzUtils.rgba2hex(value)?.toLowerCase() : null) ?? value ?? '');

/** The values that a style key has in several places, and how much each counts. */
export class ValueCount {
  readonly key: string;
  private values = new Map<string, [value: unknown, weight: number]>();

  constructor(key: string) {
    this.key = key;
  }

  add(value: unknown, weight: number): void {
    const id = toComparable(this.key, value);
    this.values.set(id, [value, weight + (this.values.get(id)?.[1] ?? 0)]);
  }

  /** True when there is another value than this one. */
  hasOthers(value: unknown): boolean {
    return this.values.size > 1 || (this.values.size === 1 && !this.values.has(toComparable(this.key, value)));
  }

  /** Those that count most come first. */
  sort(): unknown[] {
    return [...this.values.values()].sort((a, b) => b[1] - a[1]).map(([value]) => value);
  }
}

const formatKeys = Object.keys(formats);

/** A text in a markup, and what it looks like. */
type StyledText = [text: string, look: StyleMap];

function collectTexts(node: Node, keys: string[], around: StyleMap, texts: StyledText[]): StyledText[] {
  for (const child of node.childNodes) {
    if (child.nodeType === Node.TEXT_NODE) {
      const text = child.nodeValue!.trim();
      if (text) texts.push([text, around]);
    } else if (child.firstChild) {
      const look: StyleMap = {};
      for (const key of keys) look[key] = formats[key].read(child as HTMLElement, around[key]);
      collectTexts(child, keys, look, texts);
    }
  }
  return texts;
}

let inertDocument: Document | undefined;

function readTexts(markup: string, keys: string[], around: StyleMap): StyledText[] {
  // Nothing in such a document is loaded or run.
  inertDocument ??= document.implementation.createHTMLDocument();
  const content = inertDocument.createElement('div');
  content.innerHTML = markup;
  return collectTexts(content, keys, around, []);
}

/** Texts between tags, apart from blanks. */
const TEXTS = /(^|>)(\s*[^\s<>][^<>]*)(?=<|$)/g;

const countLetters = (text: string): number =>
  (text.includes('&') ? text.replace(/&nbsp;/g, ' ').replace(/&[^\s&;]+;/g, '.') : text).trim().length;

/** What a markup with numbers in place of its texts says, and for which style keys. */
interface Frame {
  keys: string[];
  texts: StyledText[];
}

/**
 * Labels of one kind mostly have their frames in common, and it takes the browser long to read each of them. They are
 * known by the look around them too.
 */
const knownFrames = new Map<string, Frame>();
const MOST_FRAMES = 5000;

/** What a style says about texts, as a part of the names of frames. Thousands of cells have few styles. */
const styleNames = new WeakMap<StyleMap, string>();

function getStyleName(style: StyleMap): string {
  let name = styleNames.get(style);
  if (name === undefined) {
    name = formatKeys.map(key => style[key]).join('\n');
    styleNames.set(style, name);
  }
  return name;
}

function readFrame(markup: string, around: StyleMap): Frame {
  const id = `${markup}\n${getStyleName(around)}`;
  let frame = knownFrames.get(id);
  if (!frame) {
    if (knownFrames.size === MOST_FRAMES) knownFrames.clear();
    const keys = findFormats(markup);
    frame = { keys, texts: keys.length > 0 ? readTexts(markup, keys, around) : [] };
    knownFrames.set(id, frame);
  }
  return frame;
}

/** What the letters of a markup look like, where that differs from the look around it. */
export function readLook(label: string, around: StyleMap): TextLook {
  const letters: number[] = [];
  // Fields of forms could take the places of what elements know of themselves, such as their attributes
  const clean = Graph.sanitizeHtml(label);
  const markup = clean.replace(TEXTS, (_all, tagEnd, text) => tagEnd + (letters.push(countLetters(text)) - 1));
  const { keys, texts } = readFrame(markup, around);
  if (keys.length === 0) return new Map();
  const counts = keys.map(key => new ValueCount(key));
  const add = (look: StyleMap, weight: number): void => {
    if (weight > 0) for (const count of counts) count.add(look[count.key], weight);
  };
  // Markup that isn't well-formed may join texts, or take one for a part of a tag.
  const isExact = texts.length === letters.length && texts.every(([number]) => Number(number) in letters);
  if (isExact) for (const [number, look] of texts) add(look, letters[Number(number)]);
  else for (const [text, look] of readTexts(clean, keys, around)) add(look, text.length);
  return new Map(counts.filter(count => count.hasOthers(around[count.key])).map(count => [count.key, count.sort()]));
}
