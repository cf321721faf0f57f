import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { goOn } from '../../../editor/ui/LongWork';
import { encloseFormulas } from './formulaImages';
import { type Area, type Label, LabelReader, type Size } from './labelMarkup';
import { drawLabels, type Markup } from './labelSheets';

/** Labels are written as HTML, which only browsers show in pictures. Other viewers get a picture of each label. */

interface LabelPicture extends Markup, Area {
  /** The element from which viewers choose the HTML or what stands behind it. */
  choice: Element;
}

const getSource = (choice: Element): HTMLElement | null => choice.querySelector('div');

/** How many labels are read or measured at a time. */
const PORTION = 200;
/** The shares of the whole that are done once all labels are read, and measured. */
const READ = 0.15;
const MEASURED = 0.3;

async function findLabels(choices: Element[], reader: LabelReader): Promise<Map<Element, Label>> {
  const labels = new Map<Element, Label>();
  for (const [i, choice] of choices.entries()) {
    if (i % PORTION === 0) await goOn(READ * i, choices.length);
    const source = getSource(choice);
    if (!source) continue;
    try {
      labels.set(choice, reader.read(source));
    } catch (error) {
      console.warn(error);
    }
  }
  return labels;
}

/** Measures labels in one layout of the page, apart from the styles of that: browsers look for them at each element. */
function measureTogether(labels: Label[], css: string): [Label, Size][] {
  const place = document.createElement('div');
  place.style.cssText = 'position: absolute; left: 0; top: 0; width: 0; visibility: hidden;';
  const style = document.createElement('style');
  style.textContent = css;
  place.attachShadow({ mode: 'open' }).append(style, ...labels.map(({ box }) => box));
  document.body.append(place);
  try {
    return labels.map(label => [label, label.measure()]);
  } finally {
    place.remove();
  }
}

async function measureLabels(choices: Element[], reader: LabelReader): Promise<LabelPicture[]> {
  const labels = await findLabels(choices, reader);
  const unique = [...new Set(labels.values())];
  const sizes = new Map<Label, Size>();
  for (let i = 0; i < unique.length; i += PORTION) {
    await goOn(READ + ((MEASURED - READ) * i) / unique.length);
    for (const [label, size] of measureTogether(unique.slice(i, i + PORTION), reader.css)) sizes.set(label, size);
  }
  return Array.from(labels, ([choice, label]) => {
    const area = label.getArea(getSource(choice)!, sizes.get(label)!);
    return { choice, html: label.html, ...area };
  }).filter(({ width }) => width > 0);
}

/** Puts a picture in the place of a simplified label. The label stays when it cannot be drawn. */
function replaceLabel({ choice, x, y, width, height }: LabelPicture, address: string | null): void {
  if (!address) return;
  const image = choice.ownerDocument.createElementNS(qzConstants.NS_SVG, 'image');
  for (const [name, value] of Object.entries({ x, y: y + 0.5, width, height })) image.setAttribute(name, String(value));
  image.setAttributeNS(qzConstants.NS_XLINK, 'xlink:href', address);
  choice.lastElementChild!.replaceWith(image);
}

async function replaceLabels(svgRoot: Element): Promise<void> {
  const css = Array.from(svgRoot.getElementsByTagName('style'), ({ textContent }) => textContent).join('\n');
  const reader = new LabelReader();
  const labels = await measureLabels([...svgRoot.getElementsByTagName('switch')], reader);
  const pictures = await drawLabels(labels, css + reader.css, MEASURED);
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
