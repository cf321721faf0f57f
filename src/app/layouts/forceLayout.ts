import { qzResources } from '../../core/util/qzResources';
import { isEnabled } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { beginLongWork } from '../../editor/ui/LongWork';
import { namedLayouts } from './arrange';
import type { qzRavunaLayout } from './force/qzRavunaLayout';

/** With more shapes, forces take too long; the organic layout looks much the same. */
const MAX_SHAPES = 300;

async function runForceLayout(ui: EditorUi): Promise<void> {
  const { graph } = ui.editor;
  // The document must not change while the engine works on it.
  if (!ui.spinner.spin(document.body, qzResources.get('layout'))) return;
  let layout: qzRavunaLayout | null = null;
  let isGivenUp = false;
  const stop = (): void => {
    ui.spinner.stop();
    ui.giveUpCommand = null;
  };
  ui.giveUpCommand = () => {
    isGivenUp = true;
    stop();
    layout?.layout?.finish();
  };
  beginLongWork(ui.spinner, ui.giveUpCommand);
  try {
    const { qzRavunaLayout } = await import('./force/qzRavunaLayout');
    if (isGivenUp) return;
    const apply = (change: () => void): void => ui.executeLayout(change, true);
    layout = new qzRavunaLayout(graph, null, { stop }, apply);
    layout.execute(graph.getDefaultParent());
  } catch (error) {
    stop();
    ui.handleError(error);
  }
}

defineActions(({ ui, graph }) => ({
  'ravunaLayout...': {
    isAvailable: isEnabled,
    run: () => {
      if (!graph.isEnabled()) return;
      const parent = graph.getDefaultParent();
      if (graph.getChildVertices(parent).length < MAX_SHAPES) {
        runForceLayout(ui);
        return;
      }
      const runOrganic = (): void => ui.arrangeCells(graph.createLayouts([namedLayouts.organic]));
      ui.confirm(qzResources.get('tooManyForForces'), runOrganic);
    },
  },
}));
