import type { qzCell } from '../core/model/qzCell';
import { transaction } from '../core/model/transaction';
import { Graph } from '../editor/graph';
import { RenamePage } from '../editor/pages';
import { extendMenu } from './shared/menus';

/** Replaces the texts of a page by others of the same length, so that a diagram can be shown without what it says. */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;
  const { model } = graph;

  const anonymizeHtml = (markup: string): string => {
    const root = new DOMParser().parseFromString(Graph.sanitizeHtml(markup), 'text/html').body;
    const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) texts.currentNode.nodeValue = ui.anonymizeString(texts.currentNode.nodeValue!);
    return root.innerHTML;
  };

  const anonymizeLabel = (cell: qzCell): string => {
    const label = graph.getLabel(cell) ?? '';
    return graph.isHtmlLabel(cell) ? anonymizeHtml(label) : ui.anonymizeString(label);
  };

  ui.actions.addAction('anonymizeCurrentPage', () => {
    transaction(model, () => {
      // All labels first: some show texts of the cells around them.
      const labels = Object.values(model.cells!).map(cell => [cell, anonymizeLabel(cell)] as const);
      for (const [cell, label] of labels) model.setValue(cell, label);
      const page = ui.currentPage;
      if (page) model.execute(new RenamePage(ui, page, ui.anonymizeString(page.getName() ?? '')));
    });
  });
  extendMenu(ui, 'extras', 'anonymizeCurrentPage');
});
