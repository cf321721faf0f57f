import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { DamagedFileError } from '../../editor/ui/DamagedFileError';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { countLostPictures, readStyles } from './lostPictures';

type Fail = ((error: unknown) => void) | null;
type Done = (xml: string) => void;

/** What reads the formats of other programs. It is large and loads when it is first needed. */
interface Converters {
  doImportVisio(file: Blob, done: Done, error: (error: unknown) => void, name: string): void;
  doImportGraphML(xml: string, done: Done, error: (error: unknown) => void): void;
}

interface PageConverters {
  LucidImporter?: { importState(document: unknown): string; leftOut: number };
  MiroImporter?: new () => { importMiroJson(board: unknown): string | undefined; leftOut: number };
}
const page = globalThis as PageConverters;

const compoundDocument = '\xd0\xcf\x11\xe0\xa1\xb1\x1a\xe1';
const archives = ['PK\x03\x04', 'PK\x03\x06'];

/** Damaged documents can leave a file without pages, which would open as an empty diagram. */
function requirePages(text: string): string {
  if (/^\s*(?:<\?xml[^>]*>\s*)?<qzfile[^>]*>\s*<\/qzfile>\s*$/.test(text))
    throw new DamagedFileError(qzResources.get('fileIsUnreadable'));
  return text;
}

const converters = feature<EditorUi>()({
  /** Looks for a converter, loads the converters if it is missing, and runs it. Takes too long: the user is told. */
  useConverter<T>(find: () => T | undefined, use: (converter: T) => void, error?: Fail): void {
    const fail = error ?? ((cause: unknown) => this.handleError(cause));
    const start = (guard: { clear(): boolean }): void => {
      const run = (): void => {
        if (!guard.clear()) return;
        this.tryAndHandle(() => {
          const converter = find();
          if (!converter) throw new Error(qzResources.get('formatNotSupported'));
          use(converter);
        }, fail);
      };
      if (find() || !EditorUi.loadConverters) run();
      else EditorUi.loadConverters().then(run, cause => guard.clear() && fail(cause));
    };
    this.createTimeout(null, start, fail);
  },

  /** Gives the text of a diagram, or that of a shape library for files with stencils. */
  importVisio(file: Blob, done: Done, error?: Fail, filename?: string | null): void {
    const fail = error ?? ((cause: unknown) => this.handleError(cause));
    const name = filename ?? (file as File).name ?? '';
    const find = (): Converters['doImportVisio'] | undefined => (this as Partial<Converters>).doImportVisio;
    const finish = (text: string): void => this.tryAndHandle(() => done(requirePages(text)), fail);
    this.useConverter(find, convert => convert.call(this as any, file, finish, fail, name), fail);
  },

  importGraphML(xml: string, done: Done, error?: Fail): void {
    const fail = error ?? ((cause: unknown) => this.handleError(cause));
    const finish = (text: string): void =>
      this.tryAndHandle(() => this.finishConversion(requirePages(text), 0, done), fail);
    const find = (): Converters['doImportGraphML'] | undefined => (this as Partial<Converters>).doImportGraphML;
    this.useConverter(find, convert => convert.call(this as any, xml, finish, fail), fail);
  },

  convertLucidChart(data: string, success: Done, error?: Fail): void {
    const convert = (importer: NonNullable<PageConverters['LucidImporter']>): void => {
      const xml = requirePages(importer.importState(JSON.parse(data)));
      this.finishConversion(xml, importer.leftOut, success);
    };
    // The caller first finishes with the event that brought the data.
    setTimeout(() => this.useConverter(() => page.LucidImporter, convert, error));
  },

  convertMiro(data: string, success: Done, error?: Fail): void {
    this.useConverter(
      () => page.MiroImporter,
      Importer => {
        const importer = new Importer();
        const board = JSON.parse(data);
        const xml = importer.importMiroJson(board);
        if (!xml && board.version === 2) throw new DamagedFileError(qzResources.get('fileIsUnreadable'));
        if (!xml) throw new Error(qzResources.get('formatNotSupported'));
        this.finishConversion(xml, importer.leftOut, success);
      },
      error,
    );
  },

  /** Hands on what a converter has made of a document, and tells what didn't come over. */
  finishConversion(xml: string, leftOut: number, success: Done): void {
    const styles = readStyles(xml);
    if (!styles.length) throw new Error(qzResources.get(leftOut ? 'fileIsUnreadable' : 'noShapesInData'));
    success(xml);
    // Servers take their time to say that they don't have a picture.
    countLostPictures(this, styles).then(lostPictures => {
      const losses: string[] = [];
      if (leftOut) losses.push(qzResources.get('unreadObjects', [leftOut]));
      if (lostPictures) losses.push(qzResources.get('unreadPictures', [lostPictures]));
      if (losses.length) this.alert(losses.join('\n'));
    });
  },

  isLucidChartData(data: string): boolean {
    return /^\s*\{/.test(data) && /"state"\s*:\s*"\{\\"/.test(data);
  },

  /** Data with one character for each byte. */
  isVisioData(data: string): boolean {
    return data.length > 8 && [compoundDocument, ...archives].some(start => data.startsWith(start));
  },

  /** Old drawings, which are no archives. */
  isRemoteVisioData(data: string): boolean {
    return data.length > 8 && [compoundDocument, '<?xml'].some(start => data.startsWith(start));
  },

  /** A document that only the open service converts. */
  isRemoteFileFormat(data: string, _filename?: string | null): boolean {
    return /"contentType"\s*:\s*"application\/gliffy\+json"/.test(data);
  },

  /** Documents may be sent to services outside of this machine. */
  isExternalDataComms(): boolean {
    return !this.isOffline();
  },

  /** Has the open service convert a text. The callback gets the request at every change of its state. */
  parseFileData(data: string, fn: (request: XMLHttpRequest) => void, filename = ''): void {
    const request = new XMLHttpRequest();
    request.open('POST', OPEN_URL);
    request.setRequestHeader('Content-Type', 'application/x-www-form-urlencoded');
    request.onreadystatechange = () => fn(request);
    request.send(`format=xml&filename=${encodeURIComponent(filename)}&data=${encodeURIComponent(data)}`);
  },

  parseFile(file: File, fn: (request: XMLHttpRequest) => void, filename?: string | null): void {
    const form = new FormData();
    form.append('format', 'xml');
    form.append('upfile', file, filename ?? file.name);
    const request = new XMLHttpRequest();
    request.open('POST', OPEN_URL);
    request.onreadystatechange = () => fn(request);
    request.send(form);
  },

  /** Has the open service convert a document, or tells why that can't be done. */
  convertRemotely(source: string | File, filename: string, done: Done, error?: (() => void) | null): void {
    const refuse = (reason: string): void => {
      const resume = this.spinner.pause();
      this.showError(qzResources.get('error'), qzResources.get(reason), null, () => resume(error ?? undefined));
    };
    if (!this.isExternalDataComms()) {
      refuse(EditorUi.isElectronApp ? 'notInDesktop' : 'notInOffline');
      return;
    }
    const answer = (request: XMLHttpRequest): void => {
      if (request.readyState !== XMLHttpRequest.DONE) return;
      const { status, responseText } = request;
      if (status >= 200 && status <= 299) {
        done(responseText);
        return;
      }
      // Where there is no such service, the program can't read the format.
      const key = { 0: 'notInOffline', 404: 'formatNotSupported', 405: 'formatNotSupported', 413: 'diagramTooLarge' }[
        status
      ];
      refuse(key ?? 'unknownError');
    };
    if (typeof source === 'string') this.parseFileData(source, answer, filename);
    else this.parseFile(source, answer, filename);
  },
});

type ConverterOperations = typeof converters;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ConverterOperations {}
  namespace EditorUi {
    /** Loads all converters; null where there are none. */
    let loadConverters: (() => Promise<unknown>) | null;
  }
}
extend(EditorUi, converters);
EditorUi.loadConverters ??= () => import('../../exchange');
