import type { EditorUi } from './EditorUi';

interface StartStep {
  run: (ui: EditorUi) => void;
  /** For others that come `after` it. */
  name?: string;
  /** The names of steps that have to be done by then, where the window has them. */
  after?: string[];
}

const steps: StartStep[] = [];

/**
 * Adds a step to the start of every window: it runs once the window is built and connected with its graph. Steps run in
 * the order in which they were added. One that needs others has to say so, since that order follows from imports.
 */
export function atStart(step: StartStep): void {
  steps.push(step);
}

export function runStartSteps(ui: EditorUi): void {
  const done = new Set<StartStep>();
  const run = (step: StartStep): void => {
    if (done.has(step)) return;
    done.add(step);
    for (const other of steps) if (other.name && step.after?.includes(other.name)) run(other);
    step.run(ui);
  };
  for (const step of steps) run(step);
}
