import { parseLabel } from '../../graph/labels/labelContents';

/** Elements that start on a line of their own. */
const blocks = new Set('BLOCKQUOTE DIV H1 H2 H3 H4 H5 H6 OL P PRE TABLE UL'.split(' '));

/** Where a character stands in the label; a line break between elements stands in no text. */
interface Source {
  /** Which text of the label. */
  index: number;
  start: number;
  end: number;
}

/** Letters with their accents, and Korean syllables, that some systems write in parts. */
const SIGNS = /[\u1100-\u115f][\u1160-\u11a7][\u11a8-\u11ff]?|\P{M}\p{M}*|\p{M}+/gu;

/** In lower case, but never longer or shorter. */
export const toLower = (character: string): string => {
  const lower = character.toLowerCase();
  return lower.length === character.length ? lower : character;
};

/**
 * A label as it is searched: in lower case, without markup, with single blanks between words, and with letters and their
 * accents in one. Knows where each character comes from, so that a match is replaced at its place and everything around it
 * stays.
 */
export class LabelText {
  text = '';
  private readonly root: Node;
  private readonly parts: Text[] = [];
  private readonly sources: (Source | null)[] = [];

  constructor(
    label: string,
    private readonly isMarkup: boolean,
  ) {
    this.root = isMarkup ? parseLabel(label) : document.createTextNode(label);
    this.read(this.root);
    this.text = this.text.trimEnd();
  }

  private read(node: Node): void {
    if (node.nodeType === Node.TEXT_NODE) {
      const index = this.parts.push(node as Text) - 1;
      this.readText((node as Text).data, index);
      return;
    }
    if (node.nodeName === 'BR' || (node.previousSibling && blocks.has(node.nodeName))) this.add('\n', null);
    for (const child of node.childNodes) this.read(child);
  }

  private readText(data: string, index: number): void {
    if (data === data.normalize()) {
      for (let start = 0; start < data.length; start++) this.add(data[start], { index, start, end: start + 1 });
      return;
    }
    for (const { 0: sign, index: start } of data.matchAll(SIGNS)) {
      const source = { index, start, end: start + sign.length };
      for (const character of sign.normalize().split('')) this.add(character, source);
    }
  }

  private add(character: string, source: Source | null): void {
    // biome-ignore lint/suspicious/noControlCharactersInRegex: each of them separates words
    const isBlank = /[\s\x00-\x1f\x7f-\x9f]/.test(character);
    if (isBlank && (this.text === '' || this.text.endsWith(' '))) return;
    this.text += isBlank ? ' ' : toLower(character);
    this.sources.push(source);
  }

  /** Puts another text in place of a part, and says whether there was one to replace. */
  replace(start: number, end: number, replacement: string): boolean {
    const covered = this.sources.slice(start, end).filter(source => source !== null);
    const [first, last] = [covered[0], covered.at(-1)];
    if (!first || !last) return false;
    for (let index = first.index; index <= last.index; index++) {
      const part = this.parts[index];
      const from = index === first.index ? first.start : 0;
      const to = index === last.index ? last.end : part.length;
      part.replaceData(from, to - from, index === first.index ? replacement : '');
    }
    return true;
  }

  /** The label after what has been replaced. */
  getLabel(): string {
    return this.isMarkup ? (this.root as Element).innerHTML : (this.root as Text).data;
  }
}
