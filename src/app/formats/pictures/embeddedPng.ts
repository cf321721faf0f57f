import { extend, feature } from '../../../core/compose';
import { fromBase64, toBase64 } from '../../../core/io/base64';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { getLook } from '../../../editor/graph/styles/looks';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { emptyCanvas } from '../resources/images';
import { drawCanvas } from './canvasExport';
import { addToPng } from './pngChunks';

export type ImageFormat = 'png' | 'jpeg' | 'webp';

/** Documents that are stored as PNG pictures. */
const embeddedPng = feature<EditorUi>()({
  /** Gives the Base64 of a picture of the first page with the whole document, or the given one, in it. */
  getEmbeddedPng(
    success: (base64: string) => void,
    error?: ((cause: unknown) => void) | null,
    optionalData?: string | null,
    scale?: number | null,
    border?: number | null,
  ): void {
    const draw = async (): Promise<string> => {
      // Taken now, so that the text is the one that the picture shows.
      const xml = optionalData || this.getFileText({ form: 'xml', ignoreSelection: true, uncompressed: false });
      const temporary = optionalData ? this.createGraphForData(optionalData) : this.createFirstPageGraph();
      const graph = temporary ?? this.editor.graph;
      const shadow = { hasShadow: graph.shadowVisible, isShadowInBorder: !!border };
      try {
        const picture = { scale, border, ...shadow, exportType: 'diagram' };
        const { canvas } = await drawCanvas(this.editor, graph, picture);
        const uri = this.createImageDataUri(canvas, xml, 'png');
        return uri.slice(uri.indexOf(',') + 1);
      } finally {
        temporary?.destroy();
      }
    };
    draw().then(success, cause => error?.(cause));
  },

  /** A graph off the screen with the first page of a document that is not the open one. */
  createGraphForData(xml: string): Graph {
    const { graph } = this.editor;
    const file = this.editor.extractGraphModel(qzUtils.parseXml(xml).documentElement, true);
    if (!file) throw new Error(qzResources.get('notADiagramFile'));
    const { stylesheet, ...colors } = getLook(graph, false);
    const temporary = Object.assign(this.createTemporaryGraph(stylesheet), colors);
    document.body.append(temporary.container!);
    this.decodeNodeIntoGraph(file, temporary);
    return temporary;
  },

  /** Scale and border of the picture that a document is saved as. */
  getPngFileProperties(node: Element | null): { scale: number; border: number } {
    const scale = Number.parseFloat(node?.getAttribute('scale') ?? '');
    const border = Number.parseInt(node?.getAttribute('border') ?? '', 10);
    return { scale: scale > 0 ? scale : 1, border: Math.max(border || 0, 0) };
  },

  /** A drawn picture, as a PNG with the document and the resolution in it when they are given. */
  createImageDataUri(canvas: HTMLCanvasElement, xml: string | null, format: ImageFormat, dpi?: number | null): string {
    const uri = canvas.toDataURL(`image/${format}`);
    if (uri.length <= emptyCanvas.length) throw new Error(qzResources.get('unknownError'));
    // Browsers write PNG where they don't know the wanted format
    const start = uri.slice(0, uri.indexOf(',') + 1);
    let bytes: Uint8Array | undefined = fromBase64(uri.slice(start.length));
    if (xml) bytes = addToPng(bytes, 'tEXt', 'qzfile', encodeURIComponent(xml));
    if (bytes && dpi && dpi > 0 && start.startsWith('data:image/png')) bytes = addToPng(bytes, 'pHYs', 'dpi', dpi);
    if (!bytes) throw new Error(qzResources.get('unknownError'));
    return start + toBase64(bytes);
  },
});

type EmbeddedPng = typeof embeddedPng;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbeddedPng {}
}
extend(EditorUi, embeddedPng);
