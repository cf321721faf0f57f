import { qzConstants } from '../../core/util/qzConstants';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { toPlainNumber, toShownNumber } from '../../core/util/typedSigns';
import { addDialogRow, createDialogButton, createDialogTitle } from './dialogParts';
import { Editor } from './Editor';
import type { EditorUi } from './EditorUi';
import { painted } from './LongWork';
import { PageFormatPanel } from './PageFormatPanel';
import { PrintPreviewFrame } from './PrintPreviewFrame';
import { createPrintPreview, type PrintOptions, printPages, printPreview, UNPRINTABLE } from './printing';

/** The widest margin, in pixels. */
const WIDEST = 500;

/** Receives the options instead of printing, such as for a PDF file with the pages of the document. `preview` tells which button was pressed. */
export type PrintCallback = (preview: boolean, options: PrintOptions) => void;

/** Prints the diagram, or asks for the options of an export into pages. */
export class PrintDialog {
  static createPrintPreview = createPrintPreview;
  static printPreview = printPreview;
  static readonly width = 416;

  readonly container = document.createElement('div');
  /** Until the user chooses a paper for all of them, each page has its own. */
  private paper: qzRectangle | null = null;
  private readonly allPages: HTMLInputElement;
  private readonly pagesFrom: HTMLInputElement;
  private readonly pagesTo: HTMLInputElement;
  private readonly selection: HTMLInputElement;
  private readonly fit: HTMLInputElement;
  private readonly scale: HTMLInputElement;
  private readonly sheetsAcross: HTMLInputElement;
  private readonly sheetsDown: HTMLInputElement;
  private readonly border: HTMLInputElement;
  /** Margins are measured on paper, as its size is. */
  private readonly borderUnit: number;
  private readonly grid: HTMLInputElement;
  private readonly crop: HTMLInputElement | null = null;
  private readonly transparent: HTMLInputElement | null = null;
  private readonly includeCopy: HTMLInputElement | null = null;

  constructor(
    private readonly editorUi: EditorUi,
    private readonly title?: string | null,
    private readonly fn?: PrintCallback | null,
  ) {
    const { graph } = editorUi.editor;
    this.container.className = 'gePrintDialog';
    this.container.append(createDialogTitle(title ?? qzResources.get('print')));

    const pageCount = editorUi.pages?.length ?? 1;
    const current = String((editorUi.getSelectedPageIndex?.() ?? 0) + 1);
    const pages = this.addRow('pages');
    this.allPages = editorUi.addCheckbox(pages, qzResources.get('allPages'), pageCount === 1);
    this.pagesFrom = this.addNumber(pages, 'from', current, 1, pageCount);
    this.pagesTo = this.addNumber(pages, 'to', current, 1, pageCount);
    // A link may show a page to readers without offering the others.
    const isOnePage = urlParams['hide-pages'] === '1' && !editorUi.editor.graph.isEnabled();
    pages.parentElement!.hidden = pageCount === 1 || isOnePage;

    if (!fn) {
      new PageFormatPanel(this.addRow('paperSize'), 'printdialog', graph.pageFormat, format => {
        this.paper = format;
      });
    }

    const size = this.addRow('size');
    this.scale = this.addNumber(size, 'scalePercent', '100', 1, 1000);
    this.fit = editorUi.addCheckbox(size, qzResources.get('fitToSheets'));
    this.sheetsAcross = this.addNumber(size, 'sheetsAcross', '1', 1, 99);
    this.sheetsDown = this.addNumber(size, 'sheetsDown', '1', 1, 99);
    // Files have no printer that cuts off what lies at their edges.
    const { INCHES, MILLIMETERS } = qzConstants;
    const unit = graph.view.unit === INCHES ? INCHES : MILLIMETERS;
    this.borderUnit = unit;
    const usual = Editor.toUnit(fn ? 0 : UNPRINTABLE, unit);
    this.border = this.addNumber(this.addRow('border'), null, '', 0, Editor.toUnit(WIDEST, unit));
    // Browsers write the decimals of other fields as in their own language
    Object.assign(this.border, { type: 'text', inputMode: 'decimal', value: toShownNumber(String(usual)) });
    this.border.ariaLabel = qzResources.get('border');
    this.border.after(unit === INCHES ? '"' : qzResources.get('mm'));

    const options = this.addRow('options');
    this.selection = editorUi.addCheckbox(options, qzResources.get('selectionOnly'), false, graph.isSelectionEmpty());
    this.grid = editorUi.addCheckbox(options, qzResources.get('grid'));
    if (fn) {
      this.crop = editorUi.addCheckbox(options, qzResources.get('crop'));
      this.transparent = editorUi.addCheckbox(options, qzResources.get('transparentBackground'));
      this.includeCopy = editorUi.addCheckbox(options, qzResources.get('includeCopyOfMyDiagram'));
    }

    this.container.addEventListener('change', () => this.updateControls());
    if (!fn) this.addPreview();
    this.updateControls();
    this.container.append(this.createButtons());
  }

  /** Shows the pages below the options as these change. */
  private addPreview(): void {
    const frame = new PrintPreviewFrame(this.editorUi);
    this.container.append(frame.element);
    const update = (): void => frame.update(this.getOptions(), this.paper);
    // There is a document to draw into only once the dialog is shown, which doesn't wait for the pages of large diagrams.
    frame.element.addEventListener('load', () => painted().then(update), { once: true });
    this.container.addEventListener('change', update);
  }

  /** Greys what the other choices leave without a meaning. Everything stays in its place for the next click. */
  private updateControls(): void {
    this.allPages.disabled = this.selection.checked;
    for (const input of [this.pagesFrom, this.pagesTo]) {
      input.disabled = this.allPages.checked || this.selection.checked;
    }
    for (const input of [this.sheetsAcross, this.sheetsDown]) input.disabled = !this.fit.checked;
    for (const input of [this.scale, this.crop]) if (input) input.disabled = this.fit.checked;
    // Diagrams that are laid out on pages keep their places there.
    const isPlaced = this.fit.checked || (this.crop ?? this.selection).checked;
    this.border.disabled = this.editorUi.editor.graph.pageVisible && !isPlaced;
  }

  private createButtons(): HTMLElement {
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    const run = (preview: boolean) => () => {
      const options = this.getOptions();
      this.editorUi.hideDialog();
      if (this.fn) this.fn(preview, options);
      else printPages(this.editorUi, options, this.paper, preview);
    };
    row.append(createDialogButton(qzResources.get('cancel'), () => this.editorUi.hideDialog(true)));
    if (!this.fn) row.append(createDialogButton(qzResources.get('preview'), run(true)));
    // Browsers print into files, too
    const main = createDialogButton(qzResources.get(this.fn || this.title ? 'export' : 'print'), run(false));
    main.classList.add('gePrimaryBtn');
    row.append(main);
    return row;
  }

  private readBorder(): number {
    return Number(toPlainNumber(this.border.value)) || 0;
  }

  getOptions(): PrintOptions {
    const read = ({ value, min, max }: HTMLInputElement): number =>
      Math.min(Number(max), Math.max(Number(min), Math.round(Number(value)) || Number(min)));
    const from = read(this.pagesFrom);
    const to = read(this.pagesTo);
    return {
      allPages: this.allPages.checked,
      pagesFrom: Math.min(from, to),
      pagesTo: Math.max(from, to),
      selection: this.selection.checked,
      crop: !!this.crop?.checked,
      transparent: !!this.transparent?.checked,
      scale: read(this.scale) / 100,
      grid: this.grid.checked,
      includeCopy: !!this.includeCopy?.checked,
      border: Math.min(WIDEST, Math.max(0, Editor.fromUnit(this.readBorder(), this.borderUnit))),
      fit: this.fit.checked,
      sheetsAcross: read(this.sheetsAcross),
      sheetsDown: read(this.sheetsDown),
    };
  }

  private addRow(key: string): HTMLElement {
    return addDialogRow(this.container, qzResources.get(key));
  }

  private addNumber(row: HTMLElement, key: string | null, value: string, min: number, max: number): HTMLInputElement {
    const label = document.createElement('label');
    label.className = 'geNumberField';
    const input = document.createElement('input');
    Object.assign(input, { type: 'number', value, min: String(min), max: String(max) });
    if (key) label.append(qzResources.get(key));
    label.append(input);
    row.append(label);
    return input;
  }
}
