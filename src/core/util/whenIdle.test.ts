/*
 * Checks that a portion already queued still holds back when a button goes down before it starts.
 */
import { expect, test, vi } from 'vitest';
import { whenAtRest, whenStillAtRest } from './whenIdle';

const press = (name: string, buttons: number): boolean => window.dispatchEvent(new PointerEvent(name, { buttons }));

test('work that goes on in portions waits as soon as a button is held', async () => {
  const portions = vi.fn();
  // This also installs the input listeners, which the scheduler path of whenStillAtRest doesn't:
  // without them the press would go unnoticed.
  await new Promise<void>(done => void whenAtRest(() => done()));
  whenStillAtRest(portions);
  await vi.waitFor(() => expect(portions).toHaveBeenCalledTimes(1));

  whenStillAtRest(portions);
  whenStillAtRest(portions)();
  press('pointerdown', 1);
  await new Promise(done => setTimeout(done, 100));
  expect(portions).toHaveBeenCalledTimes(1);
  press('pointerup', 0);
  await vi.waitFor(() => expect(portions).toHaveBeenCalledTimes(2), 3000);
});
