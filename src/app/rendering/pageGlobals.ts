import '../start/startParameters';
import '../../editor/settings';
import '../start/endpoints';

/** What the export page is started with. This module runs before all others of the editor. */

declare global {
  /** Formulas are typeset by the scripts of the product's server instead of those beside the page. */
  var remoteMath: boolean;
  /** The font for labels that name none that is there. */
  var fallbackFont: string | null;
}

/** A parameter of the page's address, decoded; null without one. */
export function getUrlParam(name: string): string | null {
  const start = location.search.indexOf(`${name}=`);
  if (start < 0) return null;
  const [value] = location.search.slice(start + name.length + 1).split('&');
  return decodeURIComponent(value.replaceAll('+', ' '));
}

// The page leaves nothing behind, and nothing that a window has stored changes an export.
globalThis.isLocalStorage = false;
globalThis.remoteMath = getUrlParam('remoteMath') === '1';
globalThis.fallbackFont = getUrlParam('fallbackFont');
