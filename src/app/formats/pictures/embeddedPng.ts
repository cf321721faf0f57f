import { extend, feature } from '../../../core/compose';
import { fromBase64 } from '../../../core/io/base64';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { getLook } from '../../../editor/graph/styles/looks';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { emptyCanvas } from '../resources/images';
import { drawCanvas } from './canvasExport';
import type { EncodingTask } from './encodingThread';
import { type EncodedPicture, writePicture } from './pictureFile';

export type ImageFormat = 'png' | 'jpeg' | 'webp';

/** What a picture carries besides its pixels. */
interface Contents {
  xml?: string | null;
  /** Dots per inch. */
  dpi?: number | null;
}

/** The addresses of canvases that were encoded ahead, by all that they hold. */
const encoded = new WeakMap<HTMLCanvasElement, { key: unknown[]; address: string }>();

/** Gives nothing where there can be no thread, as after a gap in the network, no room for a copy, or when that fails. */
async function encodeInThread(canvas: HTMLCanvasElement, task: Omit<EncodingTask, 'picture'>): Promise<string | null> {
  let thread: Worker | null = null;
  try {
    const picture = await createImageBitmap(canvas);
    const worker = new Worker(new URL('./encodingThread.ts', import.meta.url), { type: 'module' });
    thread = worker;
    return await new Promise(resolve => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = () => resolve(null);
      worker.postMessage({ ...task, picture }, [picture]);
    });
  } catch {
    return null;
  } finally {
    thread?.terminate();
  }
}

/**
 * Encodes a canvas that nobody draws on any more in a thread of its own, so that the window answers its user meanwhile.
 * `createImageDataUri` with the same contents then has it.
 */
export async function encodeAhead(
  canvas: HTMLCanvasElement,
  format: ImageFormat,
  { xml = null, dpi = null }: Contents = {},
): Promise<void> {
  const type = `image/${format}`;
  const address = await encodeInThread(canvas, { type, xml, dpi });
  if (address) encoded.set(canvas, { key: [type, xml, dpi], address });
}

function encode(canvas: HTMLCanvasElement, asked: string): EncodedPicture {
  const uri = canvas.toDataURL(asked);
  if (uri.length <= emptyCanvas.length) throw new Error(qzResources.get('unknownError'));
  return { type: uri.slice('data:'.length, uri.indexOf(';')), bytes: fromBase64(uri.slice(uri.indexOf(',') + 1)) };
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
    const type = `image/${format}`;
    const key = [type, xml, dpi ?? null];
    const known = encoded.get(canvas);
    if (known?.key.every((part, i) => part === key[i])) return known.address;
    const address = writePicture(encode(canvas, type), xml, dpi ?? null);
    if (!address) throw new Error(qzResources.get('unknownError'));
    return address;
  },
});

type EmbeddedPng = typeof embeddedPng;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbeddedPng {}
}
extend(EditorUi, embeddedPng);
