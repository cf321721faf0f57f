import { expect, test, vi } from 'vitest';
import { whenHandsRest } from './whenHandsRest';

const press = (name: string, buttons: number): boolean => window.dispatchEvent(new PointerEvent(name, { buttons }));

test('work waits while a button is held, and does not begin once it is called off', async () => {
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
    press('pointermove', 0);
    cancel();
    vi.advanceTimersByTime(1000);
    expect(task).toHaveBeenCalledTimes(2);
  } finally {
    vi.useRealTimers();
  }
});
