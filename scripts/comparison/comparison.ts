/** Imports drawings of other programs and paints their pages: `npm run compare` takes the pictures. */
import '../../src/editor/settings';
import '../../src/app/start/endpoints';
import '../../src/app/import';
import '../../src/stencils';
import { qzCodec } from '../../src/core/io/qzCodec';
import { qzUtils } from '../../src/core/util/qzUtils';
import { Graph } from '../../src/editor/graph';
import { HeadlessEditorUi } from '../../src/editor/ui/HeadlessEditorUi';
import { convertSvgToKestle } from '../../src/exchange/svg';
import { VSDConverter } from '../../src/exchange/svg/vsd/VSDConverter';

declare global {
  /** The program's own reader of old drawings, which runs outside of the page. */
  function readOldDrawing(base64: string): Promise<string>;
}

/** Room around the drawing, in pixels. */
const margin = 10;

VSDConverter.loadLibrary = async () => bytes => readOldDrawing(btoa(Graph.arrayBufferToString(bytes)));

const ui = new HeadlessEditorUi();
const importPackage = (file: File): Promise<string> =>
  new Promise((resolve, reject) => ui.importVisio(file, resolve, reject));
const importGraphML = async (file: File): Promise<string> => {
  const text = await file.text();
  return new Promise((resolve, reject) => ui.importGraphML(text, resolve, reject));
};

const importers: [name: RegExp, convert: (file: File) => Promise<string>][] = [
  [/\.svg$/i, async file => convertSvgToKestle(await file.text())],
  [/\.graphml$/i, importGraphML],
  [/./, importPackage],
];

let pages: Element[] = [];

/** Imports a file and returns the names of its pages. */
async function open(name: string, url: string): Promise<string[]> {
  const file = new File([await (await fetch(url)).blob()], name);
  const convert = importers.find(([pattern]) => pattern.test(name))![1];
  const document = qzUtils.parseXml(await convert(file));
  pages = [...document.getElementsByTagName('diagram')];
  return pages.map(page => page.getAttribute('name') ?? '');
}

/** Paints a page and gives the size of the picture. */
function draw(index: number): void {
  const container = document.getElementById('page')!;
  container.replaceChildren();
  const [page] = [pages[index]];
  // Pages have the same ids, which must not meet in one document.
  const text = page.firstElementChild ? qzUtils.getXml(page.firstElementChild) : Graph.decompress(page.textContent!);
  const model = qzUtils.parseXml(text).documentElement;
  const graph = new Graph(container);
  graph.setEnabled(false);
  graph.setGridEnabled(false);
  graph.setHtmlLabels(true);
  new qzCodec(model.ownerDocument).decode(model, graph.getModel());
  graph.view.paintAll();
  const { x, y, width, height } = graph.getGraphBounds();
  // Between pixels, lines would lose their level.
  graph.view.setTranslate(margin - Math.floor(x), margin - Math.floor(y));
  container.style.width = `${width + 2 * margin}px`;
  container.style.height = `${height + 2 * margin}px`;
}

Object.assign(window, { comparison: { open, draw } });
