import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Choices by their resource key. */
type ExportChoice = 'selectionOnly' | 'transparentBackground' | 'includeCopyOfMyDiagram' | 'compressed' | 'allPages';

export interface ExportSize {
  /** 1 for the diagram's own size. */
  scale: number;
  /** Free space around the diagram, in pixels of the picture. */
  border: number;
}

export type ExportOptions = ExportSize & Record<ExportChoice, boolean>;

interface ExportDialogContents {
  title: string;
  /** What the user chose last time; without it, size and border are not asked for. */
  size?: ExportSize | null;
  choices: readonly { key: ExportChoice; checked?: boolean; disabled?: boolean }[];
  button?: string;
  helpLink?: string | null;
}

/** Asks how a diagram is exported. */
export class ExportOptionsDialog {
  readonly container = document.createElement('div');
  private readonly inputs = new Map<ExportChoice, HTMLInputElement>();
  private zoom: HTMLInputElement | null = null;
  private border: HTMLInputElement | null = null;
  private readonly result = document.createElement('output');

  constructor(
    private readonly editorUi: EditorUi,
    { title, size, choices, button, helpLink }: ExportDialogContents,
    apply: (options: ExportOptions) => void,
  ) {
    this.container.append(createDialogTitle(title));
    if (size) {
      this.zoom = this.addNumber('zoom', Math.round(size.scale * 100), 1, '%');
      this.border = this.addNumber('border', size.border, 0, 'px');
      this.result.className = 'geExportSize';
      this.zoom.parentElement!.after(this.result);
    }
    const row = addDialogRow(this.container, qzResources.get('options'));
    for (const { key, checked, disabled } of choices) {
      this.inputs.set(key, editorUi.addCheckbox(row, qzResources.get(key), checked, disabled));
    }
    const buttons = createDialogButtons(editorUi, button ?? qzResources.get('export'), () => apply(this.getOptions()));
    if (helpLink && !editorUi.isOffline()) buttons.prepend(editorUi.createHelpIcon(helpLink));
    this.container.append(buttons);
    this.container.addEventListener('input', () => this.update());
    this.container.addEventListener('keydown', event => {
      if (event.key === 'Enter' && event.target instanceof HTMLInputElement) {
        buttons.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
      }
    });
    this.update();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    const first = this.zoom ?? this.container.querySelector<HTMLInputElement>('input:enabled');
    first?.focus();
    if (first === this.zoom) first?.select();
  }

  getOptions(): ExportOptions {
    const read = (input: HTMLInputElement | null): number => Number.parseInt(input?.value ?? '', 10);
    const isChosen = (key: ExportChoice): boolean => !!this.inputs.get(key)?.checked;
    const zoom = read(this.zoom);
    return {
      scale: zoom > 0 ? zoom / 100 : 1,
      border: Math.max(read(this.border) || 0, 0),
      selectionOnly: isChosen('selectionOnly'),
      transparentBackground: isChosen('transparentBackground'),
      includeCopyOfMyDiagram: isChosen('includeCopyOfMyDiagram'),
      compressed: isChosen('compressed'),
      allPages: isChosen('allPages'),
    };
  }

  private update(): void {
    const { scale, border, selectionOnly } = this.getOptions();
    const pages = this.inputs.get('allPages');
    // A selection lies on one page.
    if (pages) pages.disabled = selectionOnly || (this.editorUi.pages?.length ?? 0) <= 1;
    if (!this.zoom) return;
    const { graph } = this.editorUi.editor;
    const bounds = selectionOnly ? graph.getBoundingBox(graph.getSelectionCells()) : graph.getGraphBounds();
    const [width, height] = [bounds?.width ?? 0, bounds?.height ?? 0].map(
      length => Math.ceil((length / graph.view.scale) * scale) + 2 * border,
    );
    this.result.textContent = qzResources.get('pictureSize', [width, height]);
  }

  private addNumber(key: string, value: number, min: number, unit: string): HTMLInputElement {
    const row = addDialogRow(this.container, qzResources.get(key));
    const label = document.createElement('label');
    label.className = 'geNumberField';
    const input = document.createElement('input');
    Object.assign(input, { type: 'number', value: String(value), min: String(min), ariaLabel: qzResources.get(key) });
    label.append(input, unit);
    row.append(label);
    return input;
  }
}
