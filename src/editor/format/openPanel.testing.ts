import type { qzCell } from '../../core/model/qzCell';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import './index';

export interface TestPanel extends TestWindow {
  /** Selects cells and shows a tab for them. */
  show: (tab: string, ...cells: qzCell[]) => void;
  /** The control with this label. */
  find: <T extends HTMLElement = HTMLInputElement>(label: string) => T;
  /** Types into a field and leaves it. */
  type: (label: string, text: string) => void;
  steps: () => number;
  texts: () => string;
}

/** A window with its format panel. Controls are found by the keys of their texts. */
export function openPanel(): TestPanel {
  const window = openWindow();
  const { ui, graph } = window;
  const container: HTMLElement = ui.format!.container;

  const find = <T extends HTMLElement = HTMLInputElement>(label: string): T => {
    const controls = [...container.querySelectorAll<HTMLElement>('input, select, button')];
    const control = controls.find(
      element =>
        (element.ariaLabel ?? element.title) === label ||
        (element.closest('label, button')?.textContent ?? '') === label,
    );
    if (!control) throw new Error(`no ${label} in: ${container.textContent}`);
    return control as T;
  };
  return {
    ...window,
    find,
    show: (tab, ...cells) => {
      graph.setSelectionCells(cells);
      ui.format!.chosenTabs.cells = tab;
      ui.format!.immediateRefresh();
    },
    type: (label, text) => {
      const input = find(label);
      input.focus();
      input.value = text;
      input.blur();
      ui.format!.immediateRefresh();
    },
    steps: () => ui.editor.undoManager.history.length,
    texts: () => container.textContent,
  };
}
