import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { stepAside } from '../../editor/graph/arranging/visibleCopies';
import { type DiagramPage, SelectPage } from '../../editor/pages';
import { estimateCells, workOnMany } from '../../editor/ui/busyWork';
import type { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { placeSideBySide } from './placing';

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

export type Insertion = () => void;

const runInOrder = (insertions: Insertion[]): void => {
  for (const insert of insertions) insert();
};

/** What a file holds. Pictures have a size; those made of pixels are loaded. */
export interface PlacedContent {
  data: string;
  /** Drawings know where on their page they stand; pictures and notes don't. */
  hasPlace: boolean;
  width: number;
  height: number;
  image?: HTMLImageElement;
}

export interface Content extends PlacedContent {
  file: File;
  index: number;
}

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

/**
 * Inserts what was read from files, each a little beside the one before, as one step of the history. It is meant for the
 * page that was on view when the files were chosen.
 */
export function insertContents(
  ui: EditorUi,
  contents: Content[],
  options: InsertionOptions,
  page: DiagramPage | null | undefined,
): void {
  const { x, y, ignoreEmbeddedXml = false, event } = options;
  const isPlaced = x != null && y != null;
  const { graph } = ui.editor;
  const { gridSize, model } = graph;
  const handle: FileHandler =
    options.handle ??
    ((data, type, fileX, fileY, width, height, name, done, file) =>
      ui.importFile(data, type, fileX, fileY, width, height, name, done, file, isPlaced, ignoreEmbeddedXml, event));
  const finish = options.finish ?? ((cells: qzCell[]) => ui.selectInserted(cells));
  const runAll = options.runAll ?? runInOrder;

  const inserted: qzCell[] = [];
  const placeless: qzCell[][] = [];
  const drawn: qzRectangle[] = [];
  let isOver = false;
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
  // A document of several pages shows its first one; the other files are still meant for this page.
  const returnToPage = (): void => {
    if (page && page !== ui.currentPage && ui.pages?.includes(page)) model.execute(new SelectPage(ui, page));
  };

  const insertions = contents.map(content => () => {
    returnToPage();
    ui.tryAndHandle(() => insert(content));
  });
  const texts = contents.map(({ data, width }) => (width ? '' : data));
  workOnMany(ui, estimateCells(texts.join('')), () => {
    transaction(model, () => {
      runAll(insertions);
      if (inserted.length) returnToPage();
      stepAside(graph, inserted);
      if (placeless.length) placeSideBySide(graph, placeless, inserted);
      if (isPlaced) graph.joinContainers(inserted);
    });
    isOver = true;
    finish(inserted);
  });
}
