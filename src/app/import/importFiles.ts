/*
 * Reads a group of files side by side and hands what they hold to `insertContents`. `insertFiles`
 * takes options and spreads them into the long parameter list of `importFiles`, which packs them
 * again for `readAndInsert`; so a replaced `importFiles` sees both kinds of calls. Each file is
 * read and checked before the insertion starts, and a file that fails doesn't keep the others out.
 * Pictures are told from other content by their width, which is 0 for everything else, and only
 * they are scaled and held to the size limit.
 */
import { extend, feature } from '../../core/compose';
import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import type { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { explainError } from '../../editor/ui/explainError';
import { doLongWork, GivenUp } from '../../editor/ui/LongWork';
import { unfinishedInsertions } from '../App/unfinishedTasks';
import { findForeignFormat } from './documentFormats';
import { explainFileFailure } from './explainFailure';
import { isBinary, isBinaryType, isCutOff, mayHoldDiagram, readContent, toPlainContent } from './fileContents';
import { fitSize } from './imageCells';
import {
  type Content,
  type FileHandler,
  type Insertion,
  type InsertionOptions,
  insertContents,
  type PlacedContent,
} from './insertContents';
import { readSvg } from './svgPictures';
import { whenFree } from './whenFree';

/**
 * What a picture costs, in bytes of its file. Scanned plans and screens of one colour are short files, but every pixel
 * takes room and time once they are shown.
 */
const getWeight = ({ file, width, height }: Content): number => Math.max(file.size, (width * height) / 100);

/** A picture in the size in which it comes into the diagram. With `resize`, that of its file follows. */
function fitPicture(
  ui: EditorUi,
  content: Content,
  resize: boolean,
  side: number,
  resampleThreshold?: number | null,
): Content {
  // A width of 0 marks content that is no picture, which passes unchanged.
  if (!content.width) return content;
  const { image, data } = content;
  const weight = getWeight(content);
  let smaller = data;
  // `smaller` is read right after this call, so the callback has to run before `resizeImage`
  // returns. Otherwise the data of the file is used as it is.
  if (image) ui.resizeImage(image, data, result => (smaller = result), resize, side, resampleThreshold, weight);
  // Pictures without a loaded image, such as SVG, are fitted even if the user keeps the original
  // sizes.
  const size = resize || !image ? fitSize(content.width, content.height, side) : content;
  return { ...content, data: smaller, width: Math.round(size.width), height: Math.round(size.height) };
}

const importFiles = feature<EditorUi>()({
  /** Inserts files, each a little beside the one before, as one step of the history. */
  insertFiles(files: ArrayLike<File>, options: InsertionOptions = {}): void {
    const { x, y, maxSize, handle, finish, accepts, runAll, askAnew } = options;
    const { maxBytes, resampleThreshold, ignoreEmbeddedXml, event } = options;
    // The tuples are spread into positional parameters, so their order must match the signature of
    // `importFiles`. `as const` keeps their length and types known to the compiler.
    const steps = [handle, finish, accepts, runAll] as const;
    const limits = [askAnew, maxBytes, resampleThreshold] as const;
    this.importFiles(files, x, y, maxSize, ...steps, ...limits, ignoreEmbeddedXml, event);
  },

  readAndInsert(files: ArrayLike<File>, options: InsertionOptions): void {
    const { accepts, askAnew, resampleThreshold, ignoreEmbeddedXml = false } = options;
    const given = Array.from(files);
    // The index is taken before filtering and later sets the offset on the page. If the second of
    // three files is refused, the third keeps index 2 and stands two grid steps from the start.
    const wanted = given.map((file, index) => ({ file, index })).filter(({ file }) => accepts?.(file) ?? true);
    if (!wanted.length) return;

    // Remembered now, because another page may be on view by the time the files are read.
    const page = this.currentPage;
    const side = options.maxSize ?? this.maxImageSize;
    const limit = options.maxBytes ?? this.maxImageBytes;
    // Both the longer side and the weight must be too much. A picture of 4000 by 3000 pixels in a
    // file of 50,000 bytes weighs 120,000, as its 12,000,000 pixels divided by 100 exceed the file
    // size.
    const isLarge = (content: Content): boolean =>
      !!content.image &&
      Math.max(content.width, content.height) > side &&
      this.isResampleImageSize(getWeight(content), resampleThreshold);
    const insert = (contents: Content[], resize: boolean): void => {
      const fitted = contents.map(content => fitPicture(this, content, resize, side, resampleThreshold));
      // The limit applies to the length of the data string after scaling, and a length equal to it
      // is already too much. Text and diagrams have no width and pass at any length.
      const isAcceptable = ({ width, data }: Content): boolean => !width || data.length < limit;
      insertContents(this, fitted.filter(isAcceptable), options, page);
      if (!fitted.every(isAcceptable)) this.handleError({ message: qzResources.get('imageTooBig') });
    };
    const read = async (): Promise<void> => {
      // `allSettled` waits for all files and keeps their order, where `all` would give up at the
      // first failure.
      const contents = await doLongWork(this, 'loading', () =>
        Promise.allSettled(wanted.map(({ file, index }) => this.readFile(file, index, ignoreEmbeddedXml))),
      );
      const readable = contents.flatMap(result => (result.status === 'fulfilled' ? [result.value] : []));
      // One large picture is enough to ask, and the answer then holds for the whole group. Nothing
      // is inserted until the callback runs.
      if (readable.some(isLarge)) this.confirmImageResize(resize => insert(readable, resize), askAnew);
      else insert(readable, true);
      // Without a reason, the user knows already what is wrong.
      const faults = contents.flatMap(result => (result.status === 'rejected' && result.reason ? [result.reason] : []));
      if (faults.length) this.handleError({ message: faults.map(explainError).join('\n') });
    };
    // Begun before waiting for `whenFree`, so that the wait counts as unfinished, too. `finally`
    // ends it after success and failure alike.
    const end = unfinishedInsertions.begin();
    const fail = (error: unknown): void => {
      if (!(error instanceof GivenUp)) this.handleError(error);
    };
    whenFree(this, () => read().catch(fail).finally(end));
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
    // Declared outside the `try`, so that the explanation of a failure can look at what was read.
    // It stays empty if reading itself fails.
    let data = '';
    try {
      data = await readContent(file);
      return { file, index, ...(await this.readPlacedContent(file, data, ignoreEmbeddedXml)) };
    } catch (error) {
      // Passed on as it is, since callers recognise it by its class.
      if (error instanceof GivenUp) throw error;
      // An error without a value is thrown on unchanged, and `readAndInsert` leaves such
      // rejections out of its message.
      throw error && explainFileFailure(file.name, data, error);
    }
  },

  /** What a file gives to the diagram. Pictures get their size. */
  async readPlacedContent(file: File, data: string, ignoreEmbeddedXml: boolean): Promise<PlacedContent> {
    const { name, type } = file;
    const place = { data, hasPlace: false, width: 0, height: 0 };
    if (!data.trim()) throw new Error(qzResources.get('fileIsEmpty'));
    // A PDF document is accepted only for the diagram inside it. One that has it goes on below
    // like any other file that isn't an image.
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
      // The result isn't needed here: `parseImported` throws on damaged markup, so that the file
      // fails under its own name before anything is inserted.
      if (!format && this.isCompatibleString(data) && !isWholeMarkup(data)) this.parseImported(data);
      if (!format) return { ...place, hasPlace: isBinaryType(type) || mayHoldDiagram(data) };
      const text = await format.convert(this, { name, data, getFile: async () => file });
      if (!this.isCompatibleString(text)) throw new Error(qzResources.get('notADiagramFile'));
      return { ...place, data: text, hasPlace: !format.hasNoPlace };
    }
    const isDiagram = !ignoreEmbeddedXml && type === 'image/png' && Editor.extractGraphModelFromPng(data);
    // The width stays 0, so a PNG with a diagram counts as a drawing: it is neither scaled nor
    // held to the limit for pictures. The data remains the PNG, from which `importFile` extracts
    // the diagram.
    if (isDiagram) return { ...place, hasPlace: true };
    if (!isBinaryType(type)) return { ...place, ...(await readSvg(this, data)) };
    const image = await new Promise<HTMLImageElement>((resolve, reject) =>
      this.loadImage(data, resolve, () => reject(new Error(qzResources.get('formatNotSupported')))),
    );
    // A picture that is cut off still comes in; the user is only told.
    if (isCutOff(toPlainContent(data))) this.alert(qzResources.get('incompletePicture'));
    // At least 1, because a width of 0 would make the picture pass for content without a size.
    return { ...place, image, width: Math.max(1, image.width), height: Math.max(1, image.height) };
  },
});

type ImportFiles = typeof importFiles;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImportFiles {}
}
// The declaration above only informs the compiler. The methods exist on the class once this call
// has run, so the module must be imported for its effect.
extend(EditorUi, importFiles);
