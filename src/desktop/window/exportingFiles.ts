/*
 * Applies the window settings of the main process as soon as it is loaded, then serves two
 * messages: one opens a diagram and tells its page count, the other exports from the diagram
 * opened last. Both run through one wrapper, which empties the shared list of warnings, awaits the
 * work and sends back its result with the warnings, or a text for the failure. Hooks of the app
 * that would save, report or ask are replaced, so that their content ends in the reply.
 */
import type { App } from '../../app/App';
import { exportDocument } from '../../app/export/downloadFile';
import { LocalFile } from '../../app/files/LocalFile';
import { exportImageFile } from '../../app/formats/pictures/imageExport';
import { exportSvgFile } from '../../app/formats/pictures/svgExport';
import { isLibrary } from '../../app/import/fileContents';
import { qzSettings } from '../../app/start/qzSettings';
import { qzResources } from '../../core/util/qzResources';
import { getDrawnArea, getPictureSize } from '../../editor/graph/svg/svgDrawing';
import { Editor } from '../../editor/ui/Editor';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { explainError } from '../../editor/ui/explainError';
import type { ExportOrder } from '../main/exportOrder';
import type { WindowSettings } from '../main/windowSettings';
import { requestSync } from './bridge';
import { explainReadFault } from './fileFaults';
import { baseName, readDiagram } from './readDiagram';

/** Exports files for the command line, in a page that nobody sees, by what the menu's commands do. */

// They count from here on, as in the next window that opens.
const { configuration, plugins } = await requestSync<WindowSettings>('readWindowSettings');
// Null leaves a stored configuration in place.
if (configuration !== null) localStorage.setItem(Editor.configurationKey, configuration);
qzSettings.setPlugins(plugins);

/** What the user would be told in a window. */
let warnings: string[] = [];

async function openFile(app: App, path: string): Promise<{ pageCount: number }> {
  const { data, loss } = await readDiagram(app, path);
  if (isLibrary(data)) throw new Error(qzResources.get('notADiagramFile'));
  // A file that could be read in part is still opened: the loss travels as a warning, not as a
  // failure.
  if (loss) warnings.push(loss.message);
  await new Promise<void>((resolve, reject) => {
    app.handleError = reject;
    // A blank file opens as an empty diagram.
    app.fileLoaded(new LocalFile(app, data.trim() ? data : app.emptyDiagramXml, baseName(path)), false, resolve);
  });
  return { pageCount: app.pages?.length ?? 1 };
}

/** The largest scale at which the picture is no larger than wanted. */
function getScale({ editor }: App, { scale, width, height, border }: ExportOrder): number {
  // With a width or height given, the ordered scale is ignored.
  if (!width && !height) return scale;
  const { graph } = editor;
  const area = getDrawnArea(graph, { cells: null, nocrop: false, backgroundImage: graph.backgroundImage });
  const [widest, highest] = [width ?? Number.POSITIVE_INFINITY, height ?? Number.POSITIVE_INFINITY];
  const isTooLarge = (tried: number): boolean => {
    const size = getPictureSize(area, tried, border);
    return size.width > widest || size.height > highest;
  };
  // The border lies on both sides and isn't scaled. An area 200 wide and 100 high with border 10
  // and width 420 gives (420 - 20) / 200 = 2; the missing height sets no limit.
  let fitting = Math.min(
    (widest - 2 * border) / Math.max(1, area.width),
    (highest - 2 * border) / Math.max(1, area.height),
  );
  // Pictures end on whole pixels, and lines on their edge need one more.
  const step = 0.25 / Math.max(1, area.width, area.height);
  // Each step takes a quarter pixel off the longer side: for 200 it is 0.00125, so 2 is followed
  // by 1.99875. The bound ends the search before the scale reaches zero.
  while (fitting > step && isTooLarge(fitting)) fitting -= step;
  return fitting;
}

function exportPicture(app: App, format: 'png' | 'jpeg' | 'webp' | 'svg', order: ExportOrder): void {
  const options = {
    scale: getScale(app, order),
    border: order.border,
    isTransparent: order.transparent,
    isEditable: order.embed,
    hasShadow: app.editor.graph.shadowVisible,
  };
  if (format === 'svg') exportSvgFile(app, { ...options, hasImages: true, hasFonts: true });
  else exportImageFile(app, format, options);
}

const formats: Record<ExportOrder['format'], (app: App, order: ExportOrder) => void> = {
  png: (app, order) => exportPicture(app, 'png', order),
  jpg: (app, order) => exportPicture(app, 'jpeg', order),
  webp: (app, order) => exportPicture(app, 'webp', order),
  svg: (app, order) => exportPicture(app, 'svg', order),
  // Takes the ordered scale as it is and a range of pages, where pictures show the selected page.
  pdf: (app, { from, to, scale, border, crop, transparent, embed }) =>
    exportDocument(app, 'pdf', {
      ignoreSelection: true,
      currentPage: false,
      pageRange: { from, to },
      scale,
      margin: border,
      crop,
      transparent,
      includeXml: embed,
    }),
  vsdx: app => app.exportVisio(false),
  html: app => exportDocument(app, 'html', {}),
  xml: app => exportDocument(app, 'xml', { ignoreSelection: true, currentPage: false, uncompressed: true }),
};

const exportPages = (app: App, order: ExportOrder): Promise<{ data: string; isBase64: boolean }> =>
  new Promise((resolve, reject) => {
    // Takes the place of the save dialog. An error reported before the timer fires still wins, as
    // a promise settles only once.
    app.saveData = (_name, _format, data, _type, isBase64) => {
      // Some exports tell only afterwards what they lack.
      setTimeout(() => resolve({ data, isBase64: !!isBase64 }));
    };
    app.handleError = reject;
    // The order counts pages from 0.
    if (app.pages) app.selectPage(app.pages[order.from]);
    formats[order.format](app, order);
  });

async function answer(channel: string, work: () => Promise<object>): Promise<void> {
  // All requests share this list, so one has to end before the next begins.
  warnings = [];
  try {
    const result = await work();
    desktop.sendMessage(channel, { ...result, warnings });
  } catch (error) {
    const failure = explainReadFault(error) ?? explainError(error) ?? qzResources.get('unknownError');
    desktop.sendMessage(channel, { failure });
  }
}

atStart({
  run: ui => {
    const app = ui as App;
    const serve = <T>(name: string, work: (request: T) => Promise<object>): void =>
      desktop.registerMsgListener(name, (request: T) => answer(`${name}-finished`, () => work(request)));
    // Nobody is there to confirm, so what waits for the answer goes on at once.
    app.alert = (message, goOn) => {
      warnings.push(message);
      goOn?.();
    };
    serve<{ path: string }>('open-file', ({ path }) => openFile(app, path));
    serve<ExportOrder>('export-pages', order => exportPages(app, order));
  },
});
