import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';

/** Which cells an action is about: those with these ids and those that carry all the tags, without the excluded ones. */
interface CellSelector {
  cells?: string[];
  tags?: string[];
  excludeCells?: string[];
}

interface Highlighting extends CellSelector {
  color?: string;
  /** In milliseconds. */
  duration?: number;
  /** In percent. */
  opacity?: number;
}

/** One step of an action link. What it asks for is done in the order of the table below. */
export interface CustomAction {
  /** An address or a link to a page. */
  open?: string;
  show?: CellSelector;
  hide?: CellSelector;
  toggle?: CellSelector;
  wipeIn?: CellSelector;
  wipeOut?: CellSelector;
  select?: CellSelector;
  highlight?: Highlighting;
  scroll?: CellSelector;
  /** Milliseconds until the next step. */
  wait?: number;
}

type Run<T> = (graph: Graph, value: T) => Promise<void> | void;

/** How often a pause looks whether it was ended, in milliseconds. */
const TICK = 30;

const setVisible = (graph: Graph, cells: qzCell[], isVisible: (cell: qzCell) => boolean): void =>
  transaction(graph.model, () => {
    for (const cell of cells) graph.model.setVisible(cell, isVisible(cell));
  });

const animate = (graph: Graph, cells: qzCell[], wipeIn: boolean): Promise<void> =>
  new Promise(done => graph.executeAnimations(graph.createWipeAnimations(cells, wipeIn), done));

/**
 * All that a link can do. Links come with documents from anywhere, so nothing here reaches beyond the diagram: what
 * else a link opens passes the checks of every other link.
 */
const kinds: { [K in keyof CustomAction]-?: Run<NonNullable<CustomAction[K]>> } = {
  open: (graph, link) => {
    if (Graph.isPageLink(link)) graph.customLinkClicked(link);
    else if (!graph.isCustomLink(link))
      graph.openLink(graph.getAbsoluteUrl(link), graph.isBlankLink(link) ? graph.linkTarget : '_top');
  },
  show: (graph, selector) => setVisible(graph, graph.getCellsForAction(selector, true), () => true),
  hide: (graph, selector) => setVisible(graph, graph.getCellsForAction(selector, true), () => false),
  toggle: (graph, selector) =>
    setVisible(graph, graph.getCellsForAction(selector, true), cell => !graph.model.isVisible(cell)),
  wipeIn: (graph, selector) => {
    const cells = graph.getCellsForAction(selector);
    setVisible(graph, cells, () => true);
    return animate(graph, cells, true);
  },
  wipeOut: async (graph, selector) => {
    const cells = graph.getCellsForAction(selector);
    await animate(graph, cells, false);
    setVisible(graph, cells, () => false);
  },
  select: (graph, selector) => graph.setSelectionCells(graph.getCellsForAction(selector)),
  highlight: (graph, { color, duration, opacity, ...selector }) => {
    for (const cell of graph.getCellsForAction(selector)) graph.highlightCell(cell, color, duration, opacity);
  },
  scroll: (graph, selector) => {
    const [cell] = graph.getCellsForAction(selector);
    if (cell) graph.scrollCellToVisible(cell);
  },
  wait: (graph, duration) =>
    new Promise(resolve => {
      const end = performance.now() + Number(duration);
      const timer = setInterval(() => {
        if (performance.now() < end && !graph.stoppingCustomActions) return;
        clearInterval(timer);
        resolve();
      }, TICK);
    }),
};

type Step = () => Promise<void> | void;

/** What follows each other among these is undone at once, as it was done by one click. */
const visibilityKinds = ['show', 'hide', 'toggle'];

const createSteps = (graph: Graph, actions: CustomAction[]): Step[] => {
  const steps: Step[] = [];
  let isVisibilityLast = false;
  for (const action of actions) {
    for (const [kind, run] of Object.entries(kinds)) {
      const value = action?.[kind as keyof CustomAction];
      if (value == null) continue;
      const step: Step = () => (run as Run<unknown>)(graph, value);
      const isVisibility = visibilityKinds.includes(kind);
      if (isVisibility && isVisibilityLast) {
        const previous = steps.pop()!;
        steps.push(() =>
          transaction(graph.model, () => {
            previous();
            step();
          }),
        );
      } else steps.push(step);
      isVisibilityLast = isVisibility;
    }
  }
  return steps;
};

/** Runs what links tell the diagram to do. */
const customActions = feature<Graph>()({
  /** Ends when the running actions have ended; null when none are running. */
  runningCustomActions: null as Promise<void> | null,

  /**
   * Runs the actions one after the other, at once as far as none takes time. Those of an earlier link are ended first,
   * since both would change the same cells.
   */
  executeCustomActions(actions: CustomAction[]): void {
    if (this.runningCustomActions) {
      this.stoppingCustomActions = true;
      this.runningCustomActions.then(() => this.executeCustomActions(actions));
      return;
    }
    this.stoppingCustomActions = false;
    let root = this.model.getRoot();
    const steps = createSteps(this, actions);
    const proceed = (): Promise<void> | void => {
      // Once the user has gone to another page, the ids in the actions mean other cells.
      while (steps.length > 0 && !this.stoppingCustomActions && this.container && this.model.getRoot() === root) {
        const pending = steps.shift()!();
        root = this.model.getRoot();
        if (pending) return pending.then(proceed);
      }
    };
    const pending = proceed();
    if (!pending) return;
    this.runningCustomActions = pending
      .catch(error => console.error(error))
      .finally(() => {
        this.runningCustomActions = null;
      });
  },

  /** The cells that an action is about. Only with `layers` do tags find layers. */
  getCellsForAction(action: CellSelector, layers = false): qzCell[] {
    const excluded = new Set(action.excludeCells);
    return [...this.getCellsById(action.cells), ...this.getCellsForTags(action.tags, null, layers)].filter(
      cell => !excluded.has(cell.getId()!),
    );
  },
});

type CustomActions = typeof customActions;
declare module '../Graph' {
  interface Graph extends CustomActions {}
}
extend(Graph, customActions);
