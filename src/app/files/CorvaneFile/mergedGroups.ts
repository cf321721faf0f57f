import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { getInnerOrigin } from '../../../core/model/qzGraphModel/edgeParents';
import { qzPoint } from '../../../core/util/qzPoint';
import type { CellPlace } from '../../../editor/diff/diffCells';
import type { IdMap, PagePatch } from '../../../editor/diff/patchFormat';
import type { Graph } from '../../../editor/graph';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';
import { type FormerGroup, isPlaced, moveInHistory, type Place } from './groupHistory';

/**
 * A group without a border begins where the first of its shapes does, and places are told from there. So where two people
 * have changed what is in one, the places of both mean something only on the page.
 */

interface Versions {
  former: IdMap<CellPlace>;
  present: IdMap<CellPlace>;
  stored: IdMap<CellPlace>;
}

function getPagePlace({ parent, geometry }: qzCell): qzPoint {
  const { x, y } = getInnerOrigin(parent);
  return new qzPoint(x + geometry!.x, y + geometry!.y);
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
  const isWhole = (all: Map<string, qzPoint>): boolean =>
    new Set([...all.values()].map(({ x, y }) => `${x} ${y}`)).size === 1;
  const isMovedAsWhole = moves.some(isWhole);
  const places = new Map<string, Place>();
  for (const before of known) {
    const [own, theirs] = moves.map(all => all.get(before.id!));
    if (!theirs) continue;
    if (!own) {
      places.set(before.id!, { point: null, theirs });
      continue;
    }
    const { x, y } = getPagePlace(before);
    const isMovedByBoth = (own.x || own.y) && (theirs.x || theirs.y);
    const also = isMovedByBoth && !isMovedAsWhole ? new qzPoint() : theirs;
    const place: Place = { point: new qzPoint(x + own.x + also.x, y + own.y + also.y), theirs: also };
    if (also !== theirs) place.rivalMove = { from: before.geometry!, by: theirs };
    places.set(before.id!, place);
  }
  const [ownMoves] = moves;
  const along = isWhole(ownMoves) ? [...ownMoves.values()][0] : new qzPoint();
  for (const cell of stored[group].cell.children!.filter(isPlaced)) {
    if (cell.id! in former || cell.id! in present) continue;
    const { x, y } = getPagePlace(cell);
    places.set(cell.id!, { point: new qzPoint(x + along.x, y + along.y), theirs: new qzPoint(), isNew: true });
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
      const formerGroups = findGroups(editor.graph, page).map((id): FormerGroup => {
        const group = present[id].cell;
        return { group, origin: new qzPoint(group.geometry!.x, group.geometry!.y), places: findPlaces(id, page) };
      });
      const isChanged = ({ group }: FormerGroup): boolean => !isSame(former[group.id!].cell, group);
      const groups = formerGroups.filter(isChanged);
      const places = new Map(groups.flatMap(({ places }) => [...places]));
      for (const { group } of groups) delete theirs[group.id!]?.geometry;
      for (const id of places.keys()) {
        const [before, cell] = [former, stored].map(version => version[id]?.cell.geometry);
        if (before && cell && before.width === cell.width && before.height === cell.height) delete theirs[id]?.geometry;
      }
      return { id: page.id, places, formerGroups };
    });
    return () => {
      for (const { id, places, formerGroups } of pages) {
        this.placeGrouped(id, places);
        for (const group of formerGroups) moveInHistory(editor.undoManager, group);
      }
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
        if (!point || !cell?.geometry || !cell.parent) continue;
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
