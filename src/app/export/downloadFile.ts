/*
 * Writes the document, or a part of it, in a given format and hands the result to the editor for
 * saving. Everything runs through exportDocument, which settles the selection and the file name
 * and then picks a route. XML and HTML are written on the spot, SVG is drawn in an asynchronous
 * task, and other formats become a request that saveRequest asks for. Plug-ins reach the same path
 * through downloadFile, which is mixed into EditorUi along with the text search method.
 */
import { extend, feature } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import type { DiagramPage } from '../../editor/pages';
import { tellMissingPages } from '../../editor/pages/damagedPages';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { getCopy, getExportedCells } from '../formats/pictures/documentCopy';
import { drawOutput, embedResources } from '../formats/pictures/drawOutput';
import { prepareFormulas } from '../formats/resources/math';
import { runExport } from './exportTask';
import { createRequest, type PageRange, type RequestOptions } from './requests';

/** Extensions that differ from the name of their format. */
const extensions: Record<string, string> = { xml: 'kestle.xml', xmlsvg: 'svg', xmlpng: 'png', jpeg: 'jpg' };

/**
 * Options left null or undefined can fall back to a default: `uncompressed` follows the editor's
 * setting, and `ignoreSelection` is true when nothing is selected.
 */
interface DocumentOptions extends RequestOptions {
  /** For XML: the pages can be read as text. */
  uncompressed?: boolean | null;
  /** For SVG. */
  hasShadow?: boolean | null;
}

/** The text of the document, or of a part of it. */
function writeXmlFile(ui: EditorUi, options: DocumentOptions): string {
  const { ignoreSelection, currentPage } = options;
  const uncompressed = options.uncompressed ?? !Editor.defaultCompressed;
  // The usual file takes in everything and keeps the editor's default compression; getCopy writes
  // that one. If the default is uncompressed and the caller asks for compressed, the two differ
  // and getFileText gets the wish explicitly.
  const isUsual = ignoreSelection && uncompressed === !Editor.defaultCompressed;
  const xml = isUsual
    ? getCopy(ui, { isEditable: true, currentPage })
    : ui.getFileText({ form: 'xml', ignoreSelection, currentPage, uncompressed });
  return `${Graph.xmlDeclaration}\n${xml}`;
}

/** Draws the page on view as an SVG file that needs nothing else. */
async function drawSvgFile({ editor }: EditorUi, { ignoreSelection, ...options }: DocumentOptions): Promise<string> {
  const { graph } = editor;
  // Formulas have to be ready before drawOutput runs, because the drawing itself doesn't wait for
  // them.
  await prepareFormulas(graph);
  const picture = {
    cells: getExportedCells(graph, ignoreSelection),
    isTransparent: options.transparent || null,
    hasShadow: options.hasShadow,
  };
  const root = drawOutput(editor, graph, picture);
  // Resources are put into `root` itself, so this must finish before the tree is turned into text.
  await embedResources(editor, root, {});
  return `${Graph.xmlDeclaration}\n${Graph.svgDoctype}\n${qzUtils.getXml(root)}`;
}

function saveSvgFile(ui: EditorUi, name: string, format: string, options: DocumentOptions): void {
  // "svg" is drawn here, while "xmlsvg" gets its text from getFileText through a callback. The
  // promise makes both look alike to runExport, and an error thrown inside it becomes a rejection.
  const draw = (): Promise<string> =>
    format === 'svg'
      ? drawSvgFile(ui, options)
      : new Promise(resolve =>
          ui.getFileText({ form: 'svg', embeddedCallback: resolve, ignoreSelection: options.ignoreSelection }),
        );
  runExport(ui, draw, svg => ui.saveSvg(name, svg));
}

/**
 * The range includes its last page but slice doesn't, hence the + 1: from 1 to 3 becomes slice(1,
 * 4), three pages. Without a range the whole list is taken, and without pages the result is empty.
 */
const getPages = ({ pages }: EditorUi, { pageRange }: DocumentOptions): DiagramPage[] =>
  (pageRange ? pages?.slice(pageRange.from, pageRange.to + 1) : pages) ?? [];

/** Saves the document in a format, with a name made from its own. */
export function exportDocument(ui: EditorUi, format: string, given: DocumentOptions): void {
  const { graph } = ui.editor;
  // The caller's object stays untouched. An explicit false for ignoreSelection is kept, because ??
  // replaces just null and undefined.
  const options = { ...given, ignoreSelection: given.ignoreSelection ?? graph.isSelectionEmpty() };
  const { currentPage, includeXml } = options;
  const base = ui.getBaseFilename(!currentPage);
  // With the base "plan", a PDF that includes the document is "plan.kestle.pdf", one without it
  // "plan.pdf". "jpeg" gives "plan.jpg", and a format missing from the table is its own extension.
  const name = `${base}.${format === 'pdf' && includeXml ? 'kestle.pdf' : (extensions[format] ?? format)}`;
  ui.tryAndHandle(() => {
    if (format === 'xml') {
      ui.saveData(name, 'xml', writeXmlFile(ui, options), 'text/xml');
      return;
    }
    if (format === 'html') {
      // HTML takes the document whatever is selected; the selection and page options play no part
      // in its content.
      const xml = ui.getFileText({ form: 'xml', ignoreSelection: true });
      ui.saveData(name, 'html', ui.getHtml2(xml, graph, base), 'text/html');
      return;
    }
    if (format === 'svg' || format === 'xmlsvg') {
      saveSvgFile(ui, name, format, options);
      return;
    }
    const save = (): void =>
      ui.saveRequest(name, format, (newTitle, base64) => {
        // saveRequest may call back after tryAndHandle has returned, so errors are caught here as
        // well. Null then stands for no request.
        try {
          return createRequest(ui, newTitle, format, base64, options);
        } catch (error) {
          ui.handleError(error);
          return null;
        }
      });
    // For a PDF of several pages, `save` is handed over to run after the user has been told about
    // missing pages. That is why it is a function and not done straight away.
    if (format === 'pdf' && !currentPage) tellMissingPages(ui, getPages(ui, options), save);
    else save();
  });
}

const downloadFile = feature<EditorUi>()({
  /** The same for plug-ins, which give the options in a row. */
  downloadFile(
    format: string,
    uncompressed?: boolean | null,
    hasShadow?: boolean | null,
    ignoreSelection?: boolean | null,
    currentPage?: boolean | null,
    pageVisible?: boolean | null,
    transparent?: boolean | null,
    scale?: number | null,
    border?: number | null,
    grid?: boolean | null,
    includeXml?: boolean | null,
    pageRange?: PageRange | null,
    margin?: number | null,
    fit?: boolean | null,
    sheetsAcross?: number | null,
    sheetsDown?: number | null,
  ): void {
    // Arguments are regrouped by name, so their order matters only in the signature. `crop` is set
    // just when pageVisible is exactly false; null or undefined leaves it off.
    const contents = { uncompressed, hasShadow, ignoreSelection, currentPage, grid, includeXml, pageRange };
    const place = { crop: pageVisible === false, scale, border, margin, fit, sheetsAcross, sheetsDown };
    exportDocument(this, format, { ...contents, ...place, transparent });
  },

  /** What the labels of all pages say, for those who search documents. */
  getDiagramTextContent(): string {
    const { graph } = this.editor;
    if (!this.pages) return graph.getIndexableText();
    return this.pages
      .map(page => {
        // The current page is read from the graph on view, which needs no second graph.
        if (page === this.currentPage) return `${page.getName()} ${graph.getIndexableText()} `;
        // Other pages may not have their cells at hand yet, so the root is brought up to date
        // before a temporary graph takes it.
        const { root } = this.updatePageRoot(page);
        const temporary = this.createTemporaryGraph(graph.getStylesheet());
        try {
          temporary.model.setRoot(root!);
          return `${page.getName()} ${temporary.getIndexableText()} `;
        } finally {
          // The temporary graph is released even if reading its labels throws; otherwise one could
          // be left behind for each page.
          temporary.destroy();
        }
      })
      .join('');
  },
});

type DownloadFile = typeof downloadFile;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DownloadFile {}
}
extend(EditorUi, downloadFile);
