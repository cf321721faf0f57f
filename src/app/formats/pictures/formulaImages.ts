import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { strengthen } from '../../../editor/graph/labels/typesetFormulas';
import { Editor } from '../../../editor/ui/Editor';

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
