import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { beginLongWork } from '../../editor/ui/LongWork';

/**
 * Shows that files are being read, which the user can give up. False while something else is still loading: `retry` runs
 * when that is over.
 */
export function startLoading(ui: EditorUi, retry: () => void): boolean {
  if (ui.spinner.spin(document.body, qzResources.get('loading'))) {
    beginLongWork(ui.spinner);
    return true;
  }
  const timer = setInterval(() => {
    if (ui.spinner.active) return;
    clearInterval(timer);
    retry();
  }, 50);
  ui.destroyFunctions?.push(() => clearInterval(timer));
  return false;
}
