import { afterFrame } from '../../core/util/whenIdle';
import type { EditorUi } from './EditorUi/EditorUi';

/** To look at more selected cells takes as long as to show them. */
const MANY = 1000;

/** With these the user may reach something that tells about the selection, or a command that depends on it. */
const nextInputs = ['pointerdown', 'keydown'];

/**
 * Gives a function that runs a task which only tells about the selected cells, as buttons do. Where thousands are selected, the
 * next frame shows the diagram first. Whatever the user does before finds it done.
 */
export function tellAfterwards(ui: EditorUi, task: () => void): () => void {
  let waiting: AbortController | null = null;
  const run = (): void => {
    waiting?.abort();
    waiting = null;
    // The editor may have been closed meanwhile
    if (ui.editor) task();
  };
  const runSoon = afterFrame(() => waiting && run());
  return () => {
    if (ui.editor.graph.getSelectionCount() < MANY) {
      run();
      return;
    }
    if (waiting) return;
    waiting = new AbortController();
    // Below the window: there, the same input may have just ended the work that this tells about
    for (const type of nextInputs) {
      document.addEventListener(type, run, { capture: true, signal: waiting.signal });
    }
    runSoon();
  };
}
