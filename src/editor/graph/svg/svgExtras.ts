/*
 * Adds to an SVG root that is already drawn: a drop shadow with room for it, and a note for
 * viewers that cannot show HTML labels. Both operations change the given root in place and build
 * their elements through createElement. They become methods of Graph when this module is loaded,
 * which also sets the default text and link of the note.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import '../../settings';
import { Graph } from '../Graph';

const { NS_SVG, NS_XLINK } = qzConstants;

const EXTENSIBILITY = 'http://www.w3.org/TR/SVG11/feature#Extensibility';

/** How much the shadow of the whole diagram sticks out. */
const SHADOW_ROOM = 6;

/**
 * Appends to the end of the parent and returns the new element, so calls can nest; a different
 * position needs a move afterwards.
 */
const createElement = (parent: Element, name: string, attributes: Record<string, string>): Element => {
  const element = parent.ownerDocument.createElementNS(NS_SVG, name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value);
  return parent.appendChild(element);
};

/** What is added to a finished drawing. */
const svgExtras = feature<Graph>()({
  /** The drop shadow of a drawing, by default on its first group. */
  addSvgShadow(svgRoot: Element, group?: Element | null, createOnly = false, extendCanvas = true): Element {
    const { svgShadowBlur, svgShadowSize, svgShadowColor, svgShadowOpacity } = this;
    const size = String(svgShadowSize);
    let defs = svgRoot.getElementsByTagName('defs')[0] as Element | undefined;
    if (!defs) {
      defs = createElement(svgRoot, 'defs', {});
      // This moves the new element from the end to the front, ahead of the drawing that refers to
      // it.
      svgRoot.prepend(defs);
    }
    const filter = createElement(defs, 'filter', { id: this.shadowId });
    const blur = { in: 'SourceAlpha', stdDeviation: String(svgShadowBlur), result: 'blur' };
    createElement(filter, 'feGaussianBlur', blur);
    createElement(filter, 'feOffset', { in: 'blur', dx: size, dy: size, result: 'offsetBlur' });
    const flood = { 'flood-color': svgShadowColor, 'flood-opacity': String(svgShadowOpacity), result: 'offsetColor' };
    createElement(filter, 'feFlood', flood);
    // Keeps the flood colour only where the shifted blur is opaque. The result reuses the name
    // offsetBlur, so the blend below gets the coloured shadow.
    createElement(filter, 'feComposite', {
      in: 'offsetColor',
      in2: 'offsetBlur',
      operator: 'in',
      result: 'offsetBlur',
    });
    createElement(filter, 'feBlend', { in: 'SourceGraphic', in2: 'offsetBlur' });
    if (createOnly) return filter;

    const drawing = group ?? svgRoot.getElementsByTagName('g')[0];
    if (!drawing) return filter;
    drawing.setAttribute('filter', `url(#${this.shadowId})`);
    // Reads "100px" as 100. Without a readable width the sizes stay as they are, though the filter
    // is already applied.
    const width = Number.parseInt(svgRoot.getAttribute('width') ?? '', 10);
    if (!extendCanvas || Number.isNaN(width)) return filter;
    svgRoot.setAttribute('width', String(width + SHADOW_ROOM));
    const height = Number.parseInt(svgRoot.getAttribute('height') ?? '0', 10);
    svgRoot.setAttribute('height', String(height + SHADOW_ROOM));
    // The viewBox grows by as much as the size, so the drawing keeps its scale and the room
    // appears at the right and bottom.
    const box = svgRoot.getAttribute('viewBox')?.split(' ') ?? [];
    if (box.length > 3) {
      const [x, y, w, h] = box;
      svgRoot.setAttribute('viewBox', [x, y, Number(w) + SHADOW_ROOM, Number(h) + SHADOW_ROOM].join(' '));
    }
    return filter;
  },

  /** Tells readers whose viewer knows no HTML that they see simplified labels. */
  addForeignObjectWarning(_canvas: unknown, root: Element): void {
    const key = Graph.foreignObjectWarningText;
    const hasLabels = root.getElementsByTagName('foreignObject').length > 0;
    if (!key || urlParams['svg-warning'] === '0' || !hasLabels) return;
    const choice = createElement(root, 'switch', {});
    // Viewers that support the feature pick this empty group and show nothing; others fall through
    // to the link.
    createElement(choice, 'g', { requiredFeatures: EXTENSIBILITY });
    const link = createElement(choice, 'a', { transform: 'translate(0,-5)' });
    link.setAttributeNS(NS_XLINK, 'xlink:href', Graph.foreignObjectWarningLink);
    link.setAttribute('target', '_blank');
    // Centres the text at the bottom edge, from which the link's transform lifts it by 5.
    const place = { 'text-anchor': 'middle', 'font-size': '10px', x: '50%', y: '100%' };
    createElement(link, 'text', place).textContent = qzResources.get(key);
  },
});

type SvgExtras = typeof svgExtras;
declare module '../Graph' {
  interface Graph extends SvgExtras {}
  namespace Graph {
    /** A text or the key of one; empty for no warning. */
    let foreignObjectWarningText: string;
    let foreignObjectWarningLink: string;
  }
}
extend(Graph, svgExtras);
Graph.foreignObjectWarningText = 'simplifiedLabels';
Graph.foreignObjectWarningLink = 'https://developer.mozilla.org/docs/Web/SVG/Element/foreignObject';
