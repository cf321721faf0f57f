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

/** What the letters of a markup look like, where that differs from the look around it. */
export function readLook(label: string, around: StyleMap): TextLook {
  // Fields of forms could take the places of what elements know of themselves, such as their attributes
  const markup = Graph.sanitizeHtml(label);
  const keys = findFormats(markup);
  if (keys.length === 0) return new Map();
  const counts = keys.map(key => new ValueCount(key));
  for (const [text, look] of readTexts(markup, keys, around)) {
    for (const count of counts) count.add(look[count.key], text.length);
  }
  return new Map(counts.filter(count => count.hasOthers(around[count.key])).map(count => [count.key, count.sort()]));
}
