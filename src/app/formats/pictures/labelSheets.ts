import { Graph } from '../../../editor/graph';
import { loadXhtml } from '../../../editor/graph/labels/htmlPictures';
import { Editor } from '../../../editor/ui/Editor';
import { goOn } from '../../../editor/ui/LongWork';

/** Markup that is to become a picture. */
export interface Markup {
  /** As an XML serialiser has written it. */
  html: string;
  width: number;
  height: number;
}

/** Canvases with longer sides are slow, or not drawn at all. */
const maxLength = 2000;
/** The pixels of a sheet before it is enlarged. More would take as much memory as a page of the program. */
const maxArea = 300_000;

const getLength = (width: number): number => Math.min(maxLength, maxArea / width);

const bySize = (a: Markup, b: Markup): number => a.width - b.width || a.height - b.height;

/** Fills sheets with labels, one below the other. Those of a size stand together, so that little of a sheet is empty. */
function fillSheets<T extends Markup>(labels: T[]): T[][] {
  const sheets: T[][] = [];
  let height = 0;
  for (const label of labels.toSorted(bySize)) {
    height += label.height;
    if (sheets.length === 0 || height > getLength(label.width)) {
      sheets.push([]);
      height = label.height;
    }
    sheets.at(-1)!.push(label);
  }
  return sheets;
}

/** Canvases take long to get their memory: that of one drawing serves the next ones of the same size. */
class Surface {
  readonly canvas = document.createElement('canvas');
  private readonly context = this.canvas.getContext('2d', { willReadFrequently: true })!;

  /** Draws an image on a surface that shows nothing else, `zoom` times as large and from its line `top` on. */
  draw(image: CanvasImageSource, width: number, height: number, top = 0, zoom = 1): void {
    const { canvas, context } = this;
    if (canvas.width === width && canvas.height === height) context.clearRect(0, 0, width, height);
    else Object.assign(canvas, { width, height });
    context.setTransform(zoom, 0, 0, zoom, 0, -top);
    context.drawImage(image, 0, 0);
    context.resetTransform();
  }
}

const toBox = ({ html, width, height }: Markup): string =>
  `<div style="width:${width}px;height:${height}px;overflow:hidden">${html}</div>`;

/** Loads and draws a sheet at once and cuts the labels out of it: to load or draw an image takes long, however little it shows. */
async function drawSheet(labels: Markup[], css: string, sheet: Surface, surface: Surface): Promise<string[]> {
  const zoom = Editor.htmlRasterScale;
  const width = Math.max(...labels.map(label => label.width));
  const height = labels.reduce((sum, label) => sum + label.height, 0);
  const image = await loadXhtml(labels.map(toBox).join(''), width, height, css);
  sheet.draw(image, width * zoom, height * zoom, 0, zoom);
  let top = 0;
  return labels.map(label => {
    surface.draw(sheet.canvas, label.width * zoom, label.height * zoom, Math.round(top * zoom));
    top += label.height;
    return surface.canvas.toDataURL('image/png');
  });
}

const drawAlone = ({ html, width, height }: Markup, css: string): Promise<string | null> =>
  new Promise(resolve => Graph.htmlToPng(html, width, height, resolve, css));

/**
 * The addresses of pictures of all labels, by their markup; null for one that cannot be drawn. `done` is the share of the work
 * that is over before.
 */
export async function drawLabels(labels: Markup[], css: string, done: number): Promise<Map<string, string | null>> {
  const pictures = new Map<string, string | null>();
  const unique = [...new Map(labels.map(label => [label.html, label])).values()];
  const surfaces = [new Surface(), new Surface()] as const;
  for (const sheet of fillSheets(unique)) {
    await goOn(done + ((1 - done) * pictures.size) / unique.length);
    // What one label shows may keep the page from reading the whole sheet.
    const drawn = await drawSheet(sheet, css, ...surfaces).catch(() => null);
    for (const [i, label] of sheet.entries()) {
      pictures.set(label.html, drawn ? drawn[i] : await drawAlone(label, css));
    }
  }
  return pictures;
}
