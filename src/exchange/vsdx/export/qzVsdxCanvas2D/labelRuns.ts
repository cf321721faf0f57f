import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';
import { Graph } from '../../../../editor/graph';

/** What a run of a label looks like. */
export interface RunStyle {
  fontSize?: number;
  fontFamily?: string;
  fontColor?: string | null;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  isStruck?: boolean;
  /** 1 for raised letters, 2 for lowered ones. */
  position?: number;
  align?: string | null;
  isRightToLeft?: boolean;
  /** How far lines are from the side where they begin, as in lists. */
  indent?: number;
  /** How far the mark of a list stands out before its item. */
  markWidth?: number;
  /** What the first run of a paragraph leaves free above it. */
  spaceBefore?: number;
  /** The run ends a line. */
  blockElem?: boolean;
}

export interface LabelPlace {
  x: number;
  y: number;
  /** Null for a label that is as wide as its text. */
  width: number | null;
  /** That of a label that fills its cell. */
  height?: number | null;
  align?: string | null;
  valign?: string | null;
}

export interface Run {
  text: string;
  style: RunStyle;
  /** Where its letters are on the page; list marks and blank lines have none. */
  box?: DOMRect;
}

const lineDisplays = /^(block|list-item|flex|grid|table|table-row)$/;
const boldWeight = 600;

const getFamily = (families: string): string =>
  families
    .split(',')[0]
    .trim()
    .replace(/^["']|["']$/g, '');

const positions: Record<string, number> = { super: 1, sub: 2 };

/** The sides where lines begin and end have names of their own. */
function getAlign({ textAlign, direction }: CSSStyleDeclaration): string {
  const align = textAlign.replace(/^-\w+-/, '');
  if (direction !== 'rtl') return align;
  return { start: 'right', end: 'left' }[align] ?? align;
}

const addLengths = (...lengths: string[]): number =>
  lengths.reduce((sum, length) => sum + (Number.parseFloat(length) || 0), 0);

/** What lists and quotations leave free where lines begin. The padding around all of a label has a place of its own. */
function getIndent({ style, parentElement }: HTMLElement, css: CSSStyleDeclaration): number {
  if (!lineDisplays.test(css.display)) return 0;
  const isWhole = parentElement?.childNodes.length === 1 && parentElement.parentElement === document.body;
  if (css.direction === 'rtl') return addLengths(css.paddingRight, css.marginRight);
  return addLengths(css.paddingLeft, css.marginLeft) - (isWhole ? addLengths(style.paddingLeft) : 0);
}

function getStyle(element: HTMLElement, parent: RunStyle): RunStyle {
  const css = getComputedStyle(element);
  const position = positions[css.verticalAlign];
  return {
    // Readers of packages make raised letters smaller themselves, as browsers do.
    fontSize: position ? parent.fontSize : Number.parseFloat(css.fontSize),
    isStruck: parent.isStruck || css.textDecorationLine.includes('line-through'),
    position: position ?? parent.position,
    fontFamily: getFamily(css.fontFamily),
    fontColor: css.color,
    bold: Number(css.fontWeight) >= boldWeight,
    italic: css.fontStyle !== 'normal',
    // Decorations of an element also run under what is in it.
    underline: parent.underline || css.textDecorationLine.includes('underline'),
    align: getAlign(css),
    isRightToLeft: css.direction === 'rtl',
    indent: Math.max(0, (parent.indent ?? 0) + getIndent(element, css)),
  };
}

/** The mark stands before all lines of its item. */
function createListMark(item: HTMLElement, parent: RunStyle): Run {
  const items = [...item.parentElement!.children].filter(child => child.nodeName === 'LI');
  const isNumber = getComputedStyle(item).listStyleType === 'decimal';
  const text = isNumber ? `${items.indexOf(item) + 1}. ` : '• ';
  const style = getStyle(item, parent);
  const { width } = qzUtils.getSizeForString(text.replace(' ', '&nbsp;'), style.fontSize, style.fontFamily);
  return { text, style: { ...style, markWidth: Math.min(width, style.indent ?? 0) } };
}

function getTextBox(node: Text): DOMRect {
  const range = document.createRange();
  range.selectNode(node);
  return range.getBoundingClientRect();
}

/** Less lies between lines by rounding, and around the cells of tables. */
const leastSpace = 3;

/** Adds what paragraphs, headings and lists leave free between them, and the first one above it. */
function addSpaces(runs: Run[], top: number): void {
  let line: Run[] = [];
  let end: number | null = top;
  for (const run of runs) {
    line.push(run);
    if (!run.style.blockElem && run !== runs.at(-1)) continue;
    const boxes = line.flatMap(({ box }) => box ?? []);
    const space = end === null || !boxes.length ? 0 : Math.min(...boxes.map(({ top }) => top)) - end;
    if (space >= leastSpace) line[0].style = { ...line[0].style, spaceBefore: Math.round(space) };
    end = boxes.length ? Math.max(...boxes.map(({ bottom }) => bottom)) : null;
    line = [];
  }
}

/** Splits the contents of an element on the page into runs. */
export function processNodeChildren(nodes: Iterable<Node>, style: RunStyle, runs: Run[]): void {
  const endLine = (isForced: boolean): void => {
    const last = runs.at(-1);
    if (last && !last.style.blockElem) last.style = { ...last.style, blockElem: true };
    else if (isForced) runs.push({ text: '', style: { ...style, blockElem: true } });
  };
  for (const node of nodes) {
    if (node instanceof Text) {
      const isPreformatted = getComputedStyle(node.parentElement!).whiteSpace.startsWith('pre');
      const isLineStart = !runs.length || !!runs.at(-1)!.style.blockElem;
      let text = isPreformatted ? node.data : collapseSpace(node.data);
      if (isLineStart && !isPreformatted) text = text.trimStart();
      if (text) runs.push({ text, style: { ...style }, box: getTextBox(node) });
    } else if (node instanceof HTMLElement) {
      const { display } = getComputedStyle(node);
      const isLine = lineDisplays.test(display);
      if (isLine && runs.length) endLine(false);
      if (display === 'table-cell' && node.previousElementSibling) runs.push({ text: '\t', style: { ...style } });
      if (node.nodeName === 'BR') endLine(true);
      else if (node.nodeName === 'LI') runs.push(createListMark(node, style));
      // The line itself is a figure, for which a blank line keeps as much room in any reader.
      else if (node.nodeName === 'HR') runs.push({ text: '', style: { ...style, blockElem: true } });
      processNodeChildren(node.childNodes, getStyle(node, style), runs);
      if (isLine && runs.length) endLine(false);
    }
  }
}

const collapseSpace = (text: string): string => text.replace(/[ \t\r\n]+/g, ' ');

/** Puts a label's markup on the page, where nobody sees it. Whoever asks for that removes it. */
export function layOut(markup: string | Node, style: RunStyle): HTMLElement {
  const element = document.createElement('div');
  element.style.cssText = `position: absolute; visibility: hidden; text-align: ${style.align ?? qzConstants.ALIGN_CENTER}`;
  element.style.font = `${style.italic ? 'italic ' : ''}${style.bold ? 'bold ' : ''}${style.fontSize}px Helvetica`;
  element.style.fontFamily = style.fontFamily ?? '';
  element.style.color = style.fontColor ?? '';
  element.style.direction = style.isRightToLeft ? 'rtl' : 'ltr';
  // In a dark window, links are pale.
  element.style.colorScheme = 'light';
  const source = typeof markup === 'string' ? markup : (markup as Element).outerHTML;
  element.innerHTML = Graph.sanitizeHtml(source);
  document.body.append(element);
  return element;
}

/** The runs of a label's markup, which is laid out on the page for a moment unless it is a mere text. */
export function getMarkupRuns(markup: string | Node, style: RunStyle): Run[] {
  if (typeof markup === 'string' && !/[<&]/.test(markup)) {
    const text = collapseSpace(markup).trimStart();
    return text ? [{ text, style: { ...style } }] : [];
  }
  const element = layOut(markup, style);
  try {
    const runs: Run[] = [];
    processNodeChildren(element.childNodes, style, runs);
    addSpaces(runs, element.getBoundingClientRect().top + getPadding(markup)[2]);
    return runs;
  } finally {
    element.remove();
  }
}

/** What the element around all of a label leaves free at its left, right, upper and lower side. */
export function getPadding(markup: string | Node): [left: number, right: number, top: number, bottom: number] {
  const template = document.createElement('template');
  if (typeof markup === 'string') template.innerHTML = markup;
  const [root, ...others] = typeof markup === 'string' ? template.content.childNodes : [markup];
  const style = root instanceof HTMLElement && others.length === 0 ? root.style : null;
  const read = (length?: string): number => Number.parseFloat(length ?? '') || 0;
  return [read(style?.paddingLeft), read(style?.paddingRight), read(style?.paddingTop), read(style?.paddingBottom)];
}

export const getPlainRuns = (text: string, style: RunStyle): Run[] =>
  text.split('\n').map(line => ({ text: line, style: { ...style, blockElem: true } }));
