import { getDraft } from '../../../editor/graph/svg/DrawingDraft';
import { getPictureXml } from './pictureXml';

/** How many elements a layer holds. */
const layerSize = 1000;

/** More of that would take longer to load again for each layer than the layers save. */
const maxCssLength = 50_000;

/** What shows something of other places, or changes what lies behind it. */
const dependent = 'use, [style*="blend"], [style*="backdrop"]';

/** The group of all that lies above the background, if it can be shown piece by piece. */
function findDrawing(root: Element): Element | null {
  const drawing = [...root.children].find(({ localName }) => localName === 'g');
  // Effects on the whole drawing, such as its shadow, are told by attributes
  if (!drawing || drawing.hasAttributes() || root.hasAttribute('class') || root.querySelector(dependent)) return null;
  const css = Array.from(root.getElementsByTagName('style'), ({ textContent }) => textContent ?? '');
  return css.join('').length > maxCssLength ? null : drawing;
}

interface Layer {
  xml: string;
  /** How much of the picture is there with it. */
  share: number;
}

/**
 * Takes a picture apart into layers that show the same one above the other. The window answers its user between them, while
 * it can't when the browser loads a large picture. That also takes far more memory.
 */
export function* takeLayers(root: SVGSVGElement): Generator<Layer> {
  const drawing = findDrawing(root);
  const content = drawing && ((getDraft(root) as unknown as Element | null) ?? drawing);
  const elements = content ? [...content.childNodes] : [];
  if (elements.length <= layerSize) {
    yield { xml: getPictureXml(root), share: 1 };
    return;
  }
  const behind = [...root.children]
    .slice(0, [...root.children].indexOf(drawing!))
    .filter(({ localName }) => localName !== 'defs');
  for (let end = layerSize; end - layerSize < elements.length; end += layerSize) {
    content!.replaceChildren(...elements.slice(end - layerSize, end));
    yield { xml: getPictureXml(root), share: Math.min(1, end / elements.length) };
    root.style.backgroundColor = '';
    for (const element of behind) element.remove();
  }
}
