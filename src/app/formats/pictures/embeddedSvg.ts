import { extend, feature } from '../../../core/compose';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { inlineFonts } from '../resources/fonts';
import { drawOutput, embedResources, type OutputOptions } from './drawOutput';

const header = `${Graph.xmlDeclaration}\n${Graph.svgFileComment}\n${Graph.svgDoctype}\n`;

/** In milliseconds. */
const loadingTimeout = 10_000;

interface EmbeddedSvgOptions extends Pick<OutputOptions, 'cells' | 'background' | 'scale' | 'border' | 'theme'> {
  /** The document that the picture carries. */
  xml?: string | null;
  /** Where the document is stored. */
  url?: string | null;
  callback?: ((svg: string) => void) | null;
  /** Without the head of a file, for the middle of a page. */
  isFragment?: boolean;
  hasImages?: boolean;
  hasShadow?: boolean | null;
}

/** Documents that are stored as SVG pictures. */
const embeddedSvg = feature<EditorUi>()({
  /**
   * A picture of a graph with a document in it. With a callback, fonts and images become part of the file; without one,
   * the picture comes back at once and refers to those that did not come with the program.
   */
  writeEmbeddedSvg(graph: Graph, { xml, url, callback, ...options }: EmbeddedSvgOptions): string {
    const { border, isFragment, hasImages = true, hasShadow, ...picture } = options;
    const root = drawOutput(this.editor, graph, {
      ...picture,
      border: border ?? 0,
      hasShadow: !!hasShadow || graph.shadowVisible,
      isShadowInBorder: !!border,
      exportType: 'diagram',
    });
    if (xml) root.setAttribute('content', xml);
    if (url) root.setAttribute('resource', url);

    const write = (): string => (isFragment ? '' : header) + qzUtils.getXml(root);
    if (!callback) {
      this.editor.embedOwnImages(root, this.getImageCache());
      return write();
    }
    const resources = { fonts: graph.getCustomFonts(), hasImages, imageCache: this.getImageCache() };
    embedResources(this.editor, root, resources).then(() => callback(write()));
    return '';
  },

  /** The same for plug-ins. */
  getEmbeddedSvg(
    xml: string | null,
    graph: Graph,
    url?: string | null,
    noHeader = false,
    callback?: ((svg: string) => void) | null,
    ignoreSelection?: boolean | null,
    _redirect?: string | null,
    embedImages?: boolean | null,
    background?: string | null,
    scale?: number | null,
    border?: number | null,
    shadow?: boolean | null,
    theme?: string | null,
  ): string {
    const cells = (ignoreSelection ?? true) ? null : graph.getSelectionCells();
    const look = { cells, background, scale, border, hasShadow: shadow, theme };
    return this.writeEmbeddedSvg(graph, {
      xml,
      url,
      callback,
      isFragment: noHeader,
      hasImages: embedImages ?? true,
      ...look,
    });
  },

  /**
   * Makes a picture that was written at once look the same in every viewer. Whoever saves a document doesn't wait
   * forever for fonts and images from elsewhere: then it stays as it is. Null for the time-out waits for all of them.
   */
  async completeSvg(text: string, timeout: number | null = loadingTimeout): Promise<string> {
    if (!Editor.foreignObjectImages) return text;
    try {
      const root = qzUtils.parseXml(text).documentElement as unknown as SVGSVGElement;
      if (root.localName !== 'svg') return text;
      // The note for viewers that show simplified labels
      root.querySelector(':scope > switch')?.remove();
      const options = { fonts: this.editor.graph.getCustomFonts(), imageCache: this.getImageCache() };
      const loading = embedResources(this.editor, root, options).then(() => true);
      const late = new Promise<boolean>(resolve => {
        if (timeout !== null) setTimeout(() => resolve(false), timeout);
      });
      if (!(await Promise.race([loading, late]))) return text;
      await new Promise(resolve => this.replaceAlternateContent(root, null, resolve));
      return text.slice(0, text.indexOf('<svg')) + qzUtils.getXml(root);
    } catch {
      return text;
    }
  },

  /** Puts the fonts that a picture uses into it. */
  embedFonts<T extends Element>(svgRoot: T, callback: (svgRoot: T) => void): void {
    inlineFonts(this.editor, svgRoot).then(() => callback(svgRoot));
  },
});

/** True for an SVG picture that carries a diagram. */
function isDataSvg(svgText: string): boolean {
  try {
    const root = qzUtils.parseXml(svgText).documentElement;
    return root.nodeName === 'svg' && Editor.extractGraphModel(root, true) !== null;
  } catch {
    return false;
  }
}

type EmbeddedSvg = typeof embeddedSvg;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbeddedSvg {}
}
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor {
    isDataSvg: typeof isDataSvg;
  }
}
extend(EditorUi, embeddedSvg);
Editor.prototype.isDataSvg = isDataSvg;
