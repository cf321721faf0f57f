import { toBase64 } from '../../../core/io/base64';
import { Graph } from '../../../editor/graph';
import { loadXhtml } from '../../../editor/graph/labels/htmlPictures';
import { Editor } from '../../../editor/ui/Editor';
import { goOn } from '../../../editor/ui/LongWork';
import type { Part } from './encodingThread';
import { PictureEncoder } from './PictureEncoder';

/** Markup that is to become a picture. */
export interface Markup {
  /** As an XML serialiser has written it. */
  html: string;
  width: number;
  height: number;
}

/** How high a sheet becomes, and how much it covers: longer canvases are slow, or not drawn at all. */
const maxHeight = 2000;
const maxArea = 1_000_000;

const bySize = (a: Markup, b: Markup): number => a.width - b.width || a.height - b.height;

/** Fills sheets with labels, one below the other. Those of a size stand together, so that little of a sheet is empty. */
function fillSheets<T extends Markup>(labels: T[]): T[][] {
  const sheets: T[][] = [];
  let height = 0;
  for (const label of labels.toSorted(bySize)) {
    height += label.height;
    if (sheets.length === 0 || height > Math.min(maxHeight, maxArea / label.width)) {
      sheets.push([]);
      height = label.height;
    }
    sheets.at(-1)!.push(label);
  }
  return sheets;
}

const toBox = ({ html, width, height }: Markup): string =>
  `<div style="width:${width}px;height:${height}px;overflow:hidden">${html}</div>`;

/** Draws a sheet at once, since loading an image takes most of the time, however much it shows. */
async function drawSheet(labels: Markup[], css: string, zoom: number): Promise<ImageBitmap> {
  const width = Math.max(...labels.map(label => label.width));
  const height = labels.reduce((sum, label) => sum + label.height, 0);
  const image = await loadXhtml(labels.map(toBox).join(''), width, height, css);
  const canvas = new OffscreenCanvas(width * zoom, height * zoom);
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.scale(zoom, zoom);
  context.drawImage(image, 0, 0);
  return canvas.transferToImageBitmap();
}

/** Where the labels of a sheet are on it. */
function getParts(labels: Markup[], zoom: number): Part[] {
  let end = 0;
  return labels.map(({ width, height }) => {
    const top = end;
    end += height;
    return { top: Math.round(top * zoom), width: width * zoom, height: height * zoom };
  });
}

const drawAlone = ({ html, width, height }: Markup, css: string): Promise<string | null> =>
  new Promise(resolve => Graph.htmlToPng(html, width, height, resolve, css));

/** The picture of a label that shows nothing. */
const emptyPicture = 'data:,';

/** The addresses of pictures of all labels, by their markup; null for one that cannot be drawn. */
export async function drawLabels(labels: Markup[], css: string): Promise<Map<string, string | null>> {
  const pictures = new Map<string, string | null>(labels.map(({ html }) => [html, emptyPicture]));
  const unique = new Map(labels.filter(({ height }) => height > 0).map(label => [label.html, label]));
  const zoom = Editor.htmlRasterScale;
  const encoder = new PictureEncoder();
  const cutOut = async (sheet: Markup[], drawing: Promise<ImageBitmap>): Promise<void> => {
    try {
      const encoded = await encoder.encode(await drawing, getParts(sheet, zoom));
      for (const [i, { type, bytes }] of encoded.entries()) {
        pictures.set(sheet[i].html, `data:${type};base64,${toBase64(bytes)}`);
      }
    } catch {
      // What one label shows may keep the page from reading the whole sheet.
      for (const label of sheet) pictures.set(label.html, await drawAlone(label, css));
    }
  };
  try {
    const sheets: Promise<void>[] = [];
    let count = 0;
    for (const sheet of fillSheets([...unique.values()])) {
      await goOn(count, unique.size);
      const drawing = drawSheet(sheet, css, zoom);
      sheets.push(cutOut(sheet, drawing));
      // The next one is drawn while this one is encoded
      await Promise.allSettled([drawing]);
      count += sheet.length;
    }
    await Promise.all(sheets);
    return pictures;
  } finally {
    encoder.end();
  }
}
