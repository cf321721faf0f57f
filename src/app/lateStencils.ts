import { qzEvent } from '../core/util/qzEvent';
import { whenStencilsComeLate } from '../editor/graph/styles/stencils';
import type { EditorUi } from '../editor/ui/EditorUi';

/** Shows the diagram anew once stencils have come that it was drawn without. */
export const redrawWithLateStencils = ({ editor: { graph } }: EditorUi): void =>
  whenStencilsComeLate(() => {
    if (!graph.isEditing()) {
      graph.refresh();
      return;
    }
    // That would show the label that is being typed twice
    const redraw = (): void => {
      graph.removeListener(redraw);
      graph.refresh();
    };
    graph.addListener(qzEvent.EDITING_STOPPED, redraw);
  });
