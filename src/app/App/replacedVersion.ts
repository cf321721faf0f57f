import { qzResources } from '../../core/util/qzResources';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import type { App } from './App';

/** What the build has pages fire when a part of the program can't be loaded. */
const FAILURE = 'vite:preloadError';

/** A server with a newer version has the parts of this one for a while only: who goes on with it has to know, once. */
atStart({
  run: ui => {
    let isTold = false;
    const look = async ({ payload }: { payload: Error }): Promise<void> => {
      const [part] = /http\S+$/.exec(payload.message) ?? [];
      // A gap in the network ends by itself.
      const answer = part && (await fetch(part, { method: 'HEAD' }).catch(() => null));
      if (isTold || !answer || answer.status !== 404) return;
      isTold = true;
      (ui as App).showAlert(qzResources.get('programReplaced'));
    };
    window.addEventListener(FAILURE, look);
    ui.destroyFunctions?.push(() => window.removeEventListener(FAILURE, look));
  },
});
