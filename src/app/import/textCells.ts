/*
 * Turns a text of unknown kind into cells of the graph. insertTextAt tries the kinds in a fixed
 * order: what is ready at once is returned as cells, neither joined to containers nor selected
 * here, while pictures and converted documents arrive after it has returned. Those late ones go
 * through insertInContainers, which inserts, joins and selects. Pictures reach it by way of
 * placePicture, which checks and fits their size, and plain text ends in insertText.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { isRightToLeft } from '../../core/shape/qzText/qzText';
import { convertHtmlToText } from '../../core/util/convertHtmlToText';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { isTooLong, readLines } from '../../editor/graph/labels/copiedTexts';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { isLibrary, isMiroData, isSvg, mayHoldDiagram } from './fileContents';
import { fitSize, insertImageCell, isPictureAddress } from './imageCells';
import { getOpenParent } from './openParent';
import { readSvg, type SvgPicture } from './svgPictures';

const preformattedStyle = 'text;html=1;align=left;verticalAlign=top;';
const textStyle = 'text;html=1;whiteSpace=wrap;align=left;verticalAlign=top;';
/** Longer lines wrap. */
const maxTextWidth = 480;

/** Markup has elements that browsers know; "List<String>" has none. */
function hasMarkup(text: string): boolean {
  // A quick test that spares most texts the parser: "a < b" has no letter, "!" or "/" right after
  // the bracket.
  if (!/<[a-z!/]/i.test(text)) return false;
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  // The parser makes an HTMLUnknownElement of the "<String>" in "List<String>", so one known
  // element is enough to tell markup from such text.
  return [...body.querySelectorAll('*')].some(element => !(element instanceof HTMLUnknownElement));
}

/** Markup shows tabs and several blanks as one blank. */
const keepBlanks = (text: string): string =>
  text.replaceAll('\t', '\u2003').replace(/^ +| {2,}/gm, blanks => '\u00a0'.repeat(blanks.length));

/** A text as the label of a cell that shows no markup. */
export const toPlainLabel = (text: string, html: boolean): string =>
  html && hasMarkup(text) ? convertHtmlToText(text).trim() : readLines(text);

/** A text as the label of a cell that shows markup. */
export const toLabel = (text: string, html: boolean): string =>
  html && hasMarkup(text)
    ? Graph.sanitizeHtml(text)
    : qzUtils.htmlEntities(keepBlanks(readLines(text)), false).replaceAll('\n', '<br>');

const textCells = feature<EditorUi>()({
  /**
   * Inserts whatever a text is: a diagram, a picture or its address, a document of another program, or just text, which
   * may be markup with `html`. What has to load first is inserted and selected later.
   */
  insertTextAt(
    text: string,
    x: number,
    y: number,
    html = false,
    asImage = false,
    crop = false,
    resizeImages = false,
    addAsPages = false,
  ): qzCell[] {
    // The tests below work on the trimmed text, so blanks around an address or a data URI don't
    // change its kind.
    const data = text.trim();
    if (!data) return [];
    const insertDiagram = (xml: string): qzCell[] => this.importXml(xml, x, y, crop, false, addAsPages);
    // For converters that finish after this method has returned: their cells can't be in its
    // result, so they are joined and selected here.
    const insertLater = (xml: string): void => this.insertInContainers(() => insertDiagram(xml));
    if (data.startsWith('data:application/pdf')) {
      const diagram = Editor.extractGraphModelFromPdf(data);
      if (diagram) return insertDiagram(diagram);
      this.handleError({ message: qzResources.get('notADiagramFile') });
    } else if (data.startsWith('data:image/') || asImage) {
      // A PNG may carry a diagram, which is preferred to the picture; this holds with asImage too.
      const diagram = data.startsWith('data:image/png') ? Editor.extractGraphModelFromPng(data) : null;
      if (diagram) return insertDiagram(diagram);
      this.insertPictureAt(data, x, y, resizeImages);
    } else if (isSvg(data)) {
      const insert = ({ data, width, height }: SvgPicture): void => this.placePicture(data, x, y, width, height);
      readSvg(this, data)
        .then(insert)
        .catch(error => this.handleError(error));
    } else if (!/\s/.test(data) && isPictureAddress(data) && this.editor.graph.isLink(data)) {
      // The address may look like a picture and still not load; then it is inserted as text, with
      // its link. As resize is false, resizeImage passes the address on unchanged.
      this.insertPictureAt(data, x, y, false, () =>
        this.insertInContainers(() => [this.insertText(data, x, y, false)]),
      );
    } else if (this.isLucidChartData(data)) {
      this.convertLucidChart(data, insertLater);
    } else if (isMiroData(data)) {
      this.convertMiro(data, insertLater);
    } else if (this.isRemoteFileFormat(data)) {
      this.convertRemotely(data, '', insertLater);
    } else if (isLibrary(data)) {
      this.openLibrary(data, qzResources.get('shapes'));
    } else if (this.isCompatibleString(data)) {
      return insertDiagram(data);
    } else {
      // The last attempt to find a diagram, in HTML, before the text is taken as a mere label. The
      // length limit applies only to that label, not to the kinds tried above.
      const diagram = mayHoldDiagram(data) ? this.extractGraphModelFromHtml(data) : null;
      if (diagram) return insertDiagram(diagram);
      if (!isTooLong(data)) return [this.insertText(data, x, y, html)];
      this.handleError({ message: qzResources.get('textTooLong') });
    }
    // An empty result means that no cells are there yet: they may come later, a library was
    // opened, or an error was reported.
    return [];
  },

  placePicture(data: string, x: number, y: number, width: number, height: number): void {
    // Only data URIs are stored in the document with their full length, so other addresses pass
    // whatever their length. A data URI of exactly maxImageBytes characters is already refused.
    if (data.startsWith('data:') && data.length >= this.maxImageBytes) {
      this.handleError({ message: qzResources.get('imageTooBig') });
      return;
    }
    const { graph } = this.editor;
    const size = fitSize(width, height, this.maxImageSize);
    const place = { x: graph.snap(x), y: graph.snap(y), ...size };
    this.insertInContainers(() => [insertImageCell(graph, data, place)]);
  },

  /** Inserts a picture once it has loaded. */
  insertPictureAt(address: string, x: number, y: number, resize: boolean, fail?: () => void): void {
    const insert = (data: string, width: number, height: number): void => this.placePicture(data, x, y, width, height);
    const onError = fail ?? (() => this.handleError({ message: qzResources.get('fileNotFound') }));
    // With resize and the default limits, a picture of 4000 by 3000 whose data is over 200,000
    // characters is first tried at 800 by 600, a factor of 5, and that is kept only if its data is
    // shorter. The size given to insert belongs to the data that was kept.
    this.loadImage(address, image => this.resizeImage(image, address, insert, resize), onError);
  },

  insertText(text: string, x: number, y: number, html: boolean): qzCell {
    const { graph } = this.editor;
    return transaction(graph.model, () => {
      const place = { x: graph.snap(x), y: graph.snap(y) };
      const parent = getOpenParent(graph);
      // The label is made before the style, because its reading direction decides whether
      // textDirection is added. A link shows its title, while the cell keeps the address as its
      // link.
      const label = toLabel(graph.isLink(text) ? graph.getLinkTitle(text) : text, html);
      const style = isRightToLeft(label) ? `${textStyle}textDirection=auto;` : textStyle;
      // The size of 1 by 1 only holds until the text has been measured, which needs the cell to
      // exist.
      const cell = graph.insertVertex(parent, null, label, place.x, place.y, 1, 1, style);
      if (graph.isLink(text)) graph.setLinkForCell(cell, text);
      const free = graph.getPreferredSizeForCell(cell);
      // Wrapping changes the height, so a text that is too wide is measured again: one of 900 gets
      // the height it has at 480, and one of 200 keeps its first measure.
      const size = free && free.width > maxTextWidth ? graph.getPreferredSizeForCell(cell, maxTextWidth) : free;
      const geometry = cell.geometry!.clone();
      // Where nothing could be measured, the cell becomes 480 wide and one grid step high.
      geometry.width = Math.min(size?.width ?? maxTextWidth, maxTextWidth);
      geometry.height = size?.height ?? graph.gridSize;
      graph.model.setGeometry(cell, geometry);
      return cell;
    });
  },

  /** Inserts text that keeps its lines and blanks. It may hold markup. */
  insertAsPreText(text: string, x: number, y: number): qzCell {
    const { graph } = this.editor;
    // The place is taken as given, without the snapping of insertText; updateCellSize then
    // replaces the size of 1 by 1.
    return transaction(graph.model, () =>
      graph.updateCellSize(graph.insertVertex(null, null, `<pre>${text}</pre>`, x, y, 1, 1, preformattedStyle)),
    );
  },

  /** Inserts something that belongs to the container in which it comes to lie, and shows it. */
  insertInContainers(insert: () => qzCell[]): void {
    const { graph } = this.editor;
    // Inserting and joining share one transaction, so insert has to return its cells directly and
    // not a promise. Selecting follows once the transaction is over.
    const cells = transaction(graph.model, () => {
      const inserted = insert();
      graph.joinContainers(inserted);
      return inserted;
    });
    this.selectInserted(cells);
  },

  /** Shows the user what has come in, unless he is typing a label by then: the next letters would replace another one. */
  selectInserted(cells: qzCell[] | null | undefined): void {
    const { graph } = this.editor;
    // An empty result leaves the present selection as it is. A label that is open for editing
    // holds the selection back only while the user is typing.
    if (!cells?.length || (graph.isEditing() && this.keyWatch?.isTyping)) return;
    graph.setSelectionCells(cells);
    graph.scrollCellsToVisible(cells);
  },
});

type TextCells = typeof textCells;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends TextCells {}
}
extend(EditorUi, textCells);
