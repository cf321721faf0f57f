import { qzSvgCanvas2D } from '../../core/canvas/qzSvgCanvas2D';
import { extend, feature, wrap } from '../../core/compose';
import { withoutPreviews } from '../../core/handler/withoutPreviews';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import type { Graph } from '../../editor/graph';
import { createOutputGraph } from '../../editor/pages/outputGraph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { drawCanvas } from '../formats/pictures/canvasExport';
import { hostChannel, isEmbedded } from './hostChannel';

/** What a host asks for. Its fields come from another page, so all of them may be missing. */
export interface ExportRequest {
  action: 'export';
  format?: string;
  background?: string | null;
  scale?: number;
  border?: number;
  shadow?: boolean;
  /** Keeps the appearance of the window. */
  keepTheme?: boolean;
  embedImages?: boolean;
  /** What is shown meanwhile: a text, or the key of one. */
  spin?: string;
  spinKey?: string;
  width?: number;
  transparent?: boolean;
  grid?: boolean;
  pageId?: string;
  layerIds?: string[];
}

type Answer = (fields: object) => void;

function getRequestedTheme({ keepTheme }: ExportRequest): string | null {
  if (!keepTheme) return null;
  return Editor.cssDarkMode || Editor.isDarkMode() ? 'dark' : 'light';
}

const exportRequests = feature<EditorUi>()({
  answerExportRequest(request: ExportRequest): void {
    const { format = 'svg' } = request;
    // Hosts ask whenever they like: the user types on
    this.editor.graph.cellEditor.keepText();
    const answer = this.beginExportAnswer(request);
    // An empty diagram would take the place of the one that the host has
    if (!this.getCurrentFile()) answer({ format });
    else if (format === 'html' || format === 'html2') {
      const xml = format === 'html2' ? this.getFileText({ form: 'xml' }) : this.getEmbeddedText();
      const { graph } = this.editor;
      const isFile = xml.startsWith('<qzfile');
      const data = isFile ? this.getHtml2(xml, graph) : this.getHtml(this.editor.getGraphXml(), graph);
      answer({ xml, data, format });
    } else if (format === 'png' || format === 'xmlpng') {
      this.exportPngForHost(request, answer);
    } else {
      this.exportSvgForHost(request, answer);
    }
  },

  /** Gives what sends the answer, which is about the diagram that is open now: the host may load another one meanwhile. */
  beginExportAnswer(request: ExportRequest): Answer {
    const about = withoutPreviews(this.editor.graph, () => this.createLoadMessage('export'));
    return fields => hostChannel.send({ ...about, message: request, ...fields });
  },

  exportSvgForHost(request: ExportRequest, answer: Answer): void {
    const { format, spin, spinKey, background, scale, border, shadow, embedImages } = request;
    const message = spinKey ? qzResources.get(spinKey) : spin;
    // Something else may show the mask already, such as the request before
    const isShown = !!message && this.spinner.spin(document.body, message);
    // Hosts show the picture without a note for those who can't see its labels.
    qzSvgCanvas2D.prototype.foAltText = null;
    const xml = this.getFileText({ form: 'xml' });
    const send = (svg: string): void => {
      if (isShown) this.spinner.stop();
      answer({ xml, data: Editor.createSvgDataUri(svg), format: 'svg' });
    };
    this.writeEmbeddedSvg(this.editor.graph, {
      xml: format === 'xmlsvg' ? xml : null,
      callback: send,
      isFragment: true,
      hasImages: embedImages ?? true,
      background,
      scale: scale ?? 1,
      border,
      hasShadow: shadow,
      theme: getRequestedTheme(request),
    });
  },

  exportPngForHost(request: ExportRequest, answer: Answer): void {
    const { format, pageId, layerIds, width, background, scale, transparent, border, grid } = request;
    const page = pageId ? this.getPageById(pageId) : null;
    const isOther = page !== null && page !== this.currentPage;
    const theme = getRequestedTheme(request);
    const showLayers = ({ model }: Graph): void => {
      if (!layerIds) return;
      wrap(
        model,
        'isVisible',
        previous => cell =>
          cell && model.isLayer(cell) ? layerIds.includes(cell.getId()!) : previous.call(model, cell),
      );
    };
    const temporary =
      isOther || layerIds
        ? createOutputGraph(this, page ?? this.currentPage, { isDark: theme === 'dark', prepare: showLayers })
        : null;
    const xml = this.getFileText({ form: 'xml' });
    const finish = (data?: string): void => {
      temporary?.destroy();
      answer({ xml, data, format });
    };
    const copy = format === 'xmlpng' ? xml : null;
    const { editor } = this;
    const shadow = { hasShadow: request.shadow, isShadowInBorder: !!border };
    const picture = { background, scale, border, isTransparent: transparent, ...shadow, hasGrid: grid, theme };
    drawCanvas(editor, temporary ?? editor.graph, picture, { imageCache: this.getImageCache(), maxWidth: width })
      .then(({ canvas }) => this.createImageDataUri(canvas, copy, 'png'))
      .then(finish, () => finish());
  },

  /** Sends what has changed as a picture with the document in it; then the host takes the editor away. */
  sendEmbeddedSvgExport(noExit = false): void {
    this.applyTypedText();
    const point = this.embedExitPoint;
    if (!this.editor.modified) {
      if (!noExit) hostChannel.send({ event: 'exit', point });
      return;
    }
    // Images may take long: who presses the button again has to wait for the same picture
    if (!this.hasListener() || !this.spinner.spin(document.body, qzResources.get('saving'))) return;
    const file = this.getCurrentFile();
    const send = (xml: string, svg: string): void => {
      const isOpen = this.getCurrentFile() === file;
      if (isOpen && !noExit && this.getFileText({ form: 'xml' }) !== xml) {
        // The user has gone on
        write();
        return;
      }
      this.spinner.stop();
      const exit = isOpen && !noExit;
      hostChannel.send({ event: 'export', point, exit, data: Editor.createSvgDataUri(svg) });
      if (exit) this.leaveDiagram();
    };
    const write = (): void => {
      const { graph } = this.editor;
      const xml = this.getFileText({ form: 'xml' });
      this.writeEmbeddedSvg(graph, {
        xml,
        callback: svg => send(xml, svg),
        isFragment: true,
        background: graph.background ?? this.embedExportBackground,
        scale: 1,
        border: this.embedExportBorder,
      });
    };
    this.tryAndHandle(write, error => {
      this.spinner.stop();
      if (noExit) console.error(error);
      else this.handleError(error);
    });
  },

  /** The host has the diagram, and takes the editor away: what is left here is no change of it. */
  leaveDiagram(): void {
    this.closeDocument();
    this.editor.graph.setBackgroundImage(null);
    if (!isEmbedded) this.fireEvent(new qzEventObject('editInlineStop'));
  },
});

type ExportRequests = typeof exportRequests;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ExportRequests {
    /** What the host has sent along with the diagram and wants back with the picture. */
    embedExitPoint: unknown;
    /** The background of diagrams that have none of their own. */
    embedExportBackground: string | null;
    embedExportBorder: number;
  }
}
extend(EditorUi, exportRequests);
Object.assign(EditorUi.prototype, { embedExitPoint: null, embedExportBackground: null, embedExportBorder: 0 });
