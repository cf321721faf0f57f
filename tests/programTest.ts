import { test, vi } from 'vitest';
import { Program } from './Program';

async function runProgram(use: (program: Program) => Promise<void>): Promise<void> {
  const program = new Program();
  await use(program);
  await program.dispose();
}

/** Shows what a failed test has waited for in vain: `dist/failed-0.png` is its first window, and so on. */
async function takePictures(program: Program): Promise<void> {
  await Promise.allSettled(program.windows().map((page, i) => page.screenshot({ path: `dist/failed-${i}.png` })));
}

/**
 * A test with the whole program, which has its own folders and ends with the test. The colleague's is another one, as on
 * another computer.
 */
export const it = test.extend<{ program: Program; colleague: Program }>({
  program: ({ task }, use) =>
    runProgram(async program => {
      await use(program);
      if (task.result?.state === 'fail') await takePictures(program);
    }),
  // biome-ignore lint/correctness/noEmptyPattern: the form that the test runner asks for
  colleague: ({}, use) => runProgram(use),
});

/** Repeats a check until it holds: files and windows follow a moment later. */
export const eventually = (check: () => unknown): Promise<unknown> =>
  vi.waitFor(check, { timeout: 30_000, interval: 100 });
