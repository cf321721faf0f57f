import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { getLook } from '../../../editor/graph/styles/looks';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { emptyCanvas } from '../resources/images';
import { drawCanvas } from './canvasExport';
import './pngChunks';

export type ImageFormat = 'png' | 'jpeg' | 'webp';

/** The data URIs of canvases that were encoded ahead. */
const encoded = new WeakMap<HTMLCanvasElement, { type: string; uri: string }>();

const readAsDataUri = (blob: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });

/** Encodes a canvas that nobody draws on any more while the window answers its user. `createImageDataUri` then has it. */
export async function encodeAhead(canvas: HTMLCanvasElement, format: ImageFormat): Promise<void> {
  const type = `image/${format}`;
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type));
  if (blob) encoded.set(canvas, { type, uri: await readAsDataUri(blob) });
}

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
        return uri.slice(uri.lastIndexOf(',') + 1);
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
    const type = `image/${format}`;
    const known = encoded.get(canvas);
    let uri: string | undefined = known?.type === type ? known.uri : canvas.toDataURL(type);
    if (uri.length <= emptyCanvas.length) throw new Error(qzResources.get('unknownError'));
    if (xml) uri = Editor.writeGraphModelToPng(uri, 'tEXt', 'qzfile', encodeURIComponent(xml));
    if (uri && format === 'png' && dpi && dpi > 0) uri = Editor.writeGraphModelToPng(uri, 'pHYs', 'dpi', dpi);
    if (!uri) throw new Error(qzResources.get('unknownError'));
    return uri;
  },
});

type EmbeddedPng = typeof embeddedPng;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbeddedPng {}
}
extend(EditorUi, embeddedPng);
