import { Graph } from '../../../editor/graph';
import { loadHtml } from '../../../editor/graph/labels/htmlPictures';
import { Editor } from '../../../editor/ui/Editor';

/** Markup that is to become a picture. */
export interface Markup {
  html: string;
  width: number;
  height: number;
}

/** Canvases with longer sides are slow, or not drawn at all. */
const maxLength = 2000;

/** Fills sheets with labels, one below the other. */
function fillSheets<T extends Markup>(labels: T[]): T[][] {
  const sheets: T[][] = [];
  let room = 0;
  for (const label of labels) {
    room -= label.height;
    if (room < 0 || sheets.length === 0) {
      sheets.push([]);
      room = maxLength - label.height;
    }
    sheets.at(-1)!.push(label);
  }
  return sheets;
}

const toBox = ({ html, width, height }: Markup): string =>
  `<div style="width:${width}px;height:${height}px;overflow:hidden">${html}</div>`;

/** Draws a sheet at once and cuts it. Most of the time goes into loading an image, however much it shows. */
async function drawSheet(labels: Markup[], css: string): Promise<string[]> {
  const zoom = Editor.htmlRasterScale;
  const width = Math.max(...labels.map(label => label.width));
  const height = labels.reduce((sum, label) => sum + label.height, 0);
  const image = await loadHtml(labels.map(toBox).join(''), width, height, css);
  const sheet = document.createElement('canvas');
  sheet.width = width * zoom;
  sheet.height = height * zoom;
  const context = sheet.getContext('2d', { willReadFrequently: true })!;
  context.scale(zoom, zoom);
  context.drawImage(image, 0, 0);
  let top = 0;
  return labels.map(label => {
    const piece = document.createElement('canvas');
    piece.width = label.width * zoom;
    piece.height = label.height * zoom;
    piece.getContext('2d', { willReadFrequently: true })!.drawImage(sheet, 0, -top * zoom);
    top += label.height;
    return piece.toDataURL('image/png');
  });
}

const drawAlone = ({ html, width, height }: Markup, css: string): Promise<string | null> =>
  new Promise(resolve => Graph.htmlToPng(html, width, height, resolve, css));

/** The addresses of pictures of all labels, by their markup; null for one that cannot be drawn. */
export async function drawLabels(labels: Markup[], css: string): Promise<Map<string, string | null>> {
  const pictures = new Map<string, string | null>();
  const unique = [...new Map(labels.map(label => [label.html, label])).values()];
  for (const sheet of fillSheets(unique)) {
    // What one label shows may keep the page from reading the whole sheet.
    const drawn = await drawSheet(sheet, css).catch(() => null);
    for (const [i, label] of sheet.entries()) {
      pictures.set(label.html, drawn ? drawn[i] : await drawAlone(label, css));
    }
  }
  return pictures;
}
