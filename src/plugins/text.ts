import { offerText } from '../app/dialogs/offerText';
import { qzResources } from '../core/util/qzResources';
import { extendMenu } from './shared/menus';

/** Shows what the selected shapes say, or the whole page, as plain text. */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;
  ui.actions.addAction('extractText', () => {
    const text = graph.getIndexableText(graph.isSelectionEmpty() ? null : graph.getSelectionCells());
    offerText(ui, qzResources.get('extractedText'), text);
  });
  extendMenu(ui, 'extras', 'extractText');
});
