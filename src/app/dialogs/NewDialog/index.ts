import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { defineActions } from '../../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { App } from '../../App/App';
import { isEmbedded } from '../../embed/hostChannel';
import { NewDialog, type NewDialogOptions } from './NewDialog';

export { NewDialog };

/** Opens the dialog. Whoever closes it without a document on view is asked again how to begin. */
export function showNewDialog(app: App, options?: NewDialogOptions): void {
  // The templates come with the program, so only a page from the network misses them without it.
  const compact = app.isOffline() && !EditorUi.isElectronApp;
  const dialog = new NewDialog(app, compact, !options?.callback, options);
  app.openDialog(dialog.container, {
    width: compact ? 350 : 620,
    height: compact ? null : 460,
    onClose: isCancelled => {
      app.sidebar?.hideTooltip();
      if (isCancelled && !app.getCurrentFile()) app.showSplash();
    },
  });
  dialog.init();
}

/** Adds the cells of a template to the page on view. An empty one becomes as if it had been made from the template. */
export function insertTemplate(app: App, xml: string): void {
  const { graph } = app.editor;
  const { x, y } = graph.getFreeInsertPoint();
  const isEmpty = app.isDiagramEmpty();
  const cells = transaction(graph.model, () => {
    const model = isEmpty && app.editor.extractGraphModel(qzUtils.parseXml(xml).documentElement);
    if (model) {
      app.takePaper(model);
      graph.model.setStyle(graph.model.root!, model.querySelector('root > qzCell')?.getAttribute('style') ?? null);
    }
    return app.importXml(xml, x, y, true);
  });
  if (!cells.length) return;
  graph.setSelectionCells(cells);
  if (isEmpty) {
    app.clearDefaultStyle();
    app.showNewDiagram();
  } else graph.scrollCellToVisible(cells[0]);
}

declare module '../../App/App' {
  interface App {
    /** Whether templates are offered for the page on view, too. */
    insertTemplateEnabled: boolean;
  }
}
App.prototype.insertTemplateEnabled = true;

defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'new...': {
      // Browsers open a window of their own with the first one
      keys: EditorUi.isElectronApp ? ['Ctrl+N', 'Ctrl+Shift+N'] : 'Ctrl+Shift+N',
      isAvailable: () => !isEmbedded,
      run: () => showNewDialog(app),
    },
    'insertTemplate...': {
      isOffered: () => app.insertTemplateEnabled,
      run: () => showNewDialog(app, { callback: xml => insertTemplate(app, xml) }),
    },
  };
});
