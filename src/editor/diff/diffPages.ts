import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { DiagramPage, type ViewState } from '../pages/DiagramPage';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { isSameStoredPage } from './isSameStoredPage';
import {
  type CellChange,
  type CellPatch,
  type CellRecord,
  cellProperties,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
  type PageInsert,
  type PagePatch,
  type PageUpdate,
  viewStateProperties,
} from './patchFormat';

interface CellPlace {
  cell: qzCell;
  prev?: qzCell;
}

type Fields = Record<string, unknown>;

const isElement = (value: unknown): value is Element => (value as Node | null)?.nodeType === Node.ELEMENT_NODE;
const flag = (value: boolean): 0 | 1 => (value ? 1 : 0);
const idOf = (thing: { getId(): string | null } | null | undefined): string => thing?.getId() ?? '';

/** Texts as texts, a number equal to its text, missing equal to null; objects by identity. */
const isSame = (a: unknown, b: unknown): boolean =>
  // biome-ignore lint/suspicious/noDoubleEquals: values read from documents differ in type only.
  a == b;

/** Fields that other layers and plug-ins put on cells. */
const furtherFields = (cell: qzCell): string[] =>
  Object.keys(cell).filter(name => !(name in cellProperties) && typeof (cell as any)[name] !== 'function');

/** Cheap test before geometries are written out: most cells of a diff have not moved. */
function isSameBox(a: qzGeometry | null, b: qzGeometry | null): boolean {
  if (!a || !b) return a === b;
  const isPlain = (box: qzGeometry): boolean =>
    !box.points && !box.sourcePoint && !box.targetPoint && !box.offset && !box.alternateBounds;
  const { x, y, width, height, relative } = a;
  return (
    isPlain(a) &&
    isPlain(b) &&
    x === b.x &&
    y === b.y &&
    width === b.width &&
    height === b.height &&
    relative === b.relative
  );
}

const diffPages = feature<EditorUi>()({
  diffPages(oldPages: DiagramPage[] | null, newPages: DiagramPage[] | null): PagePatch {
    const result: PagePatch = {};
    if (!oldPages || !newPages) return result;
    const lookup = idMap<{ page: DiagramPage; prev?: DiagramPage }>();
    newPages.forEach((page, index) => {
      lookup[page.getId()] = { page, prev: newPages[index - 1] };
    });
    const removed: string[] = [];
    const updated = idMap<PageUpdate>();
    let previous: DiagramPage | undefined;
    for (const page of oldPages) {
      const id = page.getId();
      const place = lookup[id];
      // Nothing can be compared with a damaged page: the other version takes its place.
      const isReplaced = !!place && !isSameStoredPage(page, place.page) && !this.canReadPage(page);
      if (place && !isReplaced) {
        const update = this.diffPage(page, place.page);
        if (idOf(place.prev) !== idOf(previous)) update.previous = idOf(place.prev);
        const name = place.page.getName();
        if (name !== null && name !== page.getName()) update.name = name;
        if (!isEmpty(update)) updated[id] = update;
      } else {
        removed.push(id);
      }
      if (!isReplaced) delete lookup[id];
      previous = page;
    }
    const inserted = Object.values(lookup).map(({ page, prev }): PageInsert => {
      // The element of a page that is being edited may be older than its cells.
      this.updatePageNode(page);
      return { id: page.getId(), data: qzUtils.getXml(page.node), previous: idOf(prev) };
    });
    if (!isEmpty(updated)) result[DIFF_UPDATE] = updated;
    if (removed.length) result[DIFF_REMOVE] = removed;
    if (inserted.length) result[DIFF_INSERT] = inserted;
    return result;
  },

  /** Decodes a page if that is possible. A damaged one stays as it is stored, whatever happens to the others. */
  canReadPage(page: DiagramPage, checked = false): boolean {
    try {
      this.updatePageRoot(page, checked);
      return true;
    } catch {
      return false;
    }
  },

  /** The changed cells and options of a page. */
  diffPage(oldPage: DiagramPage, newPage: DiagramPage): PageUpdate {
    // A page that was damaged since brings no changes.
    if (isSameStoredPage(oldPage, newPage) || !this.canReadPage(newPage)) return {};
    this.updatePageRoot(oldPage);
    const update: PageUpdate = {};
    const cells = this.diffCells(oldPage.root!, newPage.root!);
    if (!isEmpty(cells)) update.cells = cells;
    const view = this.diffViewState(oldPage, newPage);
    if (!isEmpty(view)) update.view = view;
    return update;
  },

  diffCells(oldRoot: qzCell, newRoot: qzCell): CellPatch {
    const lookup = this.createCellLookup(newRoot);
    const result: CellPatch = {};
    if (oldRoot.getId() === newRoot.getId()) {
      const removed: string[] = [];
      const updated = this.diffCellRecursive(oldRoot, undefined, lookup, undefined, removed);
      if (!isEmpty(updated)) result[DIFF_UPDATE] = updated;
      if (removed.length) result[DIFF_REMOVE] = removed;
    } else {
      EditorUi.debug('diffCells: the root was replaced', oldRoot, newRoot);
    }
    const inserted = Object.values(lookup).map(({ cell, prev }) => this.getJsonForCell(cell, prev));
    if (inserted.length) result[DIFF_INSERT] = inserted;
    return result;
  },

  /** All cells below a cell by id, with the sibling behind each. */
  createCellLookup(cell: qzCell, prev?: qzCell, lookup: IdMap<CellPlace> = idMap()): IdMap<CellPlace> {
    const id = cell.getId();
    if (id === null) EditorUi.debug('createCellLookup: a cell has no id', cell);
    else lookup[id] = { cell, prev };
    cell.children?.forEach((child, index, siblings) => {
      this.createCellLookup(child, siblings[index - 1], lookup);
    });
    return lookup;
  },

  /** Takes the cells that both trees hold out of the lookup; what stays in it is new. */
  diffCellRecursive(
    cell: qzCell,
    prev: qzCell | undefined,
    lookup: IdMap<CellPlace>,
    updated: IdMap<CellChange> = idMap(),
    removed: string[] = [],
  ): IdMap<CellChange> {
    const id = cell.getId();
    const place = id === null ? undefined : lookup[id];
    if (id === null) {
      EditorUi.debug('diffCellRecursive: a cell has no id', cell);
    } else if (place) {
      delete lookup[id];
      const change = this.diffCell(cell, place.cell);
      if ('parent' in change || idOf(place.prev) !== idOf(prev)) change.previous = idOf(place.prev);
      if (!isEmpty(change)) updated[id] = change;
    } else {
      removed.push(id);
    }
    cell.children?.forEach((child, index, siblings) => {
      this.diffCellRecursive(child, siblings[index - 1], lookup, updated, removed);
    });
    return updated;
  },

  diffCell(oldCell: qzCell, newCell: qzCell): CellChange {
    const change: CellChange = {};
    for (const name of ['vertex', 'edge', 'connectable'] as const) {
      if (oldCell[name] !== newCell[name]) change[name] = flag(newCell[name]);
    }
    for (const name of ['parent', 'source', 'target'] as const) {
      if (idOf(oldCell[name]) !== idOf(newCell[name])) change[name] = idOf(newCell[name]);
    }
    this.diffValue(oldCell.value, newCell.value, change);
    if (!isSame(oldCell.style, newCell.style)) change.style = newCell.style ?? null;
    for (const name of ['visible', 'collapsed'] as const) {
      if (oldCell[name] !== newCell[name]) change[name] = flag(newCell[name]);
    }
    const { geometry } = newCell;
    if (
      geometry &&
      !isSameBox(oldCell.geometry, geometry) &&
      !this.isObjectEqual(oldCell.geometry, geometry, new qzGeometry())
    ) {
      change.geometry = qzUtils.getXml(this.codec.encode(geometry));
    }
    for (const name of new Set([...furtherFields(oldCell), ...furtherFields(newCell)])) {
      const value = (newCell as unknown as Fields)[name];
      if (!isSame((oldCell as unknown as Fields)[name], value)) change[name] = value ?? null;
    }
    return change;
  },

  diffValue(oldValue: unknown, newValue: unknown, change: CellChange): void {
    const isChanged =
      isElement(oldValue) && isElement(newValue) ? !oldValue.isEqualNode(newValue) : !isSame(oldValue, newValue);
    if (!isChanged) return;
    if (isElement(newValue)) change.xmlValue = qzUtils.getXml(newValue);
    else change.value = newValue ?? null;
  },

  /** Compares by content; members that hold the value of `defaultObject` count as not set. */
  isObjectEqual(a: object | null, b: object | null, defaultObject?: object | null): boolean {
    if (a == null || b == null) return (a ?? null) === (b ?? null);
    const replacer = (key: string, value: unknown): unknown => {
      if (key !== '' && defaultObject && isSame((defaultObject as Fields)[key], value)) return undefined;
      return value === true ? 1 : value;
    };
    return JSON.stringify(a, replacer) === JSON.stringify(b, replacer);
  },

  diffViewState(oldPage: DiagramPage, newPage: DiagramPage): IdMap<string> {
    const stateOf = (page: DiagramPage): ViewState | null =>
      page === this.currentPage ? this.editor.graph.getViewState() : page.viewState;
    const [oldState, newState] = [stateOf(oldPage), stateOf(newPage)];
    const result = idMap<string>();
    if (oldState && newState) {
      for (const key of viewStateProperties) this.diffViewStateProperty(oldState, newState, key, result);
    }
    return result;
  },

  diffViewStateProperty(oldState: ViewState, newState: ViewState, key: string, result: IdMap<string>): void {
    const text = (state: ViewState): string => JSON.stringify(this.getViewStateProperty(state, key) ?? null);
    if (text(oldState) !== text(newState)) result[key] = text(newState);
  },

  getViewStateProperty(state: ViewState, key: string): unknown {
    return state[key];
  },

  getJsonForCell(cell: qzCell, prev?: qzCell): CellRecord {
    const record: CellRecord = { id: cell.getId()! };
    if (cell.vertex) record.vertex = 1;
    if (cell.edge) record.edge = 1;
    if (!cell.connectable) record.connectable = 0;
    if (cell.parent) record.parent = idOf(cell.parent);
    if (prev) record.previous = idOf(prev);
    if (cell.source) record.source = idOf(cell.source);
    if (cell.target) record.target = idOf(cell.target);
    // An empty style is written too: without it, the pages of two windows would never be found equal.
    if (cell.style != null) record.style = cell.style;
    if (cell.geometry) record.geometry = qzUtils.getXml(this.codec.encode(cell.geometry));
    if (cell.collapsed) record.collapsed = 1;
    if (!cell.visible) record.visible = 0;
    if (isElement(cell.value)) record.xmlValue = qzUtils.getXml(cell.value);
    else if (cell.value != null) record.value = cell.value;
    for (const name of furtherFields(cell)) record[name] = (cell as unknown as Fields)[name];
    return record;
  },

  /** The pages as one document element, without touching their own elements. */
  getNodeForPages(pages: DiagramPage[] | null): Element | null {
    if (!this.fileNode || !pages) return null;
    const file = this.fileNode.cloneNode(false) as Element;
    for (const page of pages) {
      this.updatePageRoot(page);
      const model = new qzCodec(qzUtils.createXmlDocument()).encode(new qzGraphModel(page.root)) as Element;
      this.editor.graph.saveViewState(page.viewState, model);
      const node = page.shell.cloneNode(false);
      node.appendChild(node.ownerDocument!.importNode(model, true));
      file.appendChild(file.ownerDocument.importNode(node, true));
    }
    return file;
  },

  /** The text of a document with the given pages. */
  getXmlForPages(pages: DiagramPage[] | null): string | null {
    const file = this.getNodeForPages(pages);
    return file && qzUtils.getXml(file);
  },

  /** The pages of a stored document, also of one inside a picture or a web page. */
  getPagesForNode(node: Element, nodeName = 'diagram'): DiagramPage[] {
    const document = Editor.extractGraphModel(node, true, true) ?? node;
    const diagrams = [...document.getElementsByTagName(nodeName)];
    if (diagrams.length) {
      return diagrams.map((diagram, index) => {
        // Pages without an id are known by their position, here as when a file is opened.
        const page = new DiagramPage(diagram, String(index));
        // Compressed text is kept exactly as it was stored. Other pages are decoded when their cells are needed.
        if (diagram.firstElementChild?.nodeName !== 'qzGraphModel') this.canReadPage(page, true);
        return page;
      });
    }
    if (document.nodeName !== 'qzGraphModel') return [];
    const diagram = document.ownerDocument.createElement('diagram');
    diagram.setAttribute('name', qzResources.get('pageWithNumber', [1]));
    diagram.appendChild(document.cloneNode(true));
    return [new DiagramPage(diagram, this.getOnlyStoredPageId() ?? undefined)];
  },

  /** A file with a bare model has one page, which keeps its id while the file is open. */
  getOnlyStoredPageId(): string | null {
    const pages = this.getCurrentFile()?.getShadowPages();
    return pages?.length === 1 ? pages[0].getId() : null;
  },
});

type DiffPages = typeof diffPages;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends DiffPages {}
}
extend(EditorUi, diffPages);
