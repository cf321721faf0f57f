import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import type { qzGraph } from '../view/qzGraph';
import type { ContainerLayout } from '../view/qzLayoutManager';
import { qzGraphLayout } from './qzGraphLayout';

/** Runs several layouts one after the other as one. */
export class qzCompositeLayout extends qzGraphLayout {
  layouts: ContainerLayout[];
  /** The layout that is told about moves; by default the first one. */
  master: ContainerLayout | null = null;

  constructor(graph: qzGraph, layouts: ContainerLayout[]) {
    super(graph);
    this.layouts = layouts;
  }

  /** Called before the first layout. What it gives is called after the last one. */
  protected prepare(_parent: qzCell, _argument?: any): () => void {
    return () => {};
  }

  override execute(parent: qzCell, argument?: any): void {
    transaction(this.graph.getModel(), () => {
      const finish = this.prepare(parent, argument);
      for (const layout of this.layouts as qzGraphLayout[]) layout.execute(parent, argument);
      finish();
    });
  }

  override moveCell(cell: qzCell, x: number, y: number): void {
    (this.master ?? this.layouts[0])?.moveCell(cell, x, y);
  }
}
