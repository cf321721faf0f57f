import { test, vi } from 'vitest';
import { Program } from './Program';

/** A test with the whole program, which has its own folders and ends with the test. */
export const it = test.extend<{ program: Program }>({
  // biome-ignore lint/correctness/noEmptyPattern: the form that the test runner asks for
  program: async ({}, use) => {
    const program = new Program();
    await use(program);
    await program.dispose();
  },
});

/** Repeats a check until it holds: files and windows follow a moment later. */
export const eventually = (check: () => unknown): Promise<unknown> =>
  vi.waitFor(check, { timeout: 30_000, interval: 100 });
