/*
 * Converts a whole document into the text of a diagram file, page by page. First importState
 * clears what was kept from the last document, reads the stencils and gives out the ids of the
 * pages; importLucidPage then does the same for the state of one page. On a page the blocks come
 * first, then the groups, then the lines, because groups and lines find their cells in lookup. A
 * last pass tidies groups, edges and styles. An object that fails is caught by tryObject and
 * counted, and the others go on.
 */
import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { createPageGraph } from '../../createPageGraph';
import { findObjects, findPages, type PageObjects } from '../documentObjects';
import { getHolder, isObject, type LucidCell, type LucidObject, type Properties } from '../lucidTypes';
import { isComposite } from '../tables/compositeClasses';
import { LucidConverter } from './LucidConverter';

const documents = feature<LucidConverter>()({
  /** Gives the text of a diagram with the pages of a document. */
  importState(document: Properties): string {
    const stored = document['state'];
    // The content may be text, an object, or the document itself if it has no state. Text that
    // isn't valid JSON throws and ends the whole import.
    const state: Properties = typeof stored === 'string' ? JSON.parse(stored) : isObject(stored) ? stored : document;
    this.pageIdsMap.clear();
    this.stencilsMap.clear();
    this.hasUnknownShapes = false;
    this.hasExtImgs = false;
    this.leftOut = 0;
    // Stencils are read before any page, since updateCell asks for them when it styles a block.
    for (const [id, record] of Object.entries(state['Stencils'] ?? state['Properties']?.Stencils ?? {})) {
      this.addStencil(id, record as any);
    }
    const pages = findPages(state);
    // Links may lead to later pages.
    // Copied objects have no page, and must give the same text each time they are pasted.
    for (const { id } of pages) this.pageIdsMap.set(id, id ? Editor.guid() : 'page');
    const diagrams = pages.map(({ id, title, content }) => {
      const graph = this.createGraph();
      this.importLucidPage(content, graph);
      const model = qzUtils.getXml(new qzCodec().encode(graph.model));
      // The title is escaped because it stands in an attribute. An empty one leaves the attribute
      // out.
      const name = title && ` name="${qzUtils.htmlEntities(title)}"`;
      return `<diagram id="${this.pageIdsMap.get(id)}"${name}>${Graph.compress(model)}</diagram>`;
    });
    return `<qzfile>${diagrams.join('')}</qzfile>`;
  },

  createGraph(): Graph {
    return createPageGraph();
  },

  importLucidPage(page: Properties, graph: Graph): void {
    this.graph = graph;
    this.lookup.clear();
    this.edgesGroups.clear();
    this.select = [];
    this.waitingEdges = [];
    const objects = findObjects(page);
    // Only lines and groups are listed, not blocks. Each is taken off once its turn comes, so
    // createGroup can tell what is still to be converted.
    this.blocksMap = new Map([...objects.line, ...objects.group].map(object => [object.id, object]));
    transaction(graph.model, () => {
      this.addVertices(objects, graph);
      for (const line of objects.line) {
        // The properties are read inside of the callback, so that an error there costs only this
        // line too.
        this.tryObject(line, () => this.addLine(line, getHolder(line)));
        this.blocksMap.delete(line.id);
      }
    });
    this.cleanUp(graph);
  },

  /** What can't be converted is left out. */
  tryObject(object: LucidObject, convert: () => void): void {
    try {
      convert();
    } catch (error) {
      console.warn(`Left out ${object.id}:`, error);
      this.leftOut++;
    }
  },

  // Null means that createOrgChart has dealt with the object, and no vertex is entered in lookup
  // for it here. If it declines, the object is converted like any other.
  convertBlock(object: LucidObject, graph: Graph): qzCell | null {
    const name = object.Class ?? this.getAction(object).Class ?? '';
    if (/^OrgChart/.test(name) && this.createOrgChart(object, graph)) return null;
    return isComposite(name) ? this.addCompositeShape(object, this.select, graph) : this.createVertex(object, graph);
  },

  addVertices({ block, group }: PageObjects, graph: Graph): void {
    for (const object of block) {
      this.tryObject(object, () => {
        const vertex = this.convertBlock(object, graph);
        if (vertex) this.lookup.set(object.id, vertex);
      });
    }
    const members = new Set(group.flatMap(object => Object.keys(getHolder(object)['Members'])));
    const waiting = new Map(group.map(object => [object.id, object]));
    const addGroup = (object: LucidObject): void => {
      // Taken off before the groups inside are visited, so groups that hold each other don't call
      // one another forever.
      waiting.delete(object.id);
      this.blocksMap.delete(object.id);
      // The groups inside come first.
      for (const id of Object.keys(getHolder(object)['Members'])) {
        const inner = waiting.get(id);
        if (inner) addGroup(inner);
      }
      // Lines have no cells yet. Their groups are passed on in edgesGroups, where addLine looks
      // them up later.
      const cell = this.createGroup(object, this.lookup, this.edgesGroups, this.blocksMap, graph);
      if (cell) this.lookup.set(object.id, cell);
    };
    const outer = group.filter(({ id }) => !members.has(id));
    // Groups that hold each other in a ring have no outer one, so the second list picks them up:
    // if A and B hold each other, A is started and brings in B. The check keeps the others from
    // being added twice.
    for (const object of [...outer, ...group]) if (waiting.has(object.id)) addGroup(object);

    const top = [...this.lookup.values()].filter(cell => !cell.parent);
    // Cells added later are drawn above earlier ones. Equal orders keep their sequence, and a
    // missing one counts as 0.
    top.sort((a, b) => (a.zOrder ?? 0) - (b.zOrder ?? 0));
    for (const cell of top) {
      if (cell.lucidLayerInfo) this.toLayer(cell, graph);
      else graph.addCell(cell);
    }
    // The list is emptied as it is read, and this runs only after the vertices are on the page, as
    // the edges add points inside of them.
    for (const finish of this.waitingEdges.splice(0)) finish();
  },

  /** Tidies up what is easier seen on the whole page. */
  cleanUp(graph: Graph): void {
    // A function rather than a list, so that each pass sees the cells as the one before has left
    // them.
    const all = (): LucidCell[] => Object.values(graph.model.cells!) as qzCell[];
    transaction(graph.model, () => {
      // Groups come before what they hold, and may have one that fills them.
      for (const cell of all().reverse()) this.normalizeGroup(graph, cell);
    });
    transaction(graph.model, () => {
      for (const cell of all()) this.normalizeEdge(graph, cell);
      for (const cell of all()) this.normalizeStyle(graph, cell);
    });
  },
});

type Documents = typeof documents;
declare module './LucidConverter' {
  interface LucidConverter extends Documents {}
}
extend(LucidConverter, documents);
