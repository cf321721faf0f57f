import type { InitializeConfig, Mermaid } from 'mermaid';
import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { getLookColors } from '../../../editor/graph/styles/looks';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';

import { resolveVariables } from './resolveVariables';

type MermaidConfig = InitializeConfig;
type Fail = (error: unknown) => void;

/** The side of a picture that tells no size. */
const DEFAULT_SIDE = 100;

const imageStyle = 'shape=image;noLabel=1;verticalAlign=top;imageAspect=1;image=';

/**
 * What the generator must be told for texts of the user's own: it is made for pages that show those of strangers. How long
 * it may look for places has a limit of its own.
 */
export const generatorSettings = { securityLevel: 'strict', startOnLoad: false, maxTextSize: 2_000_000 } as const;

/** The generator is large and loads when it is first needed. */
export const loadMermaid = async (): Promise<Mermaid> => (await import('mermaid')).default;

/** Where the text is wrong, in the user's language; other errors as they are. */
export function explainMermaidError(error: any): Error {
  if (error?.code === 'SYNTAX') {
    return new Error(qzResources.get('syntaxErrorAt', [error.line, error.column, error.shortMessage]));
  }
  if (error?.code === 'UNSUPPORTED_DIAGRAM') return new Error(qzResources.get('unknownDiagramType'));
  if (/_LIMIT$/.test(error?.code)) return new Error(qzResources.get('drawingTooLarge'));
  return error instanceof Error ? error : new Error(qzResources.get('unreadableText'));
}

const toNumber = (text: string | null | undefined): number => (text?.trim() ? Number(text) : Number.NaN);

/** The picture's own size, else that of its view box. */
function readSize(svg: Element): { width: number; height: number } {
  let sides = ['width', 'height'].map(name => toNumber(svg.getAttribute(name)));
  if (sides.some(Number.isNaN)) {
    const box = svg.getAttribute('viewBox')?.split(' ') ?? [];
    sides = [toNumber(box[2]), toNumber(box[3])];
  }
  const [width, height] = sides.map(side => (Number.isNaN(side) ? DEFAULT_SIDE : side));
  return { width, height };
}

/**
 * A picture is drawn for a light or for a dark page. On the other one, as in an export from a dark window, it brings paper
 * of its own along: nobody could read its texts there.
 */
function addPaper(svg: Element, isDark: boolean): void {
  const style = svg.ownerDocument.createElementNS(qzConstants.NS_SVG, 'style');
  const { defaultPageBackgroundColor: paper } = getLookColors(isDark);
  style.textContent = `@media (prefers-color-scheme: ${isDark ? 'light' : 'dark'}) { :root { background: ${paper} } }`;
  svg.append(style);
}

const mermaid = feature<EditorUi>()({
  /** Gives a picture of a Mermaid text as it can stand in a style, and its size. */
  generateMermaidImage(
    data: string,
    config: MermaidConfig | null,
    success: (image: string, width: number, height: number) => void,
    error?: Fail | null,
    parseErrorHandler?: Fail | null,
  ): void {
    const fail = error ?? ((cause: unknown) => this.handleError(cause));
    const failParsing = (cause: unknown): void => (parseErrorHandler ?? fail)(explainMermaidError(cause));
    const generate = async (): Promise<void> => {
      const generator = await loadMermaid();
      const isDark = Editor.isDarkMode();
      const theme = isDark ? { theme: 'dark' as const } : {};
      generator.initialize({
        ...(config ?? EditorUi.defaultMermaidConfig),
        ...theme,
        ...generatorSettings,
      });
      let markup: string;
      try {
        markup = (await generator.render(`geMermaidOutput-${Date.now()}`, data)).svg;
      } catch (cause) {
        failParsing(cause);
        return;
      }
      const svg = qzUtils.parseXml(markup).documentElement;
      if (svg.nodeName !== 'svg' || svg.getAttribute('aria-roledescription') === 'error') {
        failParsing(null);
        return;
      }
      resolveVariables(svg);
      addPaper(svg, isDark);
      const { width, height } = readSize(svg);
      // A width of 100 % would be that of the window, and none at all in other programs.
      svg.setAttribute('width', String(width));
      svg.setAttribute('height', String(height));
      success(this.convertDataUri(Editor.createSvgDataUri(qzUtils.getXml(svg))), width, height);
    };
    generate().catch(fail);
  },

  /** A diagram with one picture that remembers the text from which it was made. */
  createMermaidXml(
    input: string,
    config: MermaidConfig | null,
    data: string,
    w: number,
    h: number,
    prompt?: string | null,
  ): string {
    const { graph } = this.editor;
    const cell = new qzCell('', new qzGeometry(0, 0, w, h), `${imageStyle}${data};`);
    cell.vertex = true;
    graph.setAttributeForCell(cell, 'mermaidData', JSON.stringify({ data: input, config }, null, 2));
    if (prompt) graph.setAttributeForCell(cell, 'templatePrompt', prompt);
    const model = new qzGraphModel();
    model.add(model.getChildAt(model.getRoot(), 0), cell);
    return qzUtils.getXml(new qzCodec(qzUtils.createXmlDocument()).encode(model));
  },
});

type MermaidFeature = typeof mermaid;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends MermaidFeature {}
  namespace EditorUi {
    let defaultMermaidConfig: MermaidConfig;
  }
}
extend(EditorUi, mermaid);
EditorUi.defaultMermaidConfig = { theme: 'neutral' };
