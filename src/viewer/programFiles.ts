import { qzAbstractCanvas2D } from '../core/canvas/qzAbstractCanvas2D';
import { wrap } from '../core/compose';
import { fromBase64 } from '../core/io/base64';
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
  /** The same, packed, in pages that load this script from a server. */
  var CORVANE_PACKED: string[] | undefined;
}

const carried = new Map(Object.entries(globalThis.CORVANE_FILES ?? {}));
const pictures = /^(img\/lib|stencils)\//;

const getPath = (address: string): string =>
  address.startsWith(`${scriptHost}/`) ? address.slice(scriptHost.length + 1) : address;

/** Unpacks what all diagrams of the page have brought along. */
async function unpackFiles(parts: string[]): Promise<void> {
  if (document.readyState === 'loading') {
    await new Promise(go => document.addEventListener('DOMContentLoaded', go, { once: true }));
  }
  for (const part of parts) {
    const stream = new Blob([fromBase64(part)]).stream().pipeThrough(new DecompressionStream('gzip'));
    for (const [path, content] of Object.entries(await new Response(stream).json())) carried.set(path, String(content));
  }
}

/** Shows diagrams once the files that come with them are there. */
export function whenFilesAreRead(show: () => void): void {
  const parts = globalThis.CORVANE_PACKED;
  if (parts?.length) unpackFiles(parts).catch(console.error).finally(show);
  else show();
}

export const getCarriedFile = (address: string): string | undefined => carried.get(getPath(address));

wrap(
  qzAbstractCanvas2D.prototype,
  'rewriteImageSource',
  previous =>
    function (src) {
      const path = getPath(src);
      const address = carried.get(path) ?? (pictures.test(path) ? `${scriptHost}/${path}` : src);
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
