import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';

/** Lets the rules of a style sheet hold only inside the element with an id. */
function limitRules(css: string, id: string): string {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(css);
  const limit = (rule: CSSRule): string => {
    if (!(rule instanceof CSSStyleRule)) return rule.cssText;
    rule.selectorText = rule.selectorText
      .split(',')
      .map(selector => `#${id} ${selector.trim()}`)
      .join(', ');
    return rule.cssText;
  };
  return Array.from(sheet.cssRules, rule => `${limit(rule)}\n`).join('');
}

/** The drawing inside an SVG image, ready to become a part of another one; null for other images. */
function getSvgSubtree(href: string | null): Element | null {
  const text = Graph.getSvgFromDataUri(href);
  if (!text) return null;
  const root = Graph.sanitizeNode(qzUtils.parseXml(text).documentElement);
  const styles = [...root.getElementsByTagName('style')];
  if (styles.length > 0) {
    root.id = `svg-image-${Editor.guid()}`;
    for (const style of styles) style.textContent = limitRules(style.textContent ?? '', root.id);
  }
  for (const element of [root, ...root.querySelectorAll('[data-cell-id]')]) element.removeAttribute('data-cell-id');
  return root;
}

/** Replaces an SVG image by the drawing in it. Others, and those that cannot be read, stay images. */
function replaceSvgImage(imageElement: Element): void {
  try {
    const source = getSvgSubtree(imageElement.getAttributeNS(qzConstants.NS_XLINK, 'href'));
    if (source?.localName !== 'svg') return;
    const { ownerDocument } = imageElement;
    const drawing = ownerDocument.importNode(source, true) as SVGSVGElement;
    for (const name of ['x', 'y', 'width', 'height']) {
      const value = imageElement.getAttribute(name);
      if (value !== null) drawing.setAttribute(name, value);
    }
    drawing.style.fontFamily = 'initial';
    const group = ownerDocument.createElementNS(qzConstants.NS_SVG, 'g');
    const transform = imageElement.getAttribute('transform');
    if (transform) group.setAttribute('transform', transform);
    group.append(drawing);
    imageElement.replaceWith(group);
  } catch (error) {
    console.warn(error);
  }
}

const inlineSvg = feature<EditorUi>()({
  /** Makes the shapes of SVG images a part of the picture that shows them. */
  embedSvgImages(svgRoot: Element): void {
    for (const image of [...svgRoot.getElementsByTagName('image')]) EditorUi.replaceSvgImage(image);
  },
});

type InlineSvg = typeof inlineSvg;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends InlineSvg {}
  namespace EditorUi {
    let getSvgSubtree: (href: string | null) => Element | null;
    let replaceSvgImage: (imageElement: Element) => void;
  }
}
extend(EditorUi, inlineSvg);
Object.assign(EditorUi, { getSvgSubtree, replaceSvgImage });
