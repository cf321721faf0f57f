import { gzipSync, strToU8 } from 'fflate';
import { qzXmlCanvas2D } from '../../core/canvas/qzXmlCanvas2D';
import { toBase64 } from '../../core/io/base64';
import type { qzCell } from '../../core/model/qzCell';
import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import { qzUtils } from '../../core/util/qzUtils';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { hasFormula } from '../../editor/graph/labels/formulas';
import { getFolder } from '../../editor/graph/pageGlobals';
import { isSetOnItsWay } from '../../editor/graph/styles/stencils';
import { isReadable } from '../../editor/pages/damagedPages';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { loadOwnImage } from './resources/images';
import { typesetterFiles } from './resources/math';

/**
 * Unpacks the files that a diagram needs and the viewer, and runs them. A page may hold several diagrams with their
 * scripts: the first of these does it for all. Pages are XML too: it does without their signs.
 */
const unpacker = `(async (files, viewer) => {
  const waiting = globalThis.CORVANE_WAITING ??= [];
  if (waiting.push(files) > 1) return;
  if (document.readyState === 'loading') {
    await new Promise(go => document.addEventListener('DOMContentLoaded', go));
  }
  const unpack = part => {
    const bytes = Uint8Array.from(atob(part), character => character.charCodeAt(0));
    return new Response(new Blob([bytes]).stream().pipeThrough(new DecompressionStream('gzip'))).text();
  };
  const found = await Promise.all(waiting.splice(0).map(unpack));
  Object.assign(globalThis.CORVANE_FILES ??= {}, ...found.map(text => JSON.parse(text)));
  const script = document.createElement('script');
  script.textContent = await unpack(viewer);
  document.body.append(script);
})`;

function loadText(path: string): string {
  const request = qzUtils.load(path);
  if (request.getStatus() !== 200) throw new Error(`${path} cannot be loaded`);
  return request.getText();
}

const pack = (text: string): string => toBase64(gzipSync(strToU8(text), { level: 9 }));

/** Whether a style names a picture that comes with the program. */
const isOwnPicture = (value: unknown): boolean => /^(img\/lib|stencils)\/.*\.(svg|png|gif|jpe?g)$/.test(String(value));

/** Rack units are put together from pictures that their styles don't name. */
function findDrawnPictures(style: Record<string, any>): string[] {
  const name = String(style['shape']);
  const { defaultShapes } = qzCellRenderer;
  if (!name.startsWith('qzgraph.rackF5Shapes.') || !Object.hasOwn(defaultShapes, name)) return [];
  const shape = new defaultShapes[name]();
  shape.style = style;
  const drawing = qzUtils.createXmlDocument().createElement('drawing');
  shape.paintVertexShape(new qzXmlCanvas2D(drawing), 0, 0, 100, 100);
  return [...drawing.querySelectorAll('image')].map(image =>
    image.getAttribute('src')!.replace(/^.*(?=img\/lib\/)/, ''),
  );
}

/** The names of the program's files that a document needs where it is shown, as its cells' styles tell. */
export function findFiles(ui: EditorUi): string[] {
  const { graph } = ui.editor;
  const names = new Set<string>();
  const visit = (cell: qzCell, mathEnabled: boolean): void => {
    const style = graph.getCellStyle(cell);
    for (const value of Object.values(style)) {
      const library = qzStencilRegistry.getBasenameForStencil(value);
      if (library) names.add(`stencils/${library.replace('_-_', '_')}.xml`);
      else if (isOwnPicture(value)) names.add(value);
    }
    for (const name of findDrawnPictures(style)) names.add(name);
    if (style['SAPIcon']) names.add(`img/lib/sap/${style['SAPIcon']}.svg`);
    if (mathEnabled && hasFormula({ textContent: graph.getLabel(cell) })) {
      for (const name of typesetterFiles) names.add(name);
    }
    for (const child of cell.children ?? []) visit(child, mathEnabled);
  };
  visit(graph.model.getRoot(), graph.mathEnabled);
  for (const page of ui.pages ?? []) {
    if (page === ui.currentPage || !isReadable(ui, page)) continue;
    const { root, viewState } = ui.updatePageRoot(page);
    if (root) visit(root, !!viewState?.mathEnabled);
  }
  return [...names].sort();
}

const isStencilFile = (name: string): boolean => /^stencils\/.*\.xml$/.test(name);
const getStencilFile = (name: string): string => name.replace('stencils', getFolder('STENCIL_PATH'));

/** Null for a file that isn't there: shapes that the program draws itself have no stencils. */
function readFile(name: string): string | null {
  if (isOwnPicture(name)) return loadOwnImage(new URL(name, document.baseURI).href);
  if (!isStencilFile(name)) return loadText(name);
  const file = getStencilFile(name);
  qzStencilRegistry.loadStencilSet(file);
  const set = qzStencilRegistry.packages[file];
  return set && set !== 1 ? qzUtils.getXml(set) : null;
}

/** Documents that are saved again and again mostly need the same files. */
let latest = { key: '', packed: '' };

function packFiles(names: string[]): string {
  const key = names.join();
  if (latest.key === key && latest.packed) return latest.packed;
  const files = names.map(name => [name, readFile(name)] as const);
  const packed = pack(JSON.stringify(Object.fromEntries(files.filter(([, content]) => content))));
  // What the network has kept away may be there for the next page.
  const isWhole = files.every(([name, content]) => {
    return content !== null || (isStencilFile(name) && !isSetOnItsWay(getStencilFile(name)));
  });
  if (isWhole) latest = { key, packed };
  return packed;
}

/** Readers elsewhere may load scripts and pictures from the editor's server, but not its stencils. */
export function carryStencils(ui: EditorUi): string {
  const names = findFiles(ui).filter(isStencilFile);
  if (!names.length) return '';
  return `<script type="text/javascript">(globalThis.CORVANE_PACKED ??= []).push('${packFiles(names)}');</script>`;
}

let viewer: string | null = null;

/** Packs the viewer while the window answers its user, for `createViewerScript`: that takes more than a second. */
export async function prepareViewer(): Promise<void> {
  if (viewer || globalThis.CORVANE_VIEWER_URL) return;
  const script = await fetch('js/viewer.js');
  // Who needs it tells what is wrong
  if (!script.ok) return;
  const packed = script.body!.pipeThrough(new CompressionStream('gzip'));
  viewer = toBase64(new Uint8Array(await new Response(packed).arrayBuffer()));
}

/**
 * The element that shows the diagrams of a web page. Where no server has the viewer, as on the desktop, the page carries
 * it, with the stencils, pictures and formulas that it needs: it can be sent to anybody and read offline. `files` are
 * their names, if these are known.
 */
export function createViewerScript(ui: EditorUi, files?: string[]): string {
  const address = globalThis.CORVANE_VIEWER_URL;
  if (address) {
    return `${carryStencils(ui)}<script type="text/javascript" src="${qzUtils.htmlEntities(address)}"></script>`;
  }
  try {
    viewer ??= pack(loadText('js/viewer.js'));
    return `<script type="text/javascript">${unpacker}('${packFiles(files ?? findFiles(ui))}', '${viewer}');</script>`;
  } catch (error) {
    // Documents are saved as pages too. Without the script, these show their picture.
    console.error(error);
    return '';
  }
}
