import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { replaceContainers } from '../../../editor/graph/labels/typesetFormulas';
import { DrawnElement, getDraft, writeDrawn } from '../../../editor/graph/svg/DrawingDraft';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { goOn } from '../../../editor/ui/LongWork';
import { encloseFormulas } from './formulaImages';
import { drawLabels, type Markup } from './labelSheets';

/** Labels are written as HTML, which only browsers show in pictures. Other viewers get a picture of each label. */

type Size = Pick<Markup, 'width' | 'height'>;

/** The element from which viewers choose the HTML or what stands behind it. */
type Choice = Element | DrawnElement;

interface LabelPicture extends Markup {
  choice: Choice;
  x: number;
  y: number;
}

const toInteger = (length: string): number => Number.parseInt(length, 10) || 0;

/** Boxes without a length of their own are as long as their text. */
const isFitted = (length: string): boolean => length === '1px';

/** How far a label reaches back from its anchor, as a part of its length. */
const shifts: Record<string, number> = { 'unsafe center': 0.5, 'unsafe flex-end': 1 };

/** The part of a label's CSS that tells where it stands. */
const place = /padding-top: ([^;]*); margin-left: ([^;]*)/;

/** The outermost element of a label, or its draft. */
type Source = HTMLElement | DrawnElement;

const getSource = (choice: Choice): Source | null =>
  choice instanceof DrawnElement
    ? ((choice.firstElementChild as DrawnElement).firstElementChild as DrawnElement)
    : choice.querySelector('div');

const getPlace = (source: Source): Pick<CSSStyleDeclaration, 'paddingTop' | 'marginLeft'> => {
  if (!(source instanceof DrawnElement)) return source.style;
  const [, paddingTop, marginLeft] = place.exec(source.getAttribute('style')!)!;
  return { paddingTop, marginLeft };
};

/** A copy for the page. */
function copySource(source: Source): HTMLElement {
  if (!(source instanceof DrawnElement)) return document.importNode(source, true);
  const parent = document.createElement('div');
  parent.innerHTML = writeDrawn(source);
  const copy = parent.firstElementChild as HTMLElement;
  copy.removeAttribute('xmlns');
  return copy;
}

/** A label as it stands in a picture of its own, wherever it belongs in the drawing. */
class Label {
  readonly box: HTMLElement;
  readonly html: string;
  private readonly shiftX: number;
  private readonly shiftY: number;
  /** The width in which the text is wrapped, or 0. A long word or formula reaches beyond it. */
  private readonly wrapWidth: number;

  constructor(readonly source: Source) {
    this.box = copySource(source);
    replaceContainers(this.box);
    const { style } = this.box;
    const { width, height, writingMode, alignItems, justifyContent } = style;
    const isVertical = writingMode.startsWith('vertical-');
    const isFromRight = isVertical && writingMode.endsWith('-rl');
    this.shiftY = isFitted(height) ? (shifts[alignItems] ?? 0) : 0;
    const across = isFromRight && alignItems !== 'unsafe center' ? 1 - (shifts[alignItems] ?? 0) : shifts[alignItems];
    this.shiftX = (isVertical ? across : shifts[justifyContent]) ?? 0;
    this.wrapWidth = isFitted(width) ? 0 : toInteger(width);
    // The box becomes as wide as the picture, so that nothing hangs out of it.
    if (this.wrapWidth) style.minWidth = '100%';
    if (isFitted(isVertical ? width : height)) {
      style.alignItems = isFromRight ? 'unsafe flex-end' : 'unsafe flex-start';
    }
    if (isFitted(isVertical ? height : width)) style.justifyContent = 'unsafe flex-start';
    style.paddingTop = style.marginLeft = '';
    this.html = new XMLSerializer().serializeToString(this.box);
  }

  private get text(): HTMLElement {
    return this.box.querySelector('div')!;
  }

  /** Reads the layout of the page, which the label has to be a part of. */
  measure(): Size {
    const { height } = this.box.style;
    const text = this.text.getBoundingClientRect();
    return {
      width: Math.max(this.wrapWidth, Math.ceil(text.width)),
      height: isFitted(height) ? Math.ceil(text.height) : toInteger(height),
    };
  }

  /** The picture of the label in a choice, whose own HTML says where it stands. */
  place(choice: Choice, { width, height }: Size): LabelPicture {
    const { marginLeft, paddingTop } = getPlace(getSource(choice)!);
    // Letters may reach below their line.
    const descent = Math.ceil(toInteger(this.text.style.fontSize) / 4);
    const x = toInteger(marginLeft) - this.shiftX * (width - this.wrapWidth);
    const y = toInteger(paddingTop) - this.shiftY * height;
    return { choice, html: this.html, x, y, width, height: height + descent };
  }
}

/** What tells labels apart, but for their places and, if they aren't drafts, their markup. */
const getLook = (source: Source): string =>
  source instanceof DrawnElement
    ? writeDrawn(source).replace(place, '')
    : Array.from(source.attributes, ({ value }) => value.replace(/(padding-top|margin-left): [^;]*/g, '')).join('|') +
      source.textContent;

/** Whether labels that look the same have the same markup. */
const hasSameMarkup = (a: Source, b: Source): boolean =>
  a instanceof DrawnElement || b instanceof DrawnElement
    ? a instanceof DrawnElement && b instanceof DrawnElement
    : !!a.firstChild?.isEqualNode(b.firstChild);

/** How many labels are read or measured at a time. */
const PORTION = 200;
/** The shares of the whole that are done once all labels are read, and measured. */
const READ = 0.15;
const MEASURED = 0.3;

/** Large drawings say the same in many places: all that is done for a label serves those that are equal. */
async function findLabels(choices: Choice[]): Promise<Map<Choice, Label>> {
  const labels = new Map<Choice, Label>();
  const known = new Map<string, Label[]>();
  for (const [i, choice] of choices.entries()) {
    if (i % PORTION === 0) await goOn(READ * i, choices.length);
    const source = getSource(choice);
    if (!source) continue;
    const look = getLook(source);
    const similar = known.get(look) ?? [];
    known.set(look, similar);
    const equal = similar.find(label => hasSameMarkup(label.source, source));
    try {
      const label = equal ?? new Label(source);
      if (!equal) similar.push(label);
      labels.set(choice, label);
    } catch (error) {
      console.warn(error);
    }
  }
  return labels;
}

/** Measures labels in one layout of the page. */
function measureTogether(labels: Label[]): [Label, Size][] {
  const place = document.createElement('div');
  place.style.cssText = 'position: absolute; left: 0; top: 0; visibility: hidden;';
  for (const { box } of labels) {
    box.style.position = 'absolute';
    place.append(box);
  }
  document.body.append(place);
  try {
    return labels.map(label => [label, label.measure()]);
  } finally {
    place.remove();
  }
}

async function measureLabels(choices: Choice[]): Promise<LabelPicture[]> {
  const labels = await findLabels(choices);
  const unique = [...new Set(labels.values())];
  const sizes = new Map<Label, Size>();
  for (let i = 0; i < unique.length; i += PORTION) {
    await goOn(READ + ((MEASURED - READ) * i) / unique.length);
    for (const [label, size] of measureTogether(unique.slice(i, i + PORTION))) sizes.set(label, size);
  }
  return [...labels].map(([choice, label]) => label.place(choice, sizes.get(label)!)).filter(({ width }) => width > 0);
}

/** Puts a picture in the place of a simplified label. The label stays when it cannot be drawn. */
function replaceLabel({ choice, x, y, width, height }: LabelPicture, address: string | null): void {
  if (!address) return;
  const attributes = { x, y: y + 0.5, width, height };
  if (choice instanceof DrawnElement) {
    choice.showPicture(address, attributes);
    return;
  }
  const image = choice.ownerDocument.createElementNS(qzConstants.NS_SVG, 'image');
  for (const [name, value] of Object.entries(attributes)) image.setAttribute(name, String(value));
  image.setAttributeNS(qzConstants.NS_XLINK, 'xlink:href', address);
  choice.lastElementChild!.replaceWith(image);
}

async function replaceLabels(svgRoot: Element): Promise<void> {
  const css = Array.from(svgRoot.getElementsByTagName('style'), ({ textContent }) => textContent).join('\n');
  const drafted = getDraft(svgRoot)?.findAll('switch') ?? [];
  const labels = await measureLabels([...svgRoot.getElementsByTagName('switch'), ...drafted]);
  const pictures = await drawLabels(labels, css, MEASURED);
  for (const label of labels) replaceLabel(label, pictures.get(label.html)!);
  // A style sheet that darkens the picture leaves images as they are.
  if (!svgRoot.hasAttribute('class')) encloseFormulas(svgRoot);
}

const labelPictures = feature<EditorUi>()({
  /** Lets viewers that know no HTML show the labels of a picture as they look in the editor. */
  replaceAlternateContent(
    svgRoot: Element,
    _theme: string | null | undefined,
    callback: (svgRoot: Element) => void,
  ): void {
    replaceLabels(svgRoot)
      .catch(console.warn)
      .then(() => callback(svgRoot));
  },
});

type LabelPictures = typeof labelPictures;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends LabelPictures {}
}
extend(EditorUi, labelPictures);
