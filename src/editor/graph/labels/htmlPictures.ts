import { qzSvgCanvas2D } from '../../../core/canvas/qzSvgCanvas2D';
import { wrap } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';

const createSvg = (xhtml: string, w: number, h: number, css: string): string => {
  const style = css ? `<defs><style type="text/css">${qzUtils.htmlEntities(css, false)}</style></defs>` : '';
  return (
    `<svg xmlns="${qzConstants.NS_SVG}" width="${w}" height="${h}">${style}<foreignObject width="100%" height="100%">` +
    `<div xmlns="http://www.w3.org/1999/xhtml">${xhtml}</div></foreignObject></svg>`
  );
};

/** Loads well-formed markup as an image that can be drawn. Images run no scripts and load nothing. */
export const loadXhtml = (xhtml: string, w: number, h: number, css = ''): Promise<HTMLImageElement> =>
  new Promise((resolve, reject) => {
    const image = new Image();
    image.onerror = () => reject(new Error('The markup cannot be drawn'));
    image.onload = () => resolve(image);
    image.src = `data:image/svg+xml,${encodeURIComponent(createSvg(xhtml, w, h, css))}`;
  });

const statics = {
  /** Draws markup into a PNG picture. The callback gets its address, or null when that is not possible. */
  htmlToPng(
    html: string,
    w: number,
    h: number,
    fn: (dataUri: string | null) => void,
    css?: string | null,
    scale?: number | null,
  ): void {
    const zoom = scale ?? drawingSettings.htmlRasterScale;
    const draw = (image: HTMLImageElement): string | null => {
      const surface = document.createElement('canvas');
      surface.width = w * zoom;
      surface.height = h * zoom;
      const context = surface.getContext('2d')!;
      context.scale(zoom, zoom);
      context.drawImage(image, 0, 0);
      const dataUri = surface.toDataURL('image/png');
      // Surfaces that are too large give an empty address.
      return dataUri.startsWith('data:image/png') ? dataUri : null;
    };
    // A picture that refers to something that the page may not read cannot be drawn either.
    const canvas = new qzSvgCanvas2D(document.createElementNS(qzConstants.NS_SVG, 'svg'));
    loadXhtml(canvas.convertHtml(html), w, h, css ?? '')
      .then(draw)
      .catch(() => null)
      .then(fn);
  },
};

type Statics = typeof statics;
declare module '../Graph' {
  namespace Graph {
    let htmlToPng: Statics['htmlToPng'];
  }
}
Object.assign(Graph, statics);

/** XML knows no names for these characters, but markup that ended up in files has them. */
wrap(
  qzUtils,
  'parseXml',
  previous =>
    function (text) {
      return previous.call(this, text.replace(/&nbsp;/g, '&#160;').replace(/&shy;/g, '&#173;'));
    },
);
