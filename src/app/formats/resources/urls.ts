import { defaults, extend, feature } from '../../../core/compose';
import { qzClient } from '../../../core/util/qzClient';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { ERROR_TIMEOUT } from '../../../editor/ui/errorCodes';
import type { FileError } from '../../files/fileTypes';

const binaryPath = /\.(png|jpe?g|gif|pdf)($|\?)/i;

/** Services that let every page read what they serve. */
const readableHosts = /^https:\/\/(raw\.githubusercontent\.com|fonts\.googleapis\.com|fonts\.gstatic\.com)\//;

export const isSuccess = (request: Pick<qzXmlRequest, 'getStatus'>): boolean => {
  const status = request.getStatus() ?? 0;
  return status >= 200 && status <= 299;
};

/** The address under which the proxy service hands out the content of another one; null without such a service. */
export function getProxyAddress(url: string): string | null {
  const proxy = (globalThis as { PROXY_URL?: string }).PROXY_URL;
  return proxy ? `${proxy}?url=${encodeURIComponent(url)}` : null;
}

/** Reads what lies outside of the document. */
const urls = feature<Editor>()({
  /** Gives the text behind an address, or a data URI when it is binary. */
  loadUrl(
    url: string,
    success?: ((data: string) => void) | null,
    error?: ((error: FileError, request?: qzXmlRequest) => void) | null,
    forceBinary = false,
    retry?: boolean | null,
    dataUriPrefix?: string | null,
    noBinary = false,
    headers?: Record<string, string> | null,
  ): void {
    retry ??= true;
    dataUriPrefix ??= 'data:image/png;base64,';
    const isBinary = !noBinary && (forceBinary || binaryPath.test(url));
    const finish = (request: qzXmlRequest): void => {
      if (isSuccess(request)) {
        const text = request.getText();
        success?.(isBinary ? dataUriPrefix + Editor.base64Encode(text) : text);
      } else if (request.getStatus() === 0) {
        error?.({ message: qzResources.get('accessDenied') }, request);
      } else if (request.getStatus() === 404) {
        error?.({ message: qzResources.get('fileNotFound'), code: 404 }, request);
      } else {
        error?.({ message: this.getErrorMessage(request) }, request);
      }
    };
    const fail = (request: qzXmlRequest): void =>
      error?.({ message: `${qzResources.get('error')} ${request.getStatus() ?? ''}` });
    const send = (): void => {
      qzUtils.get(
        url,
        finish,
        fail,
        isBinary,
        this.timeout,
        () => error?.({ code: ERROR_TIMEOUT, message: qzResources.get('timeout'), ...(retry && { retry: send }) }),
        headers,
      );
    };
    try {
      send();
    } catch (cause) {
      error?.(cause as FileError);
    }
  },

  /** What a service says about a request that it did not fulfil. */
  getErrorMessage(request: qzXmlRequest): string {
    const status = `${qzResources.get('error')} ${request.getStatus()}`;
    try {
      const message = JSON.parse(request.getText())?.error?.message;
      return message ? `${message} (${status})` : status;
    } catch {
      return status;
    }
  },

  getProxiedUrl(url: string): string {
    const isProxied = Editor.hostsWithProxy.some(host => location.hostname.endsWith(host));
    const address = isProxied && !this.isCorsEnabledForUrl(url) ? getProxyAddress(url) : null;
    if (!address) return url;
    const isBinary = /\.(png|pdf)$/i.test(url) || EditorUi.isVisioFilename(url);
    return `${address}&t=${Date.now()}${isBinary ? '&base64=1' : ''}`;
  },

  /** True when the page may read the address itself. */
  isCorsEnabledForUrl(url: string): boolean {
    if (qzClient.IS_CHROMEAPP || EditorUi.isElectronApp || url.startsWith(location.origin)) return true;
    if (urlParams.cors && !this.corsRegExp) this.corsRegExp = new RegExp(decodeURIComponent(urlParams.cors));
    return !!this.corsRegExp?.test(url) || readableHosts.test(url);
  },
});

type Urls = typeof urls;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends Urls {
    /** How long requests and conversions of images may take, in milliseconds. */
    timeout: number;
    /** Images of other origins are asked for in a way that lets the page read them. */
    crossOriginImages: boolean;
    /** Addresses that the page may read, from the parameter "cors". */
    corsRegExp: RegExp | null;
  }
  namespace Editor {
    /** Hosts of this application that come with a proxy service for what their pages may not read. */
    let hostsWithProxy: string[];
  }
}
declare module '../../../editor/ui/EditorUi/EditorUi' {
  namespace EditorUi {
    let isVisioFilename: (name: string) => boolean;
  }
}
extend(Editor, urls);
defaults(Editor, { timeout: 25_000, crossOriginImages: true, corsRegExp: null });
Editor.hostsWithProxy = [];
// Addresses may go on with what they ask for.
EditorUi.isVisioFilename = name => /\.(vs[dst][xm]?|vdx|vsx|vtx)($|\?)/i.test(name);
