import type { Graph } from './Graph';

/**
 * How all diagrams of the window are shown and exported. `Editor` has the same settings under the same names: there
 * configuration, later layers and plug-ins change them.
 */
export const drawingSettings = {
  /** The window is dark, with diagrams drawn in dark colours. `cssDarkMode`: darkened by the page's style sheet. */
  darkMode: false,
  cssDarkMode: false,
  /** Dark mode is left to the style sheet, in the window as in exported SVG. */
  enableCssDarkMode: false,
  darkColor: '#1e1f22',
  lightColor: '#e6e8eb',

  /** New cells get plain text labels. */
  simpleLabels: false,
  /** Exported SVG holds the properties of the cells. */
  addSvgMetadata: false,
  /** Exported SVG draws embedded SVG images as part of itself. */
  replaceSvgDataUris: false,
  /** Values of placeholders that hold for every diagram. */
  globalVars: null as Record<string, string> | null,
  /** Pixels of the picture for each pixel of HTML that is turned into one. */
  htmlRasterScale: 2,
  /** Distance between a hint and what it is about, in pixels. */
  hintOffset: 20,
  /** Addresses of the web-font service's style sheets begin with this. */
  GOOGLE_FONTS: 'https://fonts.googleapis.com/css?family=',
  /** Turns the sources of formulas in an element into formulas; null where no layer can do that. */
  MathJaxRender: null as ((element: Element) => void) | null,
  /** Resolves when the formulas of a diagram can be typeset at once. */
  prepareFormulas: null as ((graph: Graph) => Promise<void>) | null,
};
