/**
 * Where this script has come from: what diagrams need lies beside it, not beside the page that shows them. This module
 * runs before all others, since they read the addresses while they load.
 */
const script =
  (document.currentScript as HTMLScriptElement | null) ??
  // Modules aren't told which element they come from.
  document.querySelector<HTMLScriptElement>('script[type="module"][src*="/js/viewer.js"]');

/** The folder of the deployed editor, without a slash at its end. */
export const scriptHost = script?.src ? new URL('..', script.src).href.replace(/\/$/, '') : '.';

globalThis.STENCIL_PATH ??= `${scriptHost}/stencils`;
globalThis.STYLE_PATH ??= `${scriptHost}/styles`;
globalThis.IMAGE_PATH ??= `${scriptHost}/images`;
globalThis.GRAPH_IMAGE_PATH ??= `${scriptHost}/img`;
