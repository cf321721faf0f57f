import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { readPageFormat } from '../../editor/graph/pages/readPageFormat';
import { ChangePage, DiagramPage, RenamePage } from '../../editor/pages';
import { ChangePageSetup } from '../../editor/ui/ChangePageSetup';
import { Editor } from '../../editor/ui/Editor';
import { createParserError } from '../../editor/ui/Editor/extractModel';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** New page ids by those that the pages had where they come from. */
type PageMapping = Record<string, string>;

const importXml = feature<EditorUi>()({
  /**
   * Inserts the cells of a diagram text, moved by (dx, dy), or with `crop` so that their corner lies there. A document
   * of several pages brings them along, with `addAsPages` also one of a single page. Returns the cells that came onto
   * the page on view. All of it is one step of the history.
   */
  importXml(
    xml: string | null | undefined,
    dx = 0,
    dy = 0,
    crop = false,
    rethrow = false,
    addAsPages = false,
    applyDefaultStyles = false,
  ): qzCell[] {
    if (!xml) return [];
    const { graph } = this.editor;
    const cells: qzCell[] = [];
    try {
      transaction(graph.model, () => {
        cells.push(...this.importDiagram(xml, dx, dy, crop, addAsPages));
        if (!applyDefaultStyles || !cells.length) return;
        graph.pasteCellStyles(graph.includeDescendants(cells), graph.defaultVertexStyle, graph.defaultEdgeStyle);
      });
    } catch (error) {
      if (rethrow) throw error;
      this.handleError(error);
    }
    return cells;
  },

  importDiagram(xml: string, dx: number, dy: number, crop: boolean, addAsPages: boolean): qzCell[] {
    const file = this.parseImported(this.validateFileData(xml));
    if (file?.nodeName !== 'qzfile') return file ? this.importModel(file, dx, dy, crop, Object.create(null)) : [];

    const diagrams = [...file.getElementsByTagName('diagram')];
    const isMerged = diagrams.length === 1 && !addAsPages;
    const isFilled = this.pages!.length === 1 && this.isDiagramEmpty();
    const first = isMerged || isFilled ? diagrams.shift() : null;
    const mapping: PageMapping = Object.create(null);
    if (first) mapping[first.getAttribute('id') ?? ''] = this.currentPage!.getId();
    // Of a damaged document, those pages come in that can be read.
    const faults: unknown[] = [];
    const tryToRead = <T>(read: () => T): T | null => {
      try {
        return read();
      } catch (fault) {
        faults.push(fault);
        return null;
      }
    };
    const model = first && tryToRead(() => this.readImportedModel(first));
    const merged = faults.length ? null : first;
    const pages = diagrams.flatMap(diagram => tryToRead(() => this.createImportedPage(diagram, mapping)) ?? []);
    if (faults.length && !merged && !pages.length) throw faults[0];
    // A page that was empty takes the place of the imported one. So does a new document that only gets cells.
    if (merged && (!isMerged || this.isBlankFile())) {
      const name = merged.getAttribute('name');
      if (name) this.editor.graph.model.execute(new RenamePage(this, this.currentPage!, name));
      if (model) this.takePaper(model);
    }
    this.updatePageLinks(mapping, pages);
    this.insertImportedPages(pages, !merged);
    if (faults.length) this.handleError(faults[0]);
    return model ? this.importModel(model, dx, dy, crop && isMerged, mapping) : [];
  },

  /** Gives the page on view the paper of another one, for whose drawing its own may be too small. */
  takePaper(model: Element): void {
    const format = readPageFormat(model);
    if (!format) return;
    const change = new ChangePageSetup(this, null, null, format);
    change.ignoreColor = change.ignoreImage = true;
    this.editor.graph.model.execute(change);
  },

  readImportedModel(diagram: Element): Element | null {
    Editor.validateDiagramNode(diagram);
    return Editor.parseDiagramNode(diagram);
  },

  /** The document, or the model of a single page, that a text holds in any form. */
  parseImported(text: string): Element | null {
    const { documentElement } = qzUtils.parseXml(text);
    const cause = Editor.extractParserError(documentElement);
    if (cause) throw createParserError(cause);
    return this.editor.extractGraphModel(documentElement, !!this.pages);
  },

  /** A page of another document, with an id of its own here. */
  createImportedPage(diagram: Element, mapping: PageMapping): DiagramPage {
    const id = diagram.getAttribute('id');
    diagram.removeAttribute('id');
    const page = this.updatePageRoot(new DiagramPage(diagram, this.createPageId()));
    if (id !== null) mapping[id] = page.getId();
    return page;
  },

  /** Adds pages at the end. `show` goes to the first of them, where nothing came onto the page on view. */
  insertImportedPages(pages: DiagramPage[], show: boolean): void {
    pages.forEach((page, index) => {
      const position = this.pages!.length;
      if (!page.getName()) page.setName(qzResources.get('pageWithNumber', [position + 1]));
      const shown = show && index === 0 ? page : null;
      this.editor.graph.model.execute(new ChangePage(this, page, shown, position));
    });
  },

  importModel(node: Element, dx: number, dy: number, crop: boolean, mapping: PageMapping): qzCell[] {
    const { graph } = this.editor;
    const cells = graph.importGraphModel(node, dx, dy, crop);
    if (node.getAttribute('math') === '1') this.typesetAdded(cells);
    this.addLocalPagesToMapping(mapping);
    for (const cell of cells) this.updatePageLinksForCell(mapping, cell);
    const image = graph.parseBackgroundImage(node.getAttribute('backgroundImage'));
    const link = image?.originalSrc ?? image?.src;
    if (link && Graph.isPageLink(link)) {
      this.updateBackgroundPageLink(mapping, image);
      const change = new ChangePageSetup(this, null, image);
      change.ignoreColor = true;
      graph.model.execute(change);
    }
    return cells;
  },

  /** Makes the links on pages that are not in the document yet lead to where their targets come. */
  updatePageLinks(mapping: PageMapping, pages: DiagramPage[]): void {
    const { editor } = this;
    const { graph } = editor;
    try {
      for (const page of pages) {
        // Changes of these cells must not become steps in the history.
        editor.graph = Object.create(graph, { model: { value: new qzGraphModel(page.root) } });
        for (const layer of page.root!.children ?? []) this.updatePageLinksForCell(mapping, layer);
        this.updateBackgroundPageLink(mapping, page.viewState?.backgroundImage);
        page.needsUpdate = true;
      }
    } finally {
      editor.graph = graph;
    }
  },
});

type ImportXml = typeof importXml;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImportXml {}
}
extend(EditorUi, importXml);
