/*
 * Builds a form from a description of the wanted fields and hands the chosen values to a callback
 * when the main button is pressed. The constructor lays out size fields, selects and checkboxes
 * and keeps hold of them. The controls themselves carry the state, so getOptions reads them afresh
 * each time it is called. Input in the form runs update, which disables choices that depend on
 * others and, where a size is asked for, shows how large the picture would become.
 */
import { qzResources } from '../../core/util/qzResources';
import { getDrawnArea, getPictureSize } from '../../editor/graph/svg/svgDrawing';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** What can be switched on, by its resource key. */
const exportChoices = [
  'selectionOnly',
  'cropToSelection',
  'transparentBackground',
  'shadow',
  'grid',
  'embedImages',
  'embedFonts',
  'includeCopyOfMyDiagram',
  'copyOnlyCurrentPage',
  'compressed',
  'allPages',
] as const;

type ExportChoice = (typeof exportChoices)[number];

/** What has one of several values, by its resource key. */
type ExportSelection = 'theme' | 'links';

export interface ExportSize {
  /** 1 for the diagram's own size. */
  scale: number;
  /** Free space around the diagram, in pixels of the picture. */
  border: number;
}

/**
 * Complete whatever the dialog has offered: a choice that was not offered is false, a selection
 * that was not offered is null.
 */
export type ExportOptions = ExportSize & Record<ExportChoice, boolean> & Record<ExportSelection, string | null>;

export interface OfferedChoice {
  key: ExportChoice;
  checked?: boolean;
  /**
   * Keeps the choice disabled for good; update combines it with what needs and excludedBy say.
   */
  disabled?: boolean;
  /** Another choice without which, or with which, this one has no meaning. */
  needs?: ExportChoice;
  excludedBy?: ExportChoice;
}

interface ExportDialogContents {
  title: string;
  /** What the user chose last time; without it, size and border are not asked for. */
  size?: ExportSize | null;
  /** The values that can be selected, with the keys of their texts. The first one is the default. */
  selections?: Partial<Record<ExportSelection, Record<string, string>>>;
  choices: readonly OfferedChoice[];
  button?: string;
  helpLink?: string | null;
}

/** Asks how a diagram is exported. */
export class ExportOptionsDialog {
  readonly container = document.createElement('div');
  private readonly inputs = new Map<ExportChoice, HTMLInputElement>();
  private readonly selects = new Map<string, HTMLSelectElement>();
  private readonly choices: readonly OfferedChoice[];
  /**
   * Null when no size was passed. Then getOptions gives scale 1 and border 0, and update measures
   * nothing.
   */
  private zoom: HTMLInputElement | null = null;
  private border: HTMLInputElement | null = null;
  private readonly result = document.createElement('output');

  constructor(
    private readonly editorUi: EditorUi,
    { title, size, selections = {}, choices, button, helpLink }: ExportDialogContents,
    apply: (options: ExportOptions) => void,
  ) {
    this.choices = choices;
    this.container.append(createDialogTitle(title));
    if (size) {
      // A scale of 1.5 is shown as 150 and divided by 100 again in getOptions. Finer steps are
      // lost: 0.333 becomes 33 and comes back as 0.33.
      this.zoom = this.addNumber('zoom', Math.round(size.scale * 100), 1, '%');
      this.border = this.addNumber('border', size.border, 0, 'px');
      this.result.className = 'geExportSize';
      // The parent is the label that addNumber has made, so the picture size stands right behind
      // the zoom and its unit.
      this.zoom.parentElement!.after(this.result);
    }
    for (const [key, values] of Object.entries(selections)) this.addSelection(key, values);
    const row = choices.length ? addDialogRow(this.container, qzResources.get('options')) : this.container;
    for (const { key, checked, disabled } of choices) {
      this.inputs.set(key, editorUi.addCheckbox(row, qzResources.get(key), checked, disabled));
    }
    const buttons = createDialogButtons(editorUi, button ?? qzResources.get('export'), () => apply(this.getOptions()));
    if (helpLink && !editorUi.isOffline()) buttons.prepend(editorUi.createHelpIcon(helpLink));
    this.container.append(buttons);
    this.container.addEventListener('input', () => this.update());
    // Enter in a number field or on a checkbox confirms the dialog. Buttons and selects are no
    // input elements and keep their own reaction to the key.
    this.container.addEventListener('keydown', event => {
      if (event.key === 'Enter' && event.target instanceof HTMLInputElement) {
        buttons.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
      }
    });
    // No input event has come yet, so the dependencies and the picture size are worked out once
    // here.
    this.update();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    const first = this.zoom ?? this.container.querySelector<HTMLInputElement>('input:enabled');
    first?.focus();
    if (first === this.zoom) first?.select();
  }

  private isChosen(key: ExportChoice): boolean {
    return !!this.inputs.get(key)?.checked;
  }

  /**
   * An empty, zero or negative zoom gives scale 1, an empty or negative border gives 0. Fractions
   * are cut off: a border of 12.7 is read as 12.
   */
  getOptions(): ExportOptions {
    const read = (input: HTMLInputElement | null): number => Number.parseInt(input?.value ?? '', 10);
    const zoom = read(this.zoom);
    return {
      scale: zoom > 0 ? zoom / 100 : 1,
      border: Math.max(read(this.border) || 0, 0),
      theme: this.selects.get('theme')?.value ?? null,
      links: this.selects.get('links')?.value ?? null,
      ...(Object.fromEntries(exportChoices.map(key => [key, this.isChosen(key)])) as Record<ExportChoice, boolean>),
    };
  }

  private update(): void {
    for (const { key, disabled, needs, excludedBy } of this.choices) {
      const isSenseless = (needs && !this.isChosen(needs)) || (excludedBy && this.isChosen(excludedBy));
      this.inputs.get(key)!.disabled = !!disabled || !!isSenseless;
    }
    if (!this.zoom) return;
    const { scale, border, selectionOnly, cropToSelection } = this.getOptions();
    const { graph } = this.editorUi.editor;
    // Where cropToSelection is not offered, selectionOnly is enough to measure the selected cells
    // alone. Where it is offered but not ticked, the whole diagram is measured.
    const isPart = selectionOnly && (cropToSelection || !this.inputs.has('cropToSelection'));
    const cells = isPart ? graph.getSelectionCells() : null;
    const area = getDrawnArea(graph, { cells, nocrop: false, backgroundImage: graph.backgroundImage });
    const { width, height } = getPictureSize(area, scale, border);
    this.result.textContent = qzResources.get('pictureSize', [width, height]);
  }

  private addSelection(key: string, values: Record<string, string>): void {
    const select = document.createElement('select');
    select.ariaLabel = qzResources.get(key);
    for (const [value, text] of Object.entries(values)) select.add(new Option(qzResources.get(text), value));
    this.selects.set(key, select);
    addDialogRow(this.container, qzResources.get(key)).append(select);
  }

  /**
   * The minimum guides the arrows of the field but does not stop anybody from typing less, which
   * is why getOptions has limits of its own.
   */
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
