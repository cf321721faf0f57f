import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { EditorUi } from '../../ui/EditorUi';
import type { SelectionState } from '../../ui/EditorUi/selectionState';
import type { Format } from '../Format';

/** What a widget listens to outside of the panel; `destroy` ends that. */
export interface PanelListener {
  destroy(): void;
  /** Arranges for `apply` to be called with the new value whenever it changes elsewhere. */
  install?(apply: (value: any, isFromModel?: boolean) => void): void;
}

interface EventSource {
  addListener(name: string, listener: (...args: any[]) => void): void;
  removeListener(listener: (...args: any[]) => void): void;
}

/** Writes the present value into a control; one that is being typed into only with `force`. */
export type Refresh = (sender?: unknown, event?: unknown, force?: boolean) => void;

/**
 * Base of the tabs of the format panel, with the widgets that they consist of. A tab lives until anything changes that
 * it shows; then a new one takes its place.
 */
export class BaseFormatPanel {
  readonly listeners: PanelListener[] = [];
  /**
   * What was selected when the panel was built. What is typed into the panel is meant for these cells, even when
   * leaving a field selects others.
   */
  readonly selection: SelectionState;

  constructor(
    readonly format: Format,
    readonly editorUi: EditorUi,
    readonly container: HTMLElement,
  ) {
    this.selection = editorUi.getSelectionState();
  }

  /** Fills the container. */
  init(): void {}

  destroy(): void {
    for (const listener of this.listeners) listener.destroy();
    this.listeners.length = 0;
  }

  /** The unit in which panels are built, separated from the next one. */
  createPanel(): HTMLElement {
    const panel = document.createElement('div');
    panel.className = 'geFormatSection';
    return panel;
  }

  createTitle(text: string): HTMLElement {
    const title = document.createElement('div');
    title.className = 'geFormatTitle';
    title.textContent = text;
    return title;
  }

  /** A line of controls. */
  createRow(...content: (Node | string)[]): HTMLElement {
    const row = document.createElement('div');
    row.className = 'geFormatRow';
    row.append(...content);
    return row;
  }

  /** The cells that the panel changes. */
  getCells(): qzCell[] {
    const { model } = this.editorUi.editor.graph;
    return this.selection.cells.filter(cell => model.contains(cell));
  }

  listen(source: EventSource, name: string, listener: (...args: any[]) => void): void {
    source.addListener(name, listener);
    this.listeners.push({ destroy: () => source.removeListener(listener) });
  }

  /** Runs after changes of the document, unless a new panel is about to show them anyway. */
  followModel(refresh: () => void): void {
    this.listen(this.editorUi.editor.graph.model, qzEvent.CHANGE, () => {
      if (!this.format.isStale) refresh();
    });
  }
}
