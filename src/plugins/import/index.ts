/*
 * Adds a menu whose command picks a mind map file, reads it as text, has createMindMap build a
 * container from it and imports that at a free place in the graph. The hidden file input is made
 * on first use, kept on the editor's UI object for later imports and removed when that is
 * destroyed.
 */
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { createMindMap } from './freemind';

declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** Opens the system's dialog for mind maps. */
    impFMFileInputElt?: HTMLInputElement;
  }
}

/** Adds a menu for files of other programs. */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;

  const importFreemindData = (text: string): void => {
    const map = createMindMap(graph, text);
    const { x, y } = graph.getFreeInsertPoint();
    graph.selectAndShow(graph.importCells([map], x, y));
  };

  const createInput = (): HTMLInputElement => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = '.mm';
    input.hidden = true;
    input.addEventListener('change', async () => {
      const file = input.files?.[0];
      // The same file may be chosen again.
      const text = await file?.text();
      input.value = '';
      // Without a chosen file, or with an empty one, there is nothing to import.
      if (text) ui.tryAndHandle(() => importFreemindData(text));
    });
    document.body.append(input);
    ui.destroyFunctions?.push(() => input.remove());
    return input;
  };

  ui.actions.addAction('importFreemind...', () => {
    if (!Graph.fileSupport) return;
    ui.impFMFileInputElt ??= createInput();
    ui.impFMFileInputElt.click();
  });

  const { menubar } = ui;
  if (!menubar) return;
  // The third entry from the end, or undefined if the menu bar has fewer than three.
  const before = [...menubar.container.children].at(-3);
  menubar.addMenu(
    qzResources.get('importMenu'),
    (menu: qzPopupMenu, parent: unknown) => ui.menus.addMenuItems(menu, ['importFreemind'], parent),
    before,
  );
});
