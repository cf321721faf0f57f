/*
 * Gives EditorUi a method that adds menu items for generated diagrams, and uses it to fill the
 * layout menu. The item's method name decides which of two dialogs opens when it is chosen.
 */
import { extend, feature } from '../../core/compose';
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi';
import { layoutGroups } from '../../editor/ui/Menus/arrangingMenus';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { CreateGraphDialog } from '../dialogs/CreateGraphDialog';
import { ParseDialog } from '../dialogs/ParseDialog';
import { canUsePlantUml } from './insertTexts';

/**
 * These names lead to ParseDialog; any other name, such as a layout type, leads to
 * CreateGraphDialog.
 */
const textKinds = new Set(['fromText', 'formatSql', 'plantUml', 'mermaid']);

const insertItems = feature<EditorUi>()({
  /** Adds an item for a diagram that is made of a text, or for a small one that a dialog arranges. */
  addInsertItem(menu: qzPopupMenu, parent: HTMLElement | null | undefined, title: string, method: string): void {
    if (method === 'plantUml' && !canUsePlantUml(this)) return;
    const dialog = textKinds.has(method) ? ParseDialog : CreateGraphDialog;
    menu.addItem(title, null, () => dialog.show(this, title, method), parent, null, this.editor.graph.isEnabled());
  },
});

type InsertItems = typeof insertItems;
/**
 * This tells only the compiler about the method; the call of extend below puts it on the class.
 */
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends InsertItems {}
}
extend(EditorUi, insertItems);

defineMenus(({ editorUi }) => ({
  insertLayout: (menu, parent) => {
    // The keys of a group serve both as resource keys for the titles and as the method for the
    // dialog.
    for (const group of layoutGroups) {
      for (const type of Object.keys(group)) {
        editorUi.addInsertItem(menu, parent, `${qzResources.get(type)}...`, type);
      }
      menu.addSeparator(parent);
    }
  },
}));
