import { areHandsResting, whenHandsRest } from './whenHandsRest';

/**
 * Runs a task when nothing more urgent is left to do, but after the timeout at the latest if there is one. The task gets
 * the time that is free, in milliseconds. Returns what calls it off.
 */
export const whenIdle = (task: (freeTime: number) => void, timeout?: number): (() => void) => {
  // Safari has no idle callbacks, and doesn't tell how much time is free
  if (!('requestIdleCallback' in window)) {
    const timer = setTimeout(() => task(10), 100);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(deadline => task(deadline.timeRemaining()), { timeout });
  return () => cancelIdleCallback(handle);
};

/**
 * Like `whenIdle`, but not before the user's hands rest and the next frame shows what has changed: until then the browser
 * may find time for idle work, which the user would wait for. Windows that nobody sees have no frames, so the task waits
 * there.
 */
export const whenAtRest = (task: (freeTime: number) => void, timeout?: number): (() => void) => {
  let cancel = (): void => {};
  const cancelWait = whenHandsRest(() => {
    const frame = requestAnimationFrame(() => {
      cancel = whenIdle(task, timeout);
    });
    cancel = () => cancelAnimationFrame(frame);
  });
  return () => {
    cancelWait();
    cancel();
  };
};

/**
 * The same for the next portion of work that has begun so. It need not wait for a frame again, only for all that the page
 * has to do by now, such as answering the user.
 */
export const whenStillAtRest = (task: () => void, timeout?: number): (() => void) => {
  if (!('scheduler' in window) || !areHandsResting()) return whenAtRest(task, timeout);
  let isCancelled = false;
  let cancel = (): void => {
    isCancelled = true;
  };
  const attempt = (): void => {
    if (isCancelled) return;
    if (areHandsResting()) task();
    else cancel = whenAtRest(task, timeout);
  };
  void scheduler.postTask(attempt, { priority: 'background' });
  return () => cancel();
};
