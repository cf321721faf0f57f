/*
 * Builds new SVG documents and image objects, and reads the markup back out of SVG data addresses.
 * The helpers are copied onto Graph as statics when the module loads, and they call each other's
 * values through Graph, so that step has to run before any of them is used. Text that can't be
 * decoded gives null instead of an exception.
 */
import { createSvgDataUri } from '../../../core/io/svgDataUri';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzImage } from '../../../core/util/qzImage';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

const { NS_SVG, NS_XLINK } = qzConstants;

/**
 * atob gives one character per byte, so the bytes are decoded again as UTF-8: "w6k=" becomes C3
 * A9, then "é".
 */
const fromBase64 = (base64: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(base64), character => character.charCodeAt(0)));

/** SVG files and pictures made from scratch. */
const statics = {
  /** The lines that stand before the markup of an SVG file. */
  xmlDeclaration: '<?xml version="1.0" encoding="UTF-8"?>',
  svgFileComment: '<!-- This picture holds its diagram: open the file in the editor to change it. -->',
  svgDoctype: '<!DOCTYPE svg PUBLIC "-//W3C//DTD SVG 1.1//EN" "http://www.w3.org/Graphics/SVG/1.1/DTD/svg11.dtd">',

  /** The root element of a new SVG document. */
  createSvgNode(x: number, y: number, w: number, h: number, background?: string | null): SVGSVGElement {
    const svg = qzUtils.createXmlDocument().createElementNS(NS_SVG, 'svg') as SVGSVGElement;
    // Makes the element the document's root, so that callers reach the whole document through
    // ownerDocument.
    svg.ownerDocument.appendChild(svg);
    if (background) svg.style.backgroundColor = background;
    svg.setAttributeNS('http://www.w3.org/2000/xmlns/', 'xmlns:xlink', NS_XLINK);
    svg.setAttribute('version', '1.1');
    svg.setAttribute('width', `${w}px`);
    svg.setAttribute('height', `${h}px`);
    svg.setAttribute('viewBox', `${x} ${y} ${w} ${h}`);
    return svg;
  },

  /** A picture from the markup inside its `svg` element. */
  createSvgImage(w: number, h: number, data: string, coordWidth?: number | null, coordHeight?: number | null): qzImage {
    // Both extents are needed, and 0 counts as given. With w and h 50 and both extents 100, the
    // markup shows at half size.
    const viewBox = coordWidth != null && coordHeight != null ? ` viewBox="0 0 ${coordWidth} ${coordHeight}"` : '';
    const size = `width="${w}px" height="${h}px"${viewBox}`;
    // The data goes in unescaped, so it must already be well-formed markup.
    const svg = `<svg xmlns="${NS_SVG}" xmlns:xlink="${NS_XLINK}" ${size} version="1.1">${data}</svg>`;
    return new qzImage(createSvgDataUri(Graph.svgDoctype + svg), w, h);
  },

  /** The markup of an SVG picture that is part of its address; null for other addresses. */
  getSvgFromDataUri(address: string | null | undefined): string | null {
    // Splits at the first comma; later ones belong to the content.
    const parts = /^data:image\/svg\+xml((?:;[^,]*)?),([\s\S]*)$/i.exec(address ?? '');
    if (!parts) return null;
    try {
      // Both atob and decodeURIComponent throw on malformed input, which ends as null.
      return /;base64$/i.test(parts[1]) ? fromBase64(parts[2]) : decodeURIComponent(parts[2]);
    } catch {
      return null;
    }
  },
};

type Statics = typeof statics;
declare module '../Graph' {
  namespace Graph {
    let xmlDeclaration: string;
    let svgFileComment: string;
    let svgDoctype: string;
    let createSvgNode: Statics['createSvgNode'];
    let createSvgImage: Statics['createSvgImage'];
    let getSvgFromDataUri: Statics['getSvgFromDataUri'];
  }
}
Object.assign(Graph, statics);
