import type { qzGraphModel } from '../../model/qzGraphModel';
import { qzDictionary } from '../../util/qzDictionary';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';
import { Steps } from '../routing/Steps';
import { HiddenStates } from './HiddenStates';
import { LargeDrawing } from './LargeDrawing';
import { PaintOrder } from './PaintOrder';
import { PaintQueue } from './PaintQueue';
import type { qzGraphView } from './qzGraphView';
import { SheetAreas } from './SheetAreas';
import { StateIndex } from './StateIndex';
import { StatesExtent } from './StatesExtent';

/** Leaves all that has to be painted, and the ways of edges, for when the diagram is on view. */
class UnseenCells extends PaintQueue {
  override look(): void {}
  override leave(): void {}

  override postpone(state: qzCellState): boolean {
    state.isBare = state.cell.vertex || state.cell.edge;
    return true;
  }

  override hasBareStates(): boolean {
    return true;
  }

  override isOnScreen(): boolean {
    return true;
  }

  override isInSight(): boolean {
    return false;
  }
}

/** Stands in for the drawing as long as nothing is painted. */
const createUnseenDrawing = (view: qzGraphView): LargeDrawing =>
  Object.assign(Object.create(LargeDrawing.prototype), {
    view,
    queue: new UnseenCells(view),
    areas: new SheetAreas(view),
    sheets: [],
  });

/** What a view knows of a diagram, before it has looked at that. */
const createContents = (view: qzGraphView): Partial<qzGraphView> => ({
  currentRoot: null,
  scale: 1,
  // Mostly, the next diagram begins where this one is
  translate: view.translate,
  movedFrom: null,
  graphBounds: new qzRectangle(),
  states: new qzDictionary(),
  hiddenStates: new HiddenStates(),
  outdated: new Set(),
  unfinished: new Set(),
  repainted: new Set(),
  paintOrder: new PaintOrder(view),
  extent: new StatesExtent(),
  stateIndex: new StateIndex(view),
  steps: new Steps(view),
  unrouted: new Set(),
  strayed: new Set(),
  lateMemory: null,
  areDetoursWaiting: false,
  largeDrawing: createUnseenDrawing(view),
  laidOut: null,
});

function exchange<T extends object>(object: T, values: Partial<T>): void {
  for (const name of Object.keys(values) as (keyof T)[]) {
    const value = object[name];
    object[name] = values[name]!;
    values[name] = value;
  }
}

/**
 * A large diagram that is about to be shown. Its cells get their places, and its edges their ways, while another one is on
 * view: the graph and its view know this one only while a portion of the work runs. So the other one stays as it is, and
 * can be used, until this one is shown or given up.
 */
export class LaidOutDiagram<G extends qzGraph = qzGraph> {
  private readonly contents: Partial<qzGraphView>;
  private isComplete = false;

  /** `options` are those of the new diagram that decide how its cells look. */
  constructor(
    private readonly graph: G,
    readonly model: qzGraphModel,
    private readonly options: Partial<G>,
  ) {
    this.contents = createContents(graph.view);
    options.model = model;
  }

  /** Works in portions of so many milliseconds, and says after each how much is done. */
  *layOut(portion: number): Generator<number, void> {
    const { view } = this.graph;
    view.laidOut = this;
    const steps = view.validateAhead(portion);
    for (let step = this.takeStep(steps); !step.done; step = this.takeStep(steps)) {
      yield step.value;
      // Cells look different now, which the next validation minds
      if (view.laidOut !== this) return;
    }
    this.isComplete = true;
  }

  private takeStep(steps: Generator<number, void>): IteratorResult<number, void> {
    const { graph, options, contents } = this;
    exchange<qzGraph>(graph, options);
    exchange(graph.view, contents);
    try {
      return steps.next();
    } finally {
      exchange(graph.view, contents);
      exchange<qzGraph>(graph, options);
    }
  }

  /** Gives all to the view, which shows the same cells by now but knows nothing of them. False if that isn't possible. */
  moveInto(view: qzGraphView): boolean {
    const { largeDrawing } = view;
    if (!this.isComplete || !largeDrawing || view.currentRoot) return false;
    const { scale, translate, ...contents } = this.contents as qzGraphView;
    const { states, hiddenStates, outdated, unfinished, repainted, unrouted, extent, stateIndex, steps } = contents;
    for (const cell of view.outdated) outdated.add(cell);
    Object.assign(view, { states, hiddenStates, outdated, unfinished, repainted, unrouted, extent, stateIndex, steps });
    view.movedFrom = { scale, translate };
    view.followPlace();
    for (const state of repainted) if (state.isBare && !largeDrawing.queue.postpone(state)) view.makeShapes(state);
    return true;
  }
}
