/*
 * Takes whenHandsRest through one sequence on a fake clock: hands at rest, a button held, then
 * something awaited. One mock counts the runs, so each expected total builds on the one before.
 */
import { expect, test, vi } from 'vitest';
import { setAwaited, whenHandsRest } from './whenHandsRest';

const press = (name: string, buttons: number): boolean => window.dispatchEvent(new PointerEvent(name, { buttons }));

test('work waits while a button is held or somebody waits for something else, and does not begin once it is called off', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  try {
    const task = vi.fn();
    whenHandsRest(task);
    expect(task).toHaveBeenCalledTimes(1);

    press('pointerdown', 1);
    whenHandsRest(task);
    const cancel = whenHandsRest(task);
    vi.advanceTimersByTime(5000);
    expect(task).toHaveBeenCalledTimes(1);
    // The release counts as input too: at 5000 ms it sets the pause anew, so the task that is left
    // runs at 5300.
    press('pointermove', 0);
    cancel();
    vi.advanceTimersByTime(1000);
    expect(task).toHaveBeenCalledTimes(2);

    const exporting = {};
    setAwaited(exporting, true);
    whenHandsRest(task);
    vi.advanceTimersByTime(5000);
    expect(task).toHaveBeenCalledTimes(2);
    setAwaited(exporting, false);
    vi.advanceTimersByTime(1000);
    expect(task).toHaveBeenCalledTimes(3);
  } finally {
    vi.useRealTimers();
  }
});
