import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { encloseFormulas, replaceContainers } from './formulaImages';
import { drawLabels, type Markup } from './labelSheets';

/** Labels are written as HTML, which only browsers show in pictures. Other viewers get a picture of each label. */

type Size = Pick<Markup, 'width' | 'height'>;

interface LabelPicture extends Markup {
  /** The element from which viewers choose the HTML or what stands behind it. */
  choice: Element;
  x: number;
  y: number;
}

const toInteger = (length: string): number => Number.parseInt(length, 10) || 0;

/** Boxes without a length of their own are as long as their text. */
const isFitted = (length: string): boolean => length === '1px';

/** How far a label reaches back from its anchor, as a part of its length. */
const shifts: Record<string, number> = { 'unsafe center': 0.5, 'unsafe flex-end': 1 };

/** A label as it stands in a picture of its own, wherever it belongs in the drawing. */
class Label {
  readonly box: HTMLElement;
  readonly html: string;
  private readonly shiftX: number;
  private readonly shiftY: number;
  /** The width in which the text is wrapped, or 0. A long word or formula reaches beyond it. */
  private readonly wrapWidth: number;

  constructor(readonly source: HTMLElement) {
    this.box = document.importNode(source, true);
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
  place(choice: Element, { width, height }: Size): LabelPicture {
    const { marginLeft, paddingTop } = choice.querySelector('div')!.style;
    // Letters may reach below their line.
    const descent = Math.ceil(toInteger(this.text.style.fontSize) / 4);
    const x = toInteger(marginLeft) - this.shiftX * (width - this.wrapWidth);
    const y = toInteger(paddingTop) - this.shiftY * height;
    return { choice, html: this.html, x, y, width, height: height + descent };
  }
}

/** What tells labels apart, but for their places and their markup. */
const getLook = (source: Element): string =>
  Array.from(source.attributes, ({ value }) => value.replace(/(padding-top|margin-left): [^;]*/g, '')).join('|') +
  source.textContent;

/** Large drawings say the same in many places: all that is done for a label serves those that are equal. */
function findLabels(choices: Element[]): Map<Element, Label> {
  const labels = new Map<Element, Label>();
  const known = new Map<string, Label[]>();
  for (const choice of choices) {
    const source = choice.querySelector('div');
    if (!source) continue;
    const look = getLook(source);
    const similar = known.get(look) ?? [];
    known.set(look, similar);
    const content = source.firstChild;
    const equal = similar.find(label => label.source.firstChild?.isEqualNode(content));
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

/** Measures all labels in one layout of the page. */
function measureLabels(choices: Element[]): LabelPicture[] {
  const labels = findLabels(choices);
  const unique = [...new Set(labels.values())];
  const place = document.createElement('div');
  place.style.cssText = 'position: absolute; left: 0; top: 0; visibility: hidden;';
  for (const { box } of unique) {
    box.style.position = 'absolute';
    place.append(box);
  }
  document.body.append(place);
  try {
    const sizes = new Map(unique.map(label => [label, label.measure()]));
    return [...labels]
      .map(([choice, label]) => label.place(choice, sizes.get(label)!))
      .filter(({ width }) => width > 0);
  } finally {
    place.remove();
  }
}

/** Puts a picture in the place of a simplified label. The label stays when it cannot be drawn. */
function replaceLabel({ choice, x, y, width, height }: LabelPicture, address: string | null): void {
  if (!address) return;
  const image = choice.ownerDocument.createElementNS(qzConstants.NS_SVG, 'image');
  const attributes = { x, y: y + 0.5, width, height };
  for (const [name, value] of Object.entries(attributes)) image.setAttribute(name, String(value));
  image.setAttributeNS(qzConstants.NS_XLINK, 'xlink:href', address);
  choice.lastElementChild!.replaceWith(image);
}

async function replaceLabels(svgRoot: Element): Promise<void> {
  const css = Array.from(svgRoot.getElementsByTagName('style'), ({ textContent }) => textContent).join('\n');
  const labels = measureLabels([...svgRoot.getElementsByTagName('switch')]);
  const pictures = await drawLabels(labels, css);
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
