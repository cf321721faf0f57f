import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from './EditorUi';
import { painted } from './LongWork';

/** With more cells, it takes up to a second or longer to insert all of them. */
const MANY_CELLS = 10_000;

/** About how many cells the text of a diagram holds. */
export const estimateCells = (text: string): number => text.length / 350;

/** What begins something else, which may count on what is done by now. */
const userEvents = ['keydown', 'pointerdown', 'cut', 'copy', 'paste', 'drop'];

/** Work that waits until the page shows the busy indicator. */
let waiting: (() => void) | null = null;

/**
 * Does at once what pastes or imports cells. Of very many, the busy indicator shows first. Nothing else comes
 * before it then: on a busy page the next key may have been pressed already.
 */
export async function workOnMany(ui: EditorUi, count: number, work: () => void): Promise<void> {
  waiting?.();
  if (count < MANY_CELLS || !ui.spinner.spin(document.body, qzResources.get('working'))) {
    ui.tryAndHandle(work);
    return;
  }
  const listening = new AbortController();
  const run = (): void => {
    if (waiting !== run) return;
    waiting = null;
    listening.abort();
    ui.tryAndHandle(work);
    ui.spinner.stop();
  };
  waiting = run;
  for (const type of userEvents) window.addEventListener(type, run, { capture: true, signal: listening.signal });
  await painted();
  run();
}
