import { EmbedDialog } from '../app/dialogs/EmbedDialog';
import { qzResources } from '../core/util/qzResources';
import { extendMenu } from './shared/menus';

/** Shows what the selected shapes say, or the whole page, as plain text. */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;
  ui.actions.addAction('extractText', () => {
    const text = graph.getIndexableText(graph.isSelectionEmpty() ? null : graph.getSelectionCells());
    const dialog = new EmbedDialog(ui, text, null, null, null, qzResources.get('extractedText'));
    ui.openDialog(dialog.container, { width: 450, height: 240 });
    dialog.init();
  });
  extendMenu(ui, 'extras', 'extractText');
});
