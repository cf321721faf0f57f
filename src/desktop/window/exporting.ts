import { App } from '../../app/App';
import { unfinishedExports } from '../../app/App/unfinishedTasks';
import { tellMissing } from '../../app/export/exportTask';
import { captureRequest } from '../../app/export/requests';
import { LocalFile } from '../../app/files/LocalFile';
import { writeCopy } from '../../app/formats/pictures/documentCopy';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { beginLongWork, GivenUp, goOn, painted } from '../../editor/ui/LongWork';
import { qzDesktopRequest, requestSync } from './bridge';
import { explainWriteFault } from './fileFaults';
import { getLastFolder, rememberFolder } from './lastFolders';
import { askForPath } from './savePath';

/** Exports go through the native save dialog, and what the page cannot draw through the main process. */

/** The text for a kind of files, its format and its endings. */
const kinds: Record<string, [text: string, format: string, extensions: string[]]> = {
  xmlpng: ['imagesOfFormat', 'PNG', ['png']],
  png: ['imagesOfFormat', 'PNG', ['png']],
  jpg: ['imagesOfFormat', 'JPEG', ['jpg', 'jpeg']],
  jpeg: ['imagesOfFormat', 'JPEG', ['jpg', 'jpeg']],
  svg: ['imagesOfFormat', 'SVG', ['svg']],
  pdf: ['documentsOfFormat', 'PDF', ['pdf']],
  vsdx: ['documentsOfFormat', 'VSDX', ['vsdx', 'vsd']],
  html: ['documentsOfFormat', 'HTML', ['html']],
  xml: ['documentsOfFormat', 'XML', ['xml']],
  txt: ['plainTextFiles', '', ['txt']],
};

function getFilters(format: string): { name: string; extensions: string[] }[] {
  if (!Object.hasOwn(kinds, format)) return [];
  const [text, name, extensions] = kinds[format];
  return [{ name: qzResources.get(text, [name]), extensions }];
}

/** The busy indicator needs a moment to come, and to go before the native dialog opens. */
const indicatorDelay = 50;
/** How often the user learns how far the main process is, in milliseconds. */
const progressInterval = 250;

function addEnding(path: string, endings: string[]): string {
  const hasEnding = !endings.length || endings.some(ending => path.toLowerCase().endsWith(`.${ending}`));
  return hasEnding ? path : `${path}.${endings[0]}`;
}

/** Writes a file while the busy indicator shows, which tells how much of it has left the window. */
async function writeBusily(ui: EditorUi, request: Record<string, unknown>): Promise<void> {
  const { spinner } = ui;
  spinner.spin(document.body, qzResources.get('saving'));
  // It shows before the data keeps the page busy
  await new Promise(resolve => setTimeout(resolve, indicatorDelay));
  let timer = 0;
  const writing = new Promise<void>((resolve, reject) => {
    const sending = desktop.request(request, resolve, (message, error) => reject(error ?? message));
    const work = beginLongWork(spinner, () => {
      sending.giveUp();
      reject(new GivenUp());
    });
    timer = window.setInterval(() => work.goOn(sending.getShare()).catch(() => {}), progressInterval);
  });
  await writing.finally(() => {
    clearInterval(timer);
    spinner.stop();
  });
}

async function writeExport(ui: EditorUi, name: string, format: string, data: string, isBase64: boolean): Promise<void> {
  const resume = ui.spinner.pause();
  await new Promise(resolve => setTimeout(resolve, indicatorDelay));
  const filters = getFilters(format);
  const endings = filters[0]?.extensions ?? name.split('.').slice(1).slice(-1);
  const path = await askForPath(ui, {
    title: qzResources.get('exportAs'),
    folder: await getLastFolder('export'),
    name,
    filters,
    complete: path => addEnding(path, endings),
  });
  if (!path) return;
  // The name of a document that is a picture itself is proposed for its exports, which need not hold the diagram.
  if (path === ui.getCurrentFile()?.fileObject?.path) throw new Error(qzResources.get('documentIsThere'));
  if (!data) throw new Error(qzResources.get('errorSavingFile'));
  const request = { action: 'writeFile', path, data, enc: isBase64 ? 'base64' : 'utf-8' };
  // The system's dialog leaves the window usable: something else may be going on by now
  if (ui.spinner.active) await requestSync(request);
  else {
    resume();
    await writeBusily(ui, request);
  }
  await rememberFolder('export', path);
}

EditorUi.prototype.saveData = function (filename, format, data, mimeType, base64Encoded) {
  const fail = (error: unknown): void => {
    if (error instanceof GivenUp) return;
    const fault = explainWriteFault(error);
    // What may have taken long to make can still be saved at another place
    if (data) Editor.addRetryToError(fault, () => this.saveData(filename, format, data, mimeType, base64Encoded));
    this.handleError(fault, qzResources.get('errorSavingFile'));
  };
  const endExport = unfinishedExports.begin();
  writeExport(this, filename, format, data, !!base64Encoded).catch(fail).finally(endExport);
};

wrap(
  EditorUi.prototype,
  'showPdfExport',
  previous =>
    function () {
      desktop.sendMessage('prepareExport');
      previous.call(this);
    },
);

EditorUi.prototype.createDownloadRequest = function (...args) {
  const { parameters, text } = captureRequest(this, args);
  const addText = async (): Promise<void> => {
    parameters.xml = (await writeCopy(text)) ?? parameters.xml;
  };
  return new qzDesktopRequest('export', parameters, addText);
};

/** Waits for the main process, while the busy indicator shows, and saves what it has made. */
function followRequest(ui: EditorUi, request: qzDesktopRequest, save: () => void): void {
  let isOver = false;
  const endExport = unfinishedExports.begin();
  const end = (): void => {
    isOver = true;
    clearInterval(timer);
    ui.spinner.stop();
    endExport();
  };
  const fail = (error?: unknown): void => {
    if (isOver) return;
    end();
    ui.handleError(error ?? { message: qzResources.get('errorSavingFile') });
  };
  beginLongWork(ui.spinner, () => {
    end();
    desktop.sendMessage('giveUpExport');
  });
  const timer = setInterval(() => goOn(request.progress).catch(() => {}), progressInterval);
  request.send(() => {
    if (isOver) return;
    end();
    const status = request.getStatus();
    if (status >= 200 && status <= 299) tellMissing(ui, request.missing, save);
    else fail();
  }, fail);
}

EditorUi.prototype.saveRequest = function (filename, format, createRequest, _data, _base64Encoded, mimeType) {
  if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
  const begin = (): void => {
    const request = createRequest(filename, '1') as qzDesktopRequest | null;
    const save = (): void => this.saveData(filename, format, request!.getText(), mimeType ?? null, true);
    if (request) followRequest(this, request, save);
    else this.spinner.stop();
  };
  const fail = (error: unknown): void => {
    this.spinner.stop();
    this.handleError(error);
  };
  // To write a large document for the main process keeps the page busy.
  painted().then(() => this.tryAndHandle(begin, fail));
};

/** Writes a document as a VSDX package for the main process, which gets its data, or null when that fails. */
async function answerVsdxExport(app: App, xml: string): Promise<void> {
  const finish = (data: string | null): void => desktop.sendMessage('export-vsdx-finished', data);
  app.saveData = (_name, _format, data) => finish(data);
  const fail = (error: unknown): void => {
    console.error(error);
    finish(null);
  };
  // Pictures are loaded after the export has begun, and may fail then.
  app.handleError = fail;
  try {
    app.fileLoaded(new LocalFile(app, xml, ''));
    await EditorUi.loadConverters?.();
    if (!app.writeVsdx()) finish(null);
  } catch (error) {
    fail(error);
  }
}

wrap(
  App.prototype,
  'load',
  previous =>
    function () {
      desktop.registerMsgListener('export-vsdx', ({ xml }: { xml: string }) => answerVsdxExport(this, xml));
      previous.call(this);
    },
);
