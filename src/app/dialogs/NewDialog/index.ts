import { defineActions } from '../../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import type { App } from '../../App/App';
import { NewDialog, type NewDialogOptions } from './NewDialog';

export { NewDialog };

/** Opens the dialog. Whoever closes it without a document on view is asked again how to begin. */
export function showNewDialog(app: App, options?: NewDialogOptions): void {
  // The templates come with the program, so only a page from the network misses them without it.
  const compact = app.isOffline() && !EditorUi.isElectronApp;
  const dialog = new NewDialog(app, compact, !options?.callback, options);
  app.showDialog(dialog.container, compact ? 350 : 620, compact ? null : 460, true, true, isCancelled => {
    app.sidebar?.hideTooltip();
    if (isCancelled && !app.getCurrentFile()) app.showSplash();
  });
  dialog.init();
}

defineActions(({ ui, graph }) => {
  const app = ui as App;
  return {
    'new...': () => showNewDialog(app),

    'insertTemplate...': () =>
      showNewDialog(app, {
        callback: xml => {
          const { x, y } = graph.getFreeInsertPoint();
          const cells = app.importXml(xml, x, y, true);
          if (!cells.length) return;
          graph.setSelectionCells(cells);
          graph.scrollCellToVisible(cells[0]);
        },
      }),
  };
});
