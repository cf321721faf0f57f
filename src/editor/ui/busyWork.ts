import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from './EditorUi';
import { painted, userEvents } from './LongWork';

/** With more cells, it takes up to a second or longer to insert all of them, or to show them anew. */
const MANY_CELLS = 10_000;

/** How much shorter a diagram is in a compressed page, at least. */
export const PACKED = 7;

/** About how many cells the text of a diagram holds. */
export const estimateCells = ({ length }: { length: number }): number => length / 350;

/** Work that waits until the page shows the busy indicator. */
let waiting: (() => void) | null = null;

/**
 * Does work that can't pause while the busy indicator shows. It doesn't wait for the indicator when something else comes: on
 * a busy page the next key may have been pressed already.
 */
export async function workBusily(ui: EditorUi, message: string, work: () => void): Promise<void> {
  waiting?.();
  const isShown = ui.spinner.spin(document.body, qzResources.get(message));
  const listening = new AbortController();
  const run = (): void => {
    if (waiting !== run) return;
    waiting = null;
    listening.abort();
    ui.tryAndHandle(work);
    if (isShown) ui.spinner.stop();
  };
  waiting = run;
  if (isShown) {
    for (const type of userEvents) window.addEventListener(type, run, { capture: true, signal: listening.signal });
    await painted();
  }
  run();
}

/** Does the same for many cells only, and all else at once. */
export function workOnMany(ui: EditorUi, count: number, work: () => void, message = 'working'): void {
  waiting?.();
  if (count < MANY_CELLS) ui.tryAndHandle(work);
  else void workBusily(ui, message, work);
}

/** Does what shows the whole page anew, as in other colours. */
export const workOnPage = (ui: EditorUi, work: () => void): void =>
  workOnMany(ui, Object.keys(ui.editor.graph.model.cells ?? {}).length, work);
