import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMorphing } from '../../../core/util/qzMorphing';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import { layoutClasses } from '../../graph/arranging/layoutClasses';
import { EditorUi } from './EditorUi';

/** With more changes than this, an animation would only stutter. */
const animatedChanges = 1000;

/** Room around what a layout has placed, in pixels. */
const MARGIN = 20;

const layouts = feature<EditorUi>()({
  /**
   * Runs an automatic layout as one step of the history, then `post`. Animated, the step ends when the cells have
   * arrived.
   */
  executeLayout(exec: () => void, animate?: boolean, post?: (() => void) | null): void {
    const { graph } = this.editor;
    const { model } = graph;
    const end = (): void => {
      model.endUpdate();
      // Cells can have gone far from what the user was looking at
      const area = graph.getBoundingBox(graph.getSelectionCells()) ?? graph.getGraphBounds();
      if (area.width > 0) graph.scrollRectToVisible(qzRectangle.fromRectangle(area).grow(MARGIN));
      post?.();
    };
    model.beginUpdate();
    try {
      exec();
    } catch (error) {
      end();
      throw error;
    }
    const isShort = model.openEdit.changes.length <= animatedChanges;
    if (!this.allowAnimation || !animate || !graph.isEnabled() || !isShort) {
      end();
      return;
    }
    const morphing = new qzMorphing(graph);
    morphing.addListener(qzEvent.DONE, end);
    morphing.startAnimation();
  },

  /** Runs layouts one after the other on the selected cells or, without a selection, on all. */
  executeLayouts(list: ContainerLayout[], post?: (() => void) | null): void {
    const { graph } = this.editor;
    const CompositeLayout = layoutClasses.get('qzCompositeLayout')!;
    this.executeLayout(
      () => {
        const layout: any = new CompositeLayout(graph, list);
        layout.execute(graph.getDefaultParent(), graph.isSelectionEmpty() ? null : graph.getSelectionCells());
      },
      true,
      post,
    );
  },
});

type Layouts = typeof layouts;
declare module './EditorUi' {
  interface EditorUi extends Layouts {
    /** Layouts may animate. */
    allowAnimation: boolean;
  }
}
extend(EditorUi, layouts);
EditorUi.prototype.allowAnimation = true;
