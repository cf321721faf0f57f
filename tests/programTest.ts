import { test, vi } from 'vitest';
import { Program } from './Program';

async function runProgram(use: (program: Program) => Promise<void>): Promise<void> {
  const program = new Program();
  await use(program);
  await program.dispose();
}

/**
 * A test with the whole program, which has its own folders and ends with the test. The colleague's is another one, as on
 * another computer.
 */
export const it = test.extend<{ program: Program; colleague: Program }>({
  // biome-ignore lint/correctness/noEmptyPattern: the form that the test runner asks for
  program: ({}, use) => runProgram(use),
  // biome-ignore lint/correctness/noEmptyPattern: the form that the test runner asks for
  colleague: ({}, use) => runProgram(use),
});

/** Repeats a check until it holds: files and windows follow a moment later. */
export const eventually = (check: () => unknown): Promise<unknown> =>
  vi.waitFor(check, { timeout: 30_000, interval: 100 });
