import { qzAbstractCanvas2D } from '../core/canvas/qzAbstractCanvas2D';
import { wrap } from '../core/compose';
import { qzStencilRegistry } from '../core/shape/qzStencilRegistry';
import { qzUtils } from '../core/util/qzUtils';
import '../editor/graph/styles/stencils';
import { scriptHost } from './scriptHost';

/**
 * Pictures and stencils that come with the editor. Diagrams name them as if they lay beside the page; here they come
 * from where this script has come from, or out of the page itself.
 */

declare global {
  /**
   * What a page brings along to do without a server, by the addresses below the editor: texts, and pictures as data
   * URIs.
   */
  var CORVANE_FILES: Record<string, string> | undefined;
}

const carried = new Map(Object.entries(globalThis.CORVANE_FILES ?? {}));
const pictures = 'img/lib/';

const getPath = (address: string): string =>
  address.startsWith(`${scriptHost}/`) ? address.slice(scriptHost.length + 1) : address;

export const getCarriedFile = (address: string): string | undefined => carried.get(getPath(address));

wrap(
  qzAbstractCanvas2D.prototype,
  'rewriteImageSource',
  previous =>
    function (src) {
      const path = getPath(src);
      const address = carried.get(path) ?? (path.startsWith(pictures) ? `${scriptHost}/${path}` : src);
      return previous.call(this, address);
    },
);

wrap(qzStencilRegistry, 'loadStencil', previous => (file, done) => {
  const text = getCarriedFile(file);
  if (text === undefined) return previous.call(qzStencilRegistry, file, done);
  const set = qzUtils.parseXml(text);
  done?.(set);
  return set;
});
