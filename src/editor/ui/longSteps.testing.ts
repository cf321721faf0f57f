import { afterEach, beforeEach, vi } from 'vitest';
import type { Graph } from '../graph';

/** In the tests of a file, each step of patient work seems to take so long that the window answers after it. */
export function makeStepsLong(): void {
  let time = 0;
  beforeEach(() => {
    vi.spyOn(performance, 'now').mockImplementation(() => {
      time += 600;
      return time;
    });
  });
  afterEach(() => vi.restoreAllMocks());
}

/** Resolves as soon as an edit rests for the first time: its next step follows only later. */
export const untilResting = ({ model }: Graph): Promise<unknown> =>
  new Promise(resolve => {
    let edit = model.restingEdit;
    Object.defineProperty(model, 'restingEdit', {
      configurable: true,
      get: () => edit,
      set: next => {
        edit = next;
        if (next) resolve(next);
      },
    });
  });
