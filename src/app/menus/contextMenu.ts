/*
 * Puts the application's commands into two parts of the editor's context menu by wrapping methods
 * of Menus.prototype, so that menus of all editors get them. The first wrapper surrounds what the
 * earlier method adds. The second hands over to the earlier method only while nothing is selected;
 * for a selection it builds the part itself. The selection is read each time a menu is filled, and
 * the order of the calls is the order of the items.
 */
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { Menus } from '../../editor/ui/Menus';

/**
 * An unset span counts as 1, so undefined gives 1 and the text '2' gives 2. Callers compare with 1
 * to find merged cells.
 */
const getSpan = (value: unknown): number => Number(value ?? 1);

/** What the application adds to the diagram's context menu. Commands that have nothing to do are left out. */
wrap(
  Menus.prototype,
  'addPopupMenuItems',
  previous =>
    function (menu, cell, event) {
      const isOnSelection = !this.editorUi.editor.graph.isSelectionEmpty();
      // The simple window has no other place for zooming.
      const isSimple = !isOnSelection && Editor.currentTheme === 'simple';
      if (isSimple) this.addMenuItems(menu, ['zoomIn', 'zoomOut', '-'], null, event);
      previous.call(this, menu, cell, event);
      this.addMenuItems(menu, ['-', ...(isOnSelection ? ['addToScratchpad'] : ['exitGroup', 'home'])], null, event);
    },
);

wrap(
  Menus.prototype,
  'addPopupMenuEditItems',
  previous =>
    function (menu, cell, event) {
      const ui = this.editorUi;
      const { graph } = ui.editor;
      if (graph.isSelectionEmpty()) {
        previous.call(this, menu, cell, event);
        this.addMenuItems(menu, ['copyAsImage'], null, event);
        return;
      }
      const isDirect = this.isShowCellEditItems();
      // Delete comes either first or after the copying commands, depending on isDirect. Both
      // conditions read the same constant, so it is added once.
      if (isDirect) this.addPopupDeleteItem(menu, cell, event);
      else this.addPopupMenuArrangeItems(menu, cell, event);
      this.addMenuItems(menu, ['-', 'cut', 'copy', 'copyAsImage', 'duplicate', '-'], null, event);
      if (!isDirect) this.addPopupDeleteItem(menu, cell, event);
      this.addMenuItems(menu, ['lockUnlock', '-'], null, event);
      const selected = graph.getSelectionCount() === 1 ? graph.getSelectionCell() : null;
      const isEditable = selected !== null && !graph.isCellLocked(selected) && graph.isCellEditable(selected);
      // Themes that leave the styles to a panel have room for these.
      if (isEditable && !this.isShowStyleItems()) {
        this.addSubmenu('editCell', menu, null, qzResources.get('edit'));
        menu.addSeparator();
        if (graph.model.isEdge(selected)) {
          this.addSubmenu('line', menu);
          // An edge without a geometry or without points counts 0 and gets no command for
          // clearing.
          const hasWaypoints = (selected.getGeometry()?.points?.length ?? 0) > 0;
          if (hasWaypoints) this.addMenuItems(menu, ['clearWaypoints'], null, event);
        }
      }
      if (selected) this.addMenuItems(menu, ['enterGroup'], null, event);
      const { mergeCell, style } = ui.getSelectionState();
      const isMerged = getSpan(style.colspan) > 1 || getSpan(style.rowspan) > 1;
      // Merging goes before unmerging: with a colspan of 2 and a mergeCell, only mergeCells is
      // added.
      if (mergeCell) this.addMenuItems(menu, ['mergeCells'], null, event);
      else if (isMerged) this.addMenuItems(menu, ['unmergeCells'], null, event);
    },
);
