import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { Graph } from '../../editor/graph';
import { type FlowStatus, toggleFlowAnim } from '../shared/flowEffect';

const pause = (milliseconds: number): Promise<void> => new Promise(resolve => setTimeout(resolve, milliseconds));

/** The steps of a diagram's script: a command, the id of a cell and an option, or a time to wait. */
export const getSteps = (graph: Graph): string[] =>
  graph.model
    .getRoot()
    ?.getAttribute('animation')
    ?.split('\n')
    .filter((step: string) => step !== '') ?? [];

/** Shows a diagram step by step. */
export class Animator {
  private running = false;
  private allowedToRun = false;

  /** `source` is the graph with the cells that scripts name. */
  constructor(private readonly source: Graph) {}

  stop(): void {
    this.allowedToRun = false;
  }

  /** Plays a script on a graph with the same cells, which may be copies. Nothing happens while another one plays. */
  async run(graph: Graph, steps: string[], loop = false): Promise<void> {
    if (this.running) return;
    this.running = true;
    this.allowedToRun = true;
    do {
      this.hideAll(graph);
      const cells = new Map<string, qzCell>();
      this.mapCell(this.source.model.getRoot(), graph.model.getRoot(), cells);
      for (const step of steps) {
        if (!this.allowedToRun) break;
        const [command, id, option] = step.split(' ');
        if (id === undefined) continue;
        if (command === 'wait') await pause(Number.parseInt(id, 10) || 0);
        else this.perform(graph, cells.get(id), command, option, step);
      }
      if (!loop) break;
      // The page lives on between two rounds, also with a script that never waits.
      await pause(0);
      if (this.allowedToRun) graph.refresh();
    } while (this.allowedToRun);
    this.running = false;
  }

  /** Makes everything invisible. */
  private hideAll(graph: Graph): void {
    const cells = Object.values(graph.model.cells!).filter(cell => cell.isVertex() || cell.isEdge());
    transaction(graph.model, () => {
      graph.setCellStyles('opacity', '0', cells);
      graph.setCellStyles('noLabel', '1', cells);
    });
  }

  private mapCell(cell: qzCell, clone: qzCell, mapping: Map<string, qzCell>): void {
    mapping.set(cell.getId()!, clone);
    for (let i = 0; i < Math.min(cell.getChildCount(), clone.getChildCount()); i++) {
      this.mapCell(cell.getChildAt(i)!, clone.getChildAt(i)!, mapping);
    }
  }

  private perform(graph: Graph, cell: qzCell | undefined, command: string, option: string, step: string): void {
    if (!cell) {
      console.log('cell not found', step);
    } else if (command === 'show') {
      this.showCell(graph, cell);
      if (option === 'fade') Graph.fadeNodes(graph.getNodesForCells([cell]), 0, 1);
      else graph.executeAnimations(graph.createWipeAnimations([cell]));
    } else if (command === 'hide') {
      Graph.fadeNodes(graph.getNodesForCells([cell]), 1, 0);
    } else if (command === 'flow' && graph.model.isEdge(cell)) {
      // A line that nothing has shown before appears when it flows.
      if (option !== 'stop' && Number(graph.getCurrentCellStyle(cell)['opacity']) === 0) {
        this.showCell(graph, cell);
        Graph.fadeNodes(graph.getNodesForCells([cell]), 0, 1);
      }
      toggleFlowAnim(graph, [cell], option as FlowStatus | undefined);
    }
  }

  /** Gives a cell its look back, ready to be faded in. */
  private showCell(graph: Graph, cell: qzCell): void {
    transaction(graph.model, () => {
      graph.setCellStyles('opacity', '100', [cell]);
      graph.setCellStyles('noLabel', null, [cell]);
    });
    const nodes = graph.getNodesForCells([cell]);
    Graph.setTransitionForNodes(nodes, null);
    Graph.setOpacityForNodes(nodes, 0);
  }
}
