import type { qzImageExport } from '../../../core/canvas/qzImageExport';
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';
import { typesetFormulas } from '../labels/formulas';
import { withLook } from '../offscreen';
import { getLoadedClass } from '../pageGlobals';
import type { BackgroundImage } from '../pages/backgroundImages';
import { getLook, isDrawnDark } from '../styles/looks';
import type { PictureOptions } from './drawPicture';
import { type DrawingOptions, drawSvg, getDrawnArea } from './svgDrawing';

const getDefs = (root: Element): Element => root.getElementsByTagName('defs')[0];

const addStyle = (root: Element, css: string): void => {
  const style = root.ownerDocument.createElementNS(qzConstants.NS_SVG, 'style');
  style.setAttribute('type', 'text/css');
  style.textContent = css;
  getDefs(root).append(style);
};

/** Browsers show the links in pictures as plain text. This gives them the look that they have on the canvas. */
const createLinkCss = (isDark: boolean): string =>
  `foreignObject a[href] { color: ${isDark ? '#9e9eff' : '#0000ee'}; text-decoration: underline; }`;

/** The style sheet that loads the fonts; imports only count at its beginning. */
const createFontCss = (fonts: { name: string; url: string }[]): string => {
  const imports = new Set<string>();
  const faces = new Set<string>();
  for (const { name, url } of fonts) {
    const element = Graph.createFontElement(name, url);
    if (element.localName === 'link') {
      const address = element
        .getAttribute('href')!
        .replace(/["'()\\\s]/g, found => `%${found.charCodeAt(0).toString(16)}`);
      imports.add(`@import url(${address});\n`);
    } else faces.add(`${element.textContent}\n`);
  }
  return [...imports, ...faces].join('');
};

/** Formulas can only be typeset in the page. */
const typesetPicture = (root: Element): void => {
  const svgDocument = root.ownerDocument;
  document.body.append(root);
  try {
    typesetFormulas(root);
  } finally {
    svgDocument.append(root);
  }
  const styles = document.getElementById('MJX-SVG-styles');
  if (styles) getDefs(root).append(svgDocument.importNode(styles, true));
};

/** What only callers of the operation choose. */
interface SvgOptions extends PictureOptions {
  showText?: boolean | null;
  imageExport?: qzImageExport | null;
  hasNoCssClass?: boolean | null;
}

function drawWithOptions(graph: Graph, picture: SvgOptions): SVGSVGElement {
  const { background, theme, linkTarget } = picture;
  const image = graph.backgroundImage as BackgroundImage | null;
  const isByStyleSheet = drawingSettings.enableCssDarkMode;
  const options: DrawingOptions = {
    background: background && background !== qzConstants.NONE ? background : null,
    backgroundImage: image && isByStyleSheet ? graph.adaptBackgroundPage(image, theme) : image,
    scale: picture.scale || 1,
    border: picture.border ?? 0,
    nocrop: picture.noCrop ?? false,
    crisp: picture.isCrisp ?? true,
    showText: picture.showText ?? true,
    cells: picture.cells ? graph.addTreeLinks(picture.cells) : null,
    imageExport: picture.imageExport ?? graph.createSvgImageExport(),
  };
  const area = getDrawnArea(graph, options);
  const draw = (drawn: Graph): SVGSVGElement => {
    const { root, canvas } = drawSvg(drawn, area, options);
    drawn.updateSvgLinks(root, linkTarget, true);
    if (picture.hasLinks === false) drawn.disableSvgLinks(root);
    drawn.addForeignObjectWarning(canvas, root);
    return root;
  };

  const isDark = isDrawnDark(graph);
  const hasOtherColors = !isByStyleSheet && graph.themes && theme && (theme === 'dark') !== isDark;
  const root = hasOtherColors ? withLook(graph, getLook(graph, !isDark), draw) : draw(graph);

  if (isByStyleSheet && (theme === 'dark' || theme === 'auto')) {
    const cssClass = picture.hasNoCssClass ? null : `ge-export-svg-${theme}`;
    if (cssClass) root.setAttribute('class', cssClass);
    getDefs(root).append(Graph.createSvgDarkModeStyle(root.ownerDocument, theme, cssClass, background));
    // What a browser shows around the picture is no part of what the style sheet inverts.
    if (background && theme === 'dark') root.style.backgroundColor = Graph.invertColor(background);
  }
  const isDarkDrawing = hasOtherColors ? !isDark : isDark;
  if (root.querySelector('foreignObject a[href]')) addStyle(root, createLinkCss(isDarkDrawing));
  // Pictures that adapt to the page, such as those made from texts, would take it for a light one.
  if (isDarkDrawing) for (const image of root.querySelectorAll('image')) image.style.colorScheme = 'dark';
  if (picture.hasFontLinks) graph.addSvgFonts(root);
  if (isByStyleSheet && drawingSettings.replaceSvgDataUris && image?.originalSrc) {
    getLoadedClass('EditorUi')?.prototype.embedSvgImages?.(root);
  }
  if (graph.mathEnabled) typesetPicture(root);
  return root;
}

/** The diagram as an SVG picture that looks like the canvas. The view on the screen stays as it is. */
const svgExport = feature<Graph>()({
  /**
   * The whole diagram, or only the selection unless `ignoreSelection` is set, or only the given cells. `theme` is
   * "light", "dark" or "auto", which follows the reader's system; none keeps the present one.
   */
  getSvg(
    background?: string | null,
    scale?: number | null,
    border?: number | null,
    nocrop?: boolean | null,
    crisp?: boolean | null,
    ignoreSelection?: boolean | null,
    showText?: boolean | null,
    imgExport?: qzImageExport | null,
    linkTarget?: string | null,
    _hasShadow?: boolean | null,
    incExtFonts?: boolean | null,
    theme?: string | null,
    _exportType?: string | null,
    cells?: qzCell[] | null,
    noCssClass?: boolean | null,
    disableLinks?: boolean | null,
  ): SVGSVGElement {
    return drawWithOptions(this, {
      background,
      scale,
      border,
      noCrop: nocrop,
      isCrisp: crisp,
      cells: cells ?? ((ignoreSelection ?? true) ? null : this.getSelectionCells()),
      showText,
      imageExport: imgExport,
      linkTarget,
      hasFontLinks: incExtFonts,
      theme,
      hasNoCssClass: noCssClass,
      hasLinks: !disableLinks,
    });
  },

  addSvgFonts(root: Element): void {
    const fonts = this.getCustomFonts();
    if (fonts.length > 0) addStyle(root, createFontCss(fonts));
  },
});

type SvgExport = typeof svgExport;
declare module '../Graph' {
  interface Graph extends SvgExport {}
}
extend(Graph, svgExport);
