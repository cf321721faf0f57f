import { extend, feature } from '../../core/compose';
import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { stepAside } from '../../editor/graph/arranging/visibleCopies';
import { SelectPage } from '../../editor/pages';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { explainError } from '../../editor/ui/explainError';
import { GivenUp, unlessGivenUp } from '../../editor/ui/LongWork';
import { estimateCells, workOnCells } from '../../editor/ui/workOnCells';
import { unfinishedInsertions } from '../App/unfinishedTasks';
import { findForeignFormat } from './documentFormats';
import { explainFileFailure } from './explainFailure';
import { isBinary, isBinaryType, mayHoldDiagram, readContent, toPlainContent } from './fileContents';
import { fitSize } from './imageCells';
import { placeSideBySide } from './placing';
import { startLoading } from './startLoading';
import { readSvg } from './svgPictures';

/** Takes the content of a file: a data URI of pictures and PDF documents, else the text. */
export type FileHandler = (
  data: string,
  mimeType: string,
  x: number,
  y: number,
  width: number,
  height: number,
  filename: string,
  done: (cells?: qzCell[] | null) => void,
  file: File,
) => unknown;

type Insertion = () => void;

const runInOrder = (insertions: Insertion[]): void => {
  for (const insert of insertions) insert();
};

/** What a file holds. Pictures have a size; those made of pixels are loaded. */
interface PlacedContent {
  data: string;
  /** Drawings know where on their page they stand; pictures and notes don't. */
  hasPlace: boolean;
  width: number;
  height: number;
  image?: HTMLImageElement;
}

interface Content extends PlacedContent {
  file: File;
  index: number;
}

/**
 * What a picture costs, in bytes of its file. Scanned plans and screens of one colour are short files, but every pixel
 * takes room and time once they are shown.
 */
const getWeight = ({ file, width, height }: Content): number => Math.max(file.size, (width * height) / 100);

const hasSeveralPages = (data: string): boolean => data.indexOf('<diagram') !== data.lastIndexOf('<diagram');

export interface InsertionOptions {
  /** Without a position, diagrams keep theirs, and what has none comes into view side by side. */
  x?: number | null;
  y?: number | null;
  /** Takes the content of each file instead of the diagram. */
  handle?: FileHandler | null;
  /** Gets all cells that came of the files. */
  finish?: ((cells: qzCell[]) => void) | null;
  accepts?: ((file: File) => boolean) | null;
  /** Runs the insertions in its own way once all files are read. */
  runAll?: ((insertions: Insertion[]) => void) | null;
  /** Longer sides of pictures, and larger files, are offered to be made smaller. */
  maxSize?: number | null;
  maxBytes?: number | null;
  resampleThreshold?: number | null;
  /** Asks again how large pictures come in, whatever the user has said before. */
  askAnew?: boolean;
  /** Pictures that carry a diagram come in as pictures. */
  ignoreEmbeddedXml?: boolean;
  event?: Event | null;
}

const importFiles = feature<EditorUi>()({
  /** Inserts files, each a little beside the one before, as one step of the history. */
  insertFiles(files: ArrayLike<File>, options: InsertionOptions = {}): void {
    const { x, y, maxSize, handle, finish, accepts, runAll, askAnew } = options;
    const { maxBytes, resampleThreshold, ignoreEmbeddedXml, event } = options;
    const steps = [handle, finish, accepts, runAll] as const;
    const limits = [askAnew, maxBytes, resampleThreshold] as const;
    this.importFiles(files, x, y, maxSize, ...steps, ...limits, ignoreEmbeddedXml, event);
  },

  readAndInsert(files: ArrayLike<File>, options: InsertionOptions): void {
    const { x, y, accepts, askAnew, resampleThreshold, ignoreEmbeddedXml = false, event } = options;
    const isPlaced = x != null && y != null;
    const { graph } = this.editor;
    const { gridSize, model } = graph;
    const handle: FileHandler =
      options.handle ??
      ((data, type, fileX, fileY, width, height, name, done, file) =>
        this.importFile(data, type, fileX, fileY, width, height, name, done, file, isPlaced, ignoreEmbeddedXml, event));
    const finish = options.finish ?? ((cells: qzCell[]) => this.selectInserted(cells));
    const runAll = options.runAll ?? runInOrder;
    const wanted = Array.from(files, (file, index) => ({ file, index })).filter(({ file }) => accepts?.(file) ?? true);
    const given = Array.from(files);
    if (!wanted.length || !startLoading(this, () => this.readAndInsert(given, options))) return;

    const inserted: qzCell[] = [];
    const placeless: qzCell[][] = [];
    const drawn: qzRectangle[] = [];
    // A drawing stays where it was drawn, unless another one that comes with it lies there.
    const keepsPlace = (cells: qzCell[]): boolean => {
      const bounds = graph.getBoundingBoxFromGeometry(cells, true);
      if (!bounds || drawn.some(other => qzUtils.intersects(other, bounds))) return false;
      drawn.push(bounds);
      return true;
    };
    const insert = ({ file, index, data, hasPlace, width, height }: Content): void => {
      const offset = index * gridSize;
      // What stands on pages of its own stays there, wherever it was dropped.
      const [left, top] = hasSeveralPages(data) ? [0, 0] : [(x ?? 0) + offset, (y ?? 0) + offset];
      const done = (cells?: qzCell[] | null): void => {
        if (!cells?.length) return;
        inserted.push(...cells);
        if (!isPlaced && !(hasPlace && keepsPlace(cells))) placeless.push(cells);
        // Some formats are converted later.
        if (isOver) finish(inserted);
      };
      handle(data, file.type, left, top, width, height, file.name, done, file);
    };
    const page = this.currentPage;
    // A document of several pages shows its first one; the other files are still meant for this page.
    const returnToPage = (): void => {
      if (page && page !== this.currentPage && this.pages?.includes(page)) model.execute(new SelectPage(this, page));
    };
    let isOver = false;
    const insertAll = (contents: Content[]): void => {
      this.spinner.stop();
      const insertions = contents.map(content => () => {
        returnToPage();
        this.tryAndHandle(() => insert(content));
      });
      const insertInOrder = (): void =>
        transaction(model, () => {
          runAll(insertions);
          if (inserted.length) returnToPage();
          stepAside(graph, inserted);
          if (placeless.length) placeSideBySide(graph, placeless, inserted);
          if (isPlaced) graph.joinContainers(inserted);
        });
      const show = (): void => {
        isOver = true;
        finish(inserted);
      };
      const texts = contents.map(({ data, width }) => (width ? '' : data));
      workOnCells(this, estimateCells(texts.join('')), insertInOrder, show, 'loading');
    };
    const side = options.maxSize ?? this.maxImageSize;
    const limit = options.maxBytes ?? this.maxImageBytes;
    const isLarge = (content: Content): boolean =>
      !!content.image &&
      Math.max(content.width, content.height) > side &&
      this.isResampleImageSize(getWeight(content), resampleThreshold);
    const fitAll = (contents: Content[], resize: boolean): void => {
      const fitted = contents.map(content => {
        if (!content.width) return content;
        const { image, data } = content;
        const weight = getWeight(content);
        let smaller = data;
        if (image) {
          this.resizeImage(image, data, result => (smaller = result), resize, side, resampleThreshold, weight);
        }
        const size = resize || !image ? fitSize(content.width, content.height, side) : content;
        return { ...content, data: smaller, width: Math.round(size.width), height: Math.round(size.height) };
      });
      const isAcceptable = ({ width, data }: Content): boolean => !width || data.length < limit;
      insertAll(fitted.filter(isAcceptable));
      if (!fitted.every(isAcceptable)) this.handleError({ message: qzResources.get('imageTooBig') });
    };
    const read = async (): Promise<void> => {
      const contents = await unlessGivenUp(
        Promise.allSettled(wanted.map(({ file, index }) => this.readFile(file, index, ignoreEmbeddedXml))),
      );
      const readable = contents.flatMap(result => (result.status === 'fulfilled' ? [result.value] : []));
      if (readable.some(isLarge)) this.confirmImageResize(resize => fitAll(readable, resize), askAnew);
      else fitAll(readable, true);
      // Without a reason, the user knows already what is wrong.
      const faults = contents.flatMap(result => (result.status === 'rejected' && result.reason ? [result.reason] : []));
      if (faults.length) this.handleError({ message: faults.map(explainError).join('\n') });
    };
    const end = unfinishedInsertions.begin();
    read()
      .catch(error => {
        // The busy indicator may show something else by now.
        if (error instanceof GivenUp) return;
        this.spinner.stop();
        this.handleError(error);
      })
      .finally(end);
  },

  /** The same in a row. All files pass here, where plug-ins may take part. */
  importFiles(
    files: ArrayLike<File>,
    x?: number | null,
    y?: number | null,
    maxSize?: number | null,
    fn?: FileHandler | null,
    resultFn?: ((cells: qzCell[]) => void) | null,
    filterFn?: ((file: File) => boolean) | null,
    barrierFn?: ((insertions: Insertion[]) => void) | null,
    askAnew = false,
    maxBytes?: number | null,
    resampleThreshold?: number | null,
    ignoreEmbeddedXml = false,
    evt?: Event | null,
  ): void {
    const steps = { handle: fn, finish: resultFn, accepts: filterFn, runAll: barrierFn };
    const limits = { maxSize, askAnew, maxBytes, resampleThreshold };
    this.readAndInsert(files, { x, y, ...steps, ...limits, ignoreEmbeddedXml, event: evt });
  },

  /** Reads a file. Rejects with what users should know, or with nothing when they know it already. */
  async readFile(file: File, index: number, ignoreEmbeddedXml = false): Promise<Content> {
    let data = '';
    try {
      data = await readContent(file);
      return { file, index, ...(await this.readPlacedContent(file, data, ignoreEmbeddedXml)) };
    } catch (error) {
      if (error instanceof GivenUp) throw error;
      throw error && explainFileFailure(file.name, data, error);
    }
  },

  /** What a file gives to the diagram. Pictures get their size. */
  async readPlacedContent(file: File, data: string, ignoreEmbeddedXml: boolean): Promise<PlacedContent> {
    const { name, type } = file;
    const place = { data, hasPlace: false, width: 0, height: 0 };
    if (!data.trim()) throw new Error(qzResources.get('fileIsEmpty'));
    if (type === 'application/pdf' && !Editor.extractGraphModelFromPdf(data)) {
      throw new Error(qzResources.get('notADiagramFile'));
    }
    if (!type.startsWith('image/')) {
      const format = findForeignFormat(this, { name, data });
      if (!format && isBinary(data)) {
        throw new Error(qzResources.get(mayHoldDiagram(data) ? 'fileHasWrongText' : 'formatNotSupported'));
      }
      // Nobody wants to read what is left of a damaged document
      if (!format && /\.kestle$/i.test(name) && !mayHoldDiagram(data)) {
        throw new Error(qzResources.get('notADiagramFile'));
      }
      if (!format && this.isCompatibleString(data) && !isWholeMarkup(data)) this.parseImported(data);
      if (!format) return { ...place, hasPlace: isBinaryType(type) || mayHoldDiagram(data) };
      const text = await format.convert(this, { name, data, getFile: async () => file });
      if (!this.isCompatibleString(text)) throw new Error(qzResources.get('notADiagramFile'));
      return { ...place, data: text, hasPlace: !format.hasNoPlace };
    }
    const isDiagram = !ignoreEmbeddedXml && type === 'image/png' && Editor.extractGraphModelFromPng(data);
    if (isDiagram) return { ...place, hasPlace: true };
    if (!isBinaryType(type)) return { ...place, ...(await readSvg(this, data)) };
    const image = await new Promise<HTMLImageElement>((resolve, reject) =>
      this.loadImage(data, resolve, () => reject(new Error(qzResources.get('formatNotSupported')))),
    );
    // Browsers show as much of it as there is.
    if (type === 'image/png' && !toPlainContent(data).includes('IEND'))
      this.alert(qzResources.get('incompletePicture'));
    return { ...place, image, width: Math.max(1, image.width), height: Math.max(1, image.height) };
  },
});

type ImportFiles = typeof importFiles;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImportFiles {}
}
extend(EditorUi, importFiles);
