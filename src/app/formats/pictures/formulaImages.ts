import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../../editor/ui/Editor';
import { formulaMargin } from '../resources/formulaSpacing';

/** The typesetter's style sheet draws letters a little stronger, which it cannot do inside of images. */
const letterStroke = '3';

const strengthen = (drawing: Element): void => {
  for (const letter of drawing.querySelectorAll('[data-c]')) letter.setAttribute('stroke-width', letterStroke);
};

/**
 * Gives the formulas of a label usual elements around them, with the same room. The typesetter's own are taken out of
 * markup before it is drawn as a picture.
 */
export function replaceContainers(label: Element): void {
  for (const container of [...label.querySelectorAll('mjx-container')]) {
    const block = document.createElement('span');
    const isDisplayed = container.getAttribute('display') === 'true';
    if (isDisplayed) block.style.cssText = `display: block; margin: ${formulaMargin}; text-align: center;`;
    block.append(...container.childNodes);
    for (const drawing of block.querySelectorAll<SVGElement>(':scope > svg')) drawing.style.overflow = 'visible';
    strengthen(block);
    container.replaceWith(block);
  }
}

function createImage(formula: SVGElement): Element {
  const { style } = formula;
  const label = formula.closest<HTMLElement>('[style*="color:"]');
  const drawing = formula.cloneNode(true) as SVGElement;
  drawing.setAttribute('xmlns', qzConstants.NS_SVG);
  drawing.style.color = label?.style.color ?? '';
  strengthen(drawing);
  const image = formula.ownerDocument.createElementNS('http://www.w3.org/1999/xhtml', 'img') as HTMLImageElement;
  image.setAttribute('alt', '');
  image.setAttribute('src', Editor.createSvgDataUri(qzUtils.getXml(drawing)));
  const [width, height] = ['width', 'height'].map(name => formula.getAttribute(name));
  image.setAttribute(
    'style',
    `width: ${width}; height: ${height}; vertical-align: ${style.verticalAlign || 'baseline'};`,
  );
  return image;
}

/**
 * Makes typeset formulas images of the labels that they stand in. Some viewers leave HTML out, but still draw the
 * shapes that they find in it, in the corner of the picture.
 */
export function encloseFormulas(svgRoot: Element): void {
  for (const formula of [...svgRoot.querySelectorAll<SVGElement>('mjx-container > svg')]) {
    formula.replaceWith(createImage(formula));
  }
}
