/*
 * Runs the force layout in the background for diagrams of moderate size, and offers the organic
 * one for larger ones. The engine's result is held back as a function while the long work lasts,
 * and only `executeLayout` applies it afterwards, so giving up leaves the diagram as it was.
 */
import { qzResources } from '../../core/util/qzResources';
import { isEnabled } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { doLongWork, GivenUp, giveUpLongWork, unlessGivenUp } from '../../editor/ui/LongWork';
import { namedLayouts } from './arrange';
import type { qzRavunaLayout } from './force/qzRavunaLayout';

/** With more shapes, forces take too long; the organic layout looks much the same. */
const MAX_SHAPES = 300;

function runForceLayout(ui: EditorUi): void {
  const { graph } = ui.editor;
  if (ui.spinner.active) return;
  let layout: qzRavunaLayout | null = null;
  const run = async (): Promise<() => void> => {
    const { qzRavunaLayout } = await unlessGivenUp(import('./force/qzRavunaLayout'));
    return new Promise(resolve => {
      let arrange = (): void => {};
      // Stores the change instead of running it. `stop` reads `arrange` when it is called, so a
      // run that ends without new positions, for instance after a page change, resolves to a
      // function that does nothing.
      const keep = (change: () => void): void => {
        arrange = change;
      };
      layout = new qzRavunaLayout(graph, null, { stop: () => resolve(arrange) }, keep);
      layout.execute(graph.getDefaultParent());
    });
  };
  ui.giveUpCommand = giveUpLongWork;
  doLongWork(ui, 'layout', run)
    .then(arrange => ui.executeLayout(arrange, true))
    .catch(error => {
      // `layout` is still null if the user gave up while the module was loading.
      if (error instanceof GivenUp) layout?.layout?.finish();
      else ui.handleError(error);
    })
    .finally(() => {
      ui.giveUpCommand = null;
    });
}

defineActions(({ ui, graph }) => ({
  'ravunaLayout...': {
    isAvailable: isEnabled,
    run: () => {
      // Only the direct children of the default parent count: 299 run at once, 300 ask first.
      const parent = graph.getDefaultParent();
      if (graph.getChildVertices(parent).length < MAX_SHAPES) {
        runForceLayout(ui);
        return;
      }
      const runOrganic = (): void => ui.executeLayouts(graph.createLayouts([namedLayouts.organic]));
      ui.confirm(qzResources.get('tooManyForForces'), runOrganic);
    },
  },
}));
