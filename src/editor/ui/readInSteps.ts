import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { finishSteps, type Steps } from '../../core/util/steps';
import type { Graph } from '../graph';
import { isDrawnDark } from '../graph/styles/looks';
import { getRunning, goOn, SLICE, userEvents } from './LongWork';
import { silentKeys } from './workOnCells';

/** Makes the steps of some work, which each last so many milliseconds. */
type CreateSteps<T> = (portion: number) => Steps<T>;

/** Work that sees the diagram as it was at the first step: whoever is about to change that ends it before. */
class Reading<T> {
  private readonly model: qzGraphModel;
  /** As it was after the last step, which may have found out more about the diagram. */
  private shown: unknown[];
  private steps: Steps<T>;
  private result: { value: T } | null = null;
  private failure: { error: unknown } | null = null;

  constructor(
    private readonly graph: Graph,
    private readonly createSteps: CreateSteps<T>,
  ) {
    this.model = graph.model;
    this.model.settle();
    this.steps = createSteps(SLICE);
    this.shown = this.getShown();
  }

  /** What decides where and how the view shows the cells, besides the model. */
  private getShown(): unknown[] {
    const { graph } = this;
    const { view } = graph;
    return [view.scale, view.translate.x, view.translate.y, isDrawnDark(graph), view.getState(this.model.root)];
  }

  /** Gives the share of the whole that is done, or null once all is. */
  advance(): number | null {
    this.leave();
    if (this.failure) throw this.failure.error;
    if (this.result) return null;
    if (this.getShown().some((value, i) => value !== this.shown[i])) {
      // Half of it would be from another view
      this.steps.return(undefined as T);
      this.steps = this.createSteps(Number.POSITIVE_INFINITY);
    }
    const step = this.steps.next();
    if (step.done) {
      this.result = { value: step.value };
      return null;
    }
    this.shown = this.getShown();
    this.model.restingEdit = this;
    return step.value;
  }

  /** Does all that is left. Only who waits for the result learns what has failed. */
  finish(): void {
    try {
      while (this.advance() !== null);
    } catch (error) {
      this.failure = { error };
    }
  }

  getResult(): T {
    return this.result!.value;
  }

  end(): void {
    this.leave();
    this.steps.return(undefined as T);
  }

  private leave(): void {
    if (this.model.restingEdit === this) this.model.restingEdit = null;
  }
}

/**
 * Does work that has to see all of the diagram as it is now, such as drawing it, as a part of the running long work.
 * Whoever begins something else meanwhile, or changes the diagram, finds it done.
 */
export async function readInSteps<T>(graph: Graph, createSteps: CreateSteps<T>): Promise<T> {
  const work = getRunning();
  if (!work) return finishSteps(createSteps(Number.POSITIVE_INFINITY));
  const reading = new Reading(graph, createSteps);
  const listening = new AbortController();
  const interrupt = (event: Event): void => {
    const isSilent = event instanceof KeyboardEvent && silentKeys.includes(event.key);
    if (!isSilent && !work.isMeantBy(event)) reading.finish();
  };
  for (const type of userEvents) {
    window.addEventListener(type, interrupt, { capture: true, signal: listening.signal });
  }
  try {
    for (let share = reading.advance(); share !== null; share = reading.advance()) await goOn(share);
    return reading.getResult();
  } finally {
    listening.abort();
    reading.end();
  }
}
