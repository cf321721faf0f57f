/*
 * Writes a text and its runs as HTML, line by line. Each line opens a block, is cut wherever a run
 * begins or ends, and writes each piece through startTag and endTag. Open tags are kept on stacks
 * in the converter, which convertTxt2Html resets first, so two texts cannot be converted at the
 * same time. A list stays open across lines until a line of another kind or the end of the text
 * closes it.
 */
import { extend, feature } from '../../../core/compose';
import { fix1Digit, type Properties, type Run, toStyleValue } from '../lucidTypes';
import { LucidConverter } from './LucidConverter';

/** The runs that apply to a piece of text, by name. */
type RunMap = Readonly<Record<string, Run>>;

const lists = new Set(['ul', 'ol']);
const alignments = new Set(['left', 'center', 'right', 'justify']);

/**
 * A run counts when it overlaps the half-open range: one from 2 to 5 applies to 4–8 but not to
 * 5–8. Of several with the same name the last wins.
 */
const collect = (runs: Run[], start: number, end: number): RunMap =>
  Object.assign(
    Object.create(null),
    ...runs.filter(({ s = 0, e = Infinity }) => s < end && e > start).map(run => ({ [run.n]: run })),
  );

/**
 * The ampersand goes first, or the entities written by the later steps would be escaped again.
 */
const escapeAttribute = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;');

/** Writes formatted texts as HTML: blocks for lines and list items, in them pieces of text of the same look. */
const markup = feature<LucidConverter>()({
  convertTxt2Html(text: string, runs: Run[], properties: Properties): string {
    this.inlineTags = [];
    this.tagCounts = [];
    this.blockTags = [];
    this.isInList = false;
    let html = '';
    let start = 0;
    for (const line of text.split('\n')) {
      const end = start + line.length;
      // Offsets count from the start of the whole text. An empty line is widened to take in its
      // line break, so that its alignment and list kind are still found.
      html += this.startBlockTag(collect(runs, start, Math.max(end, start + 1)));
      const bounds = runs.flatMap(({ s = 0, e = end }) => [s, e]).filter(offset => offset > start && offset < end);
      // A run from 3 to 7 in a line of 10 characters gives the cuts 0, 3, 7, 10 and so three
      // pieces. An empty line has a single cut and no pieces.
      const cuts = [...new Set([start, ...bounds, end])].sort((a, b) => a - b);
      for (let i = 1; i < cuts.length; i++) {
        html += this.startTag(collect(runs, cuts[i - 1], cuts[i]), properties);
        html += this.endTag(text, cuts[i - 1], cuts[i], false, properties);
      }
      if (!line) html += '<br>';
      html += this.endBlockTag(false);
      start = end + 1;
    }
    return html + this.endBlockTag(true);
  },

  /** Opens the block of a line, and before the first item of a list the list. */
  startBlockTag(styles: RunMap): string {
    const align = alignments.has(styles['a']?.v) ? `text-align:${styles['a'].v};` : '';
    const { v: kind } = styles['t'] ?? {};
    const name = typeof kind === 'string' ? kind : kind?.t;
    const list = lists.has(name) ? name : null;
    let html = '';
    // Lists are not nested, so an open list is the bottom entry of the stack. Going from ul to ol,
    // or to plain text, closes it first.
    if (this.isInList && this.blockTags[0] !== list) {
      html += this.endBlockTag(true);
      this.isInList = false;
    }
    if (list && !this.isInList) {
      html += `<${list} style="margin:0;padding-left:20px;">`;
      this.blockTags.push(list);
      this.isInList = true;
    }
    const tag = list ? 'li' : 'div';
    this.blockTags.push(tag);
    return `${html}<${tag}${align && ` style="${align}"`}>`;
  },

  endBlockTag(force: boolean): string {
    let html = '';
    // Without force the loop stops at the open list, so just the item is closed.
    while (this.blockTags.length && (force || !this.isInList || !lists.has(this.blockTags.at(-1)!))) {
      html += `</${this.blockTags.pop()}>`;
    }
    return html;
  },

  startTag(styles: RunMap, properties: Properties = {}): string {
    // Nothing is opened or counted here. endTag then finds no open tag and wraps the piece in a
    // span with the default look.
    if (!Object.keys(styles).length) return '';
    let html = '';
    const read = (name: string): any => styles[name]?.v;
    const href = read('lk')?.length ? this.getLink(read('lk')[0]) : null;
    if (href) {
      html += `<a href="${escapeAttribute(href)}">`;
      this.inlineTags.push('a');
    }
    const size = Number(read('s'));
    const lines = [read('u') && 'underline', read('k') && 'line-through'].filter(Boolean);
    const isBold = read('b') || String(read('fc') ?? '').startsWith('Bold');
    const css = [
      `font-size:${size ? fix1Digit(size * this.scale) : this.defaultFontSize}px;`,
      read('c') && `color:${toStyleValue(this.getColor(read('c')))};`,
      isBold && 'font-weight: bold;',
      read('i') && 'font-style: italic;',
      read('ac') && 'text-transform: uppercase;',
      this.mapFontFamily(read('f') ?? properties['Font']),
      lines.length && `text-decoration: ${lines.join(' ')};`,
    ];
    this.inlineTags.push('span');
    // Tells endTag how many tags belong to this piece: link and span, or just the span.
    this.tagCounts.push(href ? 2 : 1);
    return `${html}<span style="${escapeAttribute(css.filter(Boolean).join(''))}">`;
  },

  /** Writes a piece of text, and closes what was opened for it. */
  endTag(text: string | null, start: number, end: number, all = false, properties: Properties = {}): string {
    let piece = text?.slice(start, end) ?? '';
    if (this.isInList) piece = piece.trim();
    let html = '';
    if (!this.inlineTags.length && piece) {
      html += `<span style="font-size:${this.defaultFontSize}px;${this.mapFontFamily(properties['Font'])}">`;
      this.inlineTags.push('span');
      this.tagCounts.push(1);
    }
    html += piece.replaceAll('<', '&lt;').replaceAll('>', '&gt;');
    // The counts must add up to the number of open inline tags, otherwise the loop for all would
    // not come to an end.
    do {
      for (let count = this.tagCounts.pop() ?? 0; count > 0; count--) html += `</${this.inlineTags.pop()}>`;
    } while (all && this.inlineTags.length);
    return html;
  },
});

type Markup = typeof markup;
declare module './LucidConverter' {
  interface LucidConverter extends Markup {}
}
extend(LucidConverter, markup);
