import { extend, feature } from '../../../core/compose';
import { qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { getInnerOrigin } from '../../../core/model/qzGraphModel/edgeParents';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { CellPlace } from '../../../editor/diff/diffCells';
import type { IdMap, PagePatch } from '../../../editor/diff/patchFormat';
import type { Graph } from '../../../editor/graph';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';

/**
 * A group without a border begins where the first of its shapes does, and places are told from there. So where two people
 * have changed what is in one, the places of both mean something only on the page.
 */

interface Versions {
  former: IdMap<CellPlace>;
  present: IdMap<CellPlace>;
  stored: IdMap<CellPlace>;
}

const isPlaced = ({ vertex, geometry }: qzCell): boolean => vertex && !!geometry && !geometry.relative;

function getPagePlace({ parent, geometry }: qzCell): qzPoint {
  const { x, y } = getInnerOrigin(parent);
  return new qzPoint(x + geometry!.x, y + geometry!.y);
}

interface Place {
  /** On the page. */
  point: qzPoint;
  /** How far the others have moved it there. */
  theirs: qzPoint;
}

/** Where the shapes of a group belong: each where whoever has moved it has put it, and along with the group. */
function findPlaces(group: string, { former, present, stored }: Versions): Map<string, Place> {
  const known = (former[group].cell.children ?? []).filter(isPlaced);
  const getMoves = (cells: IdMap<CellPlace>): Map<string, qzPoint> =>
    new Map(
      known.flatMap(before => {
        const cell = cells[before.id!]?.cell;
        if (!cell || !isPlaced(cell) || cell.parent?.id !== group) return [];
        const [from, to] = [before, cell].map(getPagePlace);
        return [[before.id!, new qzPoint(to.x - from.x, to.y - from.y)]];
      }),
    );
  const moves = [present, stored].map(getMoves);
  const isMovedAsWhole = moves.some(all => new Set([...all.values()].map(({ x, y }) => `${x} ${y}`)).size === 1);
  const places = new Map<string, Place>();
  for (const before of known) {
    const [own, theirs] = moves.map(all => all.get(before.id!));
    if (!own || !theirs) continue;
    const { x, y } = getPagePlace(before);
    const isMovedByBoth = (own.x || own.y) && (theirs.x || theirs.y);
    const also = isMovedByBoth && !isMovedAsWhole ? new qzPoint() : theirs;
    places.set(before.id!, { point: new qzPoint(x + own.x + also.x, y + own.y + also.y), theirs: also });
  }
  return places;
}

const isSame = (a: qzCell, b: qzCell): boolean => {
  const getGeometries = ({ geometry, children }: qzCell): string =>
    [geometry, ...(children ?? []).map(child => child.geometry)].map(place => JSON.stringify(place)).join();
  return getGeometries(a) === getGeometries(b);
};

/** What a group looks like is only known on the page on view. */
const isFitted = (graph: Graph, group: qzCell): boolean =>
  graph.model.contains(group) ? graph.isFittedGroup(group) : /^group(;|$)/.test(group.style ?? '');

/** The groups in which others have changed something. */
function findGroups(graph: Graph, { former, present, stored }: Versions): string[] {
  return Object.keys(former).filter(id => {
    const cells = [former, present, stored].map(version => version[id]?.cell);
    if (!cells.every(cell => cell?.children?.length && isPlaced(cell))) return false;
    const [before, own, theirs] = cells;
    return isFitted(graph, own) && !isSame(before, theirs);
  });
}

/** What others have moved, and how far: the group as a whole, or shapes in it. */
function findTheirMoves(group: string, versions: Versions): [string, qzPoint][] {
  const [before, after] = [versions.former, versions.stored].map(cells => cells[group].cell);
  const getInnerPlaces = ({ children }: qzCell): string => JSON.stringify(children!.map(({ geometry }) => geometry));
  // A single shape takes its group along when it is moved
  if (after.children!.length === 1 || getInnerPlaces(before) !== getInnerPlaces(after)) {
    return [...findPlaces(group, versions)].map(([id, { theirs }]) => [id, theirs]);
  }
  const [from, to] = [before, after].map(({ geometry }) => geometry!);
  return [[group, new qzPoint(to.x - from.x, to.y - from.y)]];
}

/** Moves both states of the changes by what others have moved the shapes, so that undo leaves these there. */
function moveInHistory(
  history: qzUndoableEdit[],
  moves: Map<string, qzPoint>,
  isOnPage: (cell: qzCell) => boolean,
): void {
  for (const change of history.flatMap(edit => edit.changes)) {
    if (!(change instanceof qzGeometryChange) || !isOnPage(change.cell)) continue;
    const moved = moves.get(change.cell.id!);
    if (!moved) continue;
    for (const state of ['geometry', 'previous'] as const) {
      change[state] = change[state]?.clone() ?? null;
      change[state]?.translate(moved.x, moved.y);
    }
  }
}

const mergedGroups = feature<CorvaneFile>()({
  /**
   * Has undo leave shapes where others have moved them in their group. Takes the places in groups that both have changed out
   * of the patch: the result brings the shapes there after the merge.
   */
  followGrouped(patch: PagePatch, storedPages: DiagramPage[]): () => void {
    const { editor } = this.ui;
    if (editor.undoManager.isEmpty()) return () => {};
    const pages = this.findChangedPages(patch, storedPages).map(page => {
      const { former, present, stored, theirs } = page;
      const changed = findGroups(editor.graph, page);
      const moves = new Map(changed.flatMap(id => findTheirMoves(id, page)));
      moveInHistory(editor.undoManager.history, moves, cell => present[cell.id!]?.cell === cell);
      const groups = changed.filter(id => !isSame(former[id].cell, present[id].cell));
      const places = new Map(groups.flatMap(id => [...findPlaces(id, page)]));
      for (const id of groups) delete theirs[id]?.geometry;
      for (const id of places.keys()) {
        const [before, cell] = [former, stored].map(version => version[id].cell.geometry!);
        if (before.width === cell.width && before.height === cell.height) delete theirs[id]?.geometry;
      }
      return { id: page.id, places };
    });
    return () => {
      for (const { id, places } of pages) this.placeGrouped(id, places);
    };
  },

  placeGrouped(pageId: string, places: Map<string, Place>): void {
    const { ui } = this;
    const { graph } = ui.editor;
    const page = ui.getPageById(pageId);
    if (!page || !places.size) return;
    this.changePageQuietly(page, model => {
      const groups = new Set<qzCell>();
      for (const [id, { point }] of places) {
        const cell = model.getCell(id);
        if (!cell?.geometry || !cell.parent) continue;
        groups.add(cell.parent);
        const { x, y } = getInnerOrigin(cell.parent);
        model.setGeometry(cell, Object.assign(cell.geometry.clone(), { x: point.x - x, y: point.y - y }));
      }
      // Those on other pages follow as soon as something is changed in them
      const fitted = [...groups].filter(group => graph.isFittedGroup(group));
      if (model === graph.model) graph.updateGroupBounds(fitted, 0, true);
    });
  },
});

type MergedGroups = typeof mergedGroups;
declare module './CorvaneFile' {
  interface CorvaneFile extends MergedGroups {}
}
extend(CorvaneFile, mergedGroups);
