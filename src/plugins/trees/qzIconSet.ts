import binaryTree from '@tabler/icons/outline/binary-tree.svg?raw';
import fold from '@tabler/icons/outline/fold.svg?raw';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzCellState } from '../../core/view/qzCellState';
import { createIconButton } from '../../editor/dialogs/iconButton';
import type { Graph } from '../../editor/graph';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** How far the pointer may leave a shape on its way to the icons, in pixels. */
const iconTolerance = 30;

/** What can be done with the branch of a tree below the shape under the pointer. */
class qzIconSet {
  private readonly div = document.createElement('div');

  constructor(graph: Graph, state: qzCellState) {
    const { div } = this;
    const { cell } = state;
    const isFolded = graph.isCellCollapsed(cell);
    div.append(
      createIconButton(fold, qzResources.get(isFolded ? 'unfoldSubtree' : 'foldSubtree'), () => {
        graph.foldCells(!isFolded, false, [cell]);
        this.destroy();
      }),
      createIconButton(binaryTree, qzResources.get('selectSubtree'), () =>
        graph.setSelectionCells([...graph.collectSubtree(cell)]),
      ),
    );
    Object.assign(div.style, {
      position: 'absolute',
      left: `${state.x + state.width + 4}px`,
      top: `${state.y + state.height + 4}px`,
      display: 'flex',
      border: '1px solid var(--widget-line)',
      borderRadius: 'var(--ui-radius)',
      background: 'var(--widget-surface)',
    });
    // The canvas would take the press as its own
    qzEvent.addGestureListeners(div, event => event.stopPropagation());
    graph.container!.append(div);
  }

  destroy(): void {
    this.div.remove();
  }
}

/** Shows the icons beside the nodes of trees that have something below them. */
export function addHoverIcons({ editor }: EditorUi, isTreeCell: (cell: qzCell) => boolean): void {
  const { graph } = editor;
  let currentState: qzCellState | null = null;
  let icons: qzIconSet | null = null;

  const track = (state: qzCellState | null): void => {
    if (state === currentState) return;
    icons?.destroy();
    currentState = state;
    icons = state && new qzIconSet(graph, state);
  };
  // A node has edges even while its branch is hidden.
  const isNode = ({ cell }: qzCellState): boolean => isTreeCell(cell) && graph.model.getOutgoingEdges(cell).length > 0;

  graph.addMouseListener({
    mouseDown: () => track(null),
    mouseMove: (_sender: unknown, me: qzMouseEvent) => {
      const state = me.getState();
      if (currentState && (state === currentState || !state)) {
        const size = 2 * iconTolerance;
        const near = new qzRectangle(me.getGraphX() - iconTolerance, me.getGraphY() - iconTolerance, size, size);
        if (qzUtils.intersects(near, currentState)) return;
      }
      const isBusy = graph.isMouseDown || graph.isEditing() || !graph.isEnabled();
      track(state && !isBusy && isNode(state) ? state : null);
    },
    mouseUp: () => {},
  });
}
