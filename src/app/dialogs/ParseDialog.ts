/*
 * Shows a text field with a choice of kinds and turns the text into cells on the page. Kinds with
 * a drawer give shapes, PlantUML kinds give a picture or plain text, and the rest is treated as
 * Mermaid, which becomes shapes or a picture. Each route first makes its result as long work and
 * then checks that the dialog is still connected before it touches the page. Shapes close the
 * dialog when their insertion is done, pictures just before theirs.
 */
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { turnOffCorrection } from '../../editor/dialogs/TextareaDialog';
import type { Graph } from '../../editor/graph';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';
import { createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import { EditorUi } from '../../editor/ui/EditorUi';
import { doLongWork, GivenUp, runLongWork } from '../../editor/ui/LongWork';
import { drawAside, insertDrawing, type Placement } from '../import/drawings';
import { takeDroppedFiles } from '../import/takeDroppedFiles';
import { drawClasses } from '../import/textDiagrams/classList';
import { drawDatabase } from '../import/textDiagrams/databaseTables';
import { unwrapMermaid } from '../import/textDiagrams/declarations';
import { drawEdges } from '../import/textDiagrams/edgeList';
import type { PlantUmlFormat } from '../import/textDiagrams/plantUml';
import { type Kind, kindsByType, samples } from './parseKinds';

/**
 * Ends with an open image key: the converted data URI and a closing semicolon are added on
 * insertion.
 */
const plantUmlStyle = 'shape=image;noLabel=1;verticalAlign=top;aspect=fixed;imageAspect=0;image=';

/** What is drawn at once, by kind. */
const drawers: Partial<Record<Kind, (graph: Graph, text: string) => void | Promise<void>>> = {
  list: drawClasses,
  edges: drawEdges,
  table: drawDatabase,
};

/**
 * A kind that is listed neither here nor among the drawers is handled as Mermaid by insert.
 */
const plantUmlFormats: Partial<Record<Kind, PlantUmlFormat>> = {
  plantUmlPng: 'png',
  plantUmlSvg: 'svg',
  plantUmlTxt: 'txt',
};

type Image = [data: string, width: number, height: number];
type DrawImage = (use: (data: string, width?: number, height?: number) => void, fail: (error: unknown) => void) => void;

/** Turns a text that describes a diagram into shapes or a picture. */
export class ParseDialog {
  readonly container = document.createElement('div');
  private readonly textarea = document.createElement('textarea');
  private readonly kinds = document.createElement('select');
  /**
   * Starts equal to the empty text field, so the first showSample finds the field untouched and
   * fills in a sample.
   */
  private shownSample = '';

  constructor(
    private readonly editorUi: EditorUi,
    title: string,
    type: string,
  ) {
    const { container, kinds, textarea } = this;
    container.className = 'geTextareaDialog geParseDialog';
    for (const kind of kindsByType[type]) kinds.append(new Option(qzResources.get(`${kind}Kind`), kind));
    kinds.ariaLabel = qzResources.get('type');
    // With a single kind there is nothing to choose, but the hidden select still supplies the
    // value that the kind getter reads.
    kinds.hidden = kinds.options.length < 2;
    kinds.addEventListener('change', () => this.showSample());
    textarea.wrap = 'off';
    textarea.ariaLabel = title;
    turnOffCorrection(textarea);
    takeDroppedFiles(editorUi, textarea);
    textarea.addEventListener('keydown', event => this.onKeyDown(event));

    const insert = createDialogButton(qzResources.get('insertDiagram'), event => this.insert(event.altKey));
    insert.classList.add('gePrimaryBtn');
    insert.title = 'Ctrl+Enter';
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(kinds, ...placeCancel(cancel, insert));
    container.append(createDialogTitle(title.replace(/\.\.\.$/, '')), textarea, buttons);
    this.showSample();
  }

  static show(ui: EditorUi, title: string, type: string): void {
    const dialog = new ParseDialog(ui, title, type);
    ui.openDialog(dialog.container, { width: 620, height: 420, closable: false, outlastsPage: true });
    dialog.init();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.textarea.focus();
    // With the whole sample selected, typing or pasting replaces it at once.
    this.textarea.select();
    this.textarea.scrollTop = 0;
  }

  private get kind(): Kind {
    return this.kinds.value as Kind;
  }

  /** What the user has typed stays. */
  private showSample(): void {
    // Has to be compared before shownSample changes. A text equal to the last sample gives way to
    // the new one; a single edited character is enough to keep it.
    const isUntouched = this.textarea.value === this.shownSample;
    this.shownSample = samples[this.kind];
    if (isUntouched) this.textarea.value = this.shownSample;
  }

  private onKeyDown(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    this.insert(event.altKey);
  }

  /** The dialog closes once the diagram is there. Until then the text stays. */
  private insert(atCorner: boolean): void {
    // Kind, text and position are read before the long work starts, so a change in the dialog
    // meanwhile doesn't mix two kinds in one result.
    const { editorUi, kind } = this;
    const text = this.textarea.value.replaceAll('\r', '');
    // A key that is pressed while shapes come in finds the dialog closed
    if (!this.container.isConnected) return;
    if (!text.trim()) {
      editorUi.alert(qzResources.get('nothingToDraw'));
      return;
    }
    // For pictures, null means that a free place is looked up later, once their size is known.
    const at = atCorner ? editorUi.editor.graph.getInsertPoint() : null;
    const draw = drawers[kind];
    const format = plantUmlFormats[kind];
    if (draw) {
      const placement = { at, withCurrentStyles: kind !== 'table' };
      const drawCells = (): Promise<qzCell[]> => drawAside(editorUi, graph => draw(graph, text));
      runLongWork(editorUi, 'inserting', drawCells, cells => this.insertCells(cells, placement));
    } else if (format) {
      const drawImage: DrawImage = (use, fail) => editorUi.generatePlantUmlImage(text, format, use, fail);
      this.insertImage(drawImage, (...image) => this.insertPlantUmlImage(text, format, ...image, at));
    } else {
      const source = unwrapMermaid(editorUi, text);
      if (kind === 'mermaid2corvane') this.insertFlowchart(source, at);
      else this.insertMermaidImage(source, at);
    }
  }

  /**
   * Tries shapes first and falls back to a picture. Both handlers belong to the same then call, so
   * an error thrown while the cells are inserted doesn't start the fallback.
   */
  private insertFlowchart(source: string, at: qzPoint | null): void {
    const { editorUi } = this;
    const convert = (): Promise<qzCell[]> =>
      new Promise((resolve, reject) => editorUi.convertFlowchart(source, resolve, reject));
    // What can't become shapes can still be seen; the picture also knows what is wrong with a text.
    doLongWork(editorUi, 'inserting', convert).then(
      cells => this.insertCells(cells, { at }),
      error => {
        // Work that was given up must end here, or a picture would still appear.
        if (error instanceof GivenUp) return;
        // The notice is handed on as the last step, so it comes up after the picture has been
        // inserted, not in place of it.
        this.insertMermaidImage(source, at, () => editorUi.alert(qzResources.get('onlyFlowcharts')));
      },
    );
  }

  private insertMermaidImage(source: string, at: qzPoint | null, then?: () => void): void {
    const { editorUi } = this;
    const config = EditorUi.defaultMermaidConfig;
    const drawImage: DrawImage = (use, fail) => editorUi.generateMermaidImage(source, config, use, fail);
    this.insertImage(drawImage, (data, width, height) => {
      const { x, y } = at ?? findFreePlace(editorUi.editor.graph, new qzRectangle(0, 0, width, height), true);
      const xml = editorUi.createMermaidXml(source, config, data, width, height);
      editorUi.selectInserted(editorUi.importXml(xml, x, y, true, true));
      then?.();
    });
  }

  /**
   * Wraps a drawing function that works with callbacks in a promise, as the long work needs one. A
   * size that isn't reported becomes 0, and the place is then sought for an empty rectangle.
   */
  private insertImage(draw: DrawImage, insert: (...image: Image) => void): void {
    const { editorUi } = this;
    const make = (): Promise<Image> =>
      new Promise((resolve, reject) => draw((data, width = 0, height = 0) => resolve([data, width, height]), reject));
    runLongWork(editorUi, 'inserting', make, image => {
      // The user may have left the dialog meanwhile.
      if (!this.container.isConnected) return;
      // The dialog goes first here, while insertCells leaves it open until insertDrawing reports
      // that it is done.
      editorUi.hideDialog();
      insert(...image);
    });
  }

  /** Who gives up a long insertion still has the text. */
  private insertCells(cells: qzCell[], placement: Placement): void {
    const { editorUi, container } = this;
    if (!container.isConnected) return;
    // Checked once more because the dialog may have been closed during the insertion; hideDialog
    // could then hit another one.
    const close = (): void => {
      if (container.isConnected) editorUi.hideDialog();
    };
    if (cells.length) insertDrawing(editorUi, cells, { ...placement, done: close });
    else editorUi.alert(qzResources.get('nothingToDraw'));
  }

  private insertPlantUmlImage(
    text: string,
    format: PlantUmlFormat,
    data: string,
    width: number,
    height: number,
    at: qzPoint | null,
  ): void {
    const { editorUi } = this;
    const { graph } = editorUi.editor;
    const { x, y } = at ?? findFreePlace(graph, new qzRectangle(0, 0, width, height), true);
    // Assigned inside the transaction, whose callback must have run by the time the cell is
    // selected below.
    let cell!: qzCell;
    transaction(graph.model, () => {
      const style = `${plantUmlStyle}${editorUi.convertDataUri(data)};`;
      cell =
        format === 'txt'
          ? editorUi.insertAsPreText(data, x, y)
          : graph.insertVertex(null, null, '', x, y, width, height, style);
      // The source stays with the cell, whatever it shows: the text "A -> B" drawn as svg is
      // stored as JSON with "A -> B" under data and "svg" under format.
      graph.setAttributeForCell(cell, 'plantUmlData', JSON.stringify({ data: text, format }, null, 2));
    });
    editorUi.selectInserted([cell]);
  }
}
