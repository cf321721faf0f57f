import type { App } from '../../app/App';
import { unfinishedExports } from '../../app/App/unfinishedTasks';
import { tellMissing } from '../../app/export/exportTask';
import { LocalFile } from '../../app/files/LocalFile';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { doLongWork, GivenUp, hasToWait, tellShare } from '../../editor/ui/LongWork';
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

/** Writes a file as long work, which tells how much of it has left the window. */
async function writeBusily(ui: EditorUi, request: Record<string, unknown>): Promise<void> {
  let sending: ReturnType<typeof desktop.request> | null = null;
  const write = (): Promise<void> =>
    new Promise((resolve, reject) => {
      sending = desktop.request(request, resolve, (message, error) => reject(error ?? message));
    });
  const timer = setInterval(() => tellShare(sending?.getShare() ?? 0), progressInterval);
  try {
    await doLongWork(ui, 'saving', write);
  } catch (error) {
    if (error instanceof GivenUp) sending!.giveUp();
    throw error;
  } finally {
    clearInterval(timer);
  }
}

async function writeExport(ui: EditorUi, name: string, format: string, data: string, isBase64: boolean): Promise<void> {
  ui.spinner.pause();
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
  else await writeBusily(ui, request);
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
  return new qzDesktopRequest('export', this.downloadRequestBuilder(...args));
};

/** The main process makes it as long work. */
EditorUi.prototype.saveRequest = function (filename, format, createRequest, _data, _base64Encoded, mimeType) {
  if (hasToWait(this)) return;
  let request: qzDesktopRequest | null = null;
  const make = (): Promise<void> =>
    new Promise((resolve, reject) => {
      const fail = (error?: unknown): void => reject(error ?? { message: qzResources.get('errorSavingFile') });
      request = createRequest(filename, '1') as qzDesktopRequest | null;
      if (!request) resolve();
      else request.send(resolve, fail);
    });
  const save = (): void => {
    if (!request) return;
    const text = request.getText();
    tellMissing(this, request.missing, () => this.saveData(filename, format, text, mimeType ?? null, true));
  };
  const timer = setInterval(() => tellShare(request?.progress ?? 0), progressInterval);
  const endExport = unfinishedExports.begin();
  doLongWork(this, 'saving', make)
    .then(save)
    .catch(error => {
      if (error instanceof GivenUp) desktop.sendMessage('giveUpExport');
      else this.handleError(error);
    })
    .finally(() => {
      clearInterval(timer);
      endExport();
    });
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

atStart({
  run: ui => {
    const app = ui as App;
    desktop.registerMsgListener('export-vsdx', ({ xml }: { xml: string }) => answerVsdxExport(app, xml));
  },
});
