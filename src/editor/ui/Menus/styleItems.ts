import { extend, feature } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { askForText, isNumber, toNumber } from '../askForText';
import { fireStyleChanged } from '../styleChanges';
import { Menus } from './Menus';

type Done = (() => void) | null;

/** Items that change the style of the selected cells. */
const styleItems = feature<Menus>()({
  /** Gives the function that sets the keys on the selected cells, runs what follows, and tells about it. */
  createStyleChangeFunction(keys: string[], values: any[]): (post?: Done) => void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    return post => {
      const cells = graph.getEditableCells(graph.getSelectionCells());
      const change = (): void => {
        graph.formatCells(cells, Object.fromEntries(keys.map((key, i) => [key, values[i]])));
        if (keys.some(key => ['fontFamily', 'fontSource', 'fontSize'].includes(key))) {
          for (const cell of cells) if (graph.model.getChildCount(cell) === 0) graph.autoSizeCell(cell, false);
        }
        post?.();
      };
      transaction(graph.model, change);
      // Without a selection, the choice is meant for new cells.
      fireStyleChanged(ui, keys, values, cells, graph.isSelectionEmpty());
    };
  },

  /** `fn` does the same to the text of a label while one is edited; `post` runs after the change. */
  styleChange(
    menu: qzPopupMenu,
    label: string,
    keys: string[],
    values: any[],
    sprite?: string | null,
    parent?: any,
    fn?: Done,
    post?: Done,
    iconOnly = false,
  ): HTMLTableRowElement {
    const apply = this.createStyleChangeFunction(keys, values);
    const run = (): void => {
      if (fn && this.editorUi.editor.graph.cellEditor.isContentEditing()) fn();
      else apply(post);
    };
    const item = menu.addItem(label, null, run, parent, sprite);
    return iconOnly ? this.showIconOnly(item) : item;
  },

  /** Changes edges only. `reset` also removes their waypoints, which belong to the route they had. */
  edgeStyleChange(
    menu: qzPopupMenu,
    label: string,
    keys: string[],
    values: any[],
    sprite?: string | null,
    parent?: any,
    reset = false,
    image?: string | null,
  ): HTMLTableRowElement {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const run = (): void => {
      const edges = graph.getEditableCells(graph.getSelectionCells()).filter(cell => graph.model.isEdge(cell));
      transaction(graph.model, () => {
        for (const edge of reset ? edges : []) {
          const geometry = graph.getCellGeometry(edge)?.clone();
          if (!geometry) continue;
          geometry.points = null;
          graph.model.setGeometry(edge, geometry);
        }
        for (const [i, key] of keys.entries()) graph.setCellStyles(key, values[i], edges);
        fireStyleChanged(ui, keys, values, edges, graph.isSelectionEmpty());
      });
    };
    return this.showIconOnly(menu.addItem(label, image, run, parent, sprite));
  },

  /** Asks for the value of a style key. `beforeFn` can keep the style as it is by answering false: `fn` does the work. */
  promptChange(
    menu: qzPopupMenu,
    label: string,
    hint: string,
    defaultValue: string | number,
    key: string,
    parent?: any,
    enabled?: boolean | null,
    fn?: ((value: string | null) => void) | null,
    sprite?: string | null,
    beforeFn?: (() => boolean) | null,
  ): HTMLTableRowElement {
    enabled ??= true;
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const isNumeric = isNumber(String(defaultValue));
    const ask = (): void => {
      const setsStyle = beforeFn ? beforeFn() : true;
      askForText(ui, {
        hint: qzResources.get('enterValue') + (hint ? ` ${hint}` : ''),
        value: String(graph.getCurrentCellStyle(graph.getSelectionCell())[key] ?? defaultValue),
        // A ";" would begin another key.
        validate: answer => answer === '' || (isNumeric ? isNumber(answer) : !answer.includes(';')),
        cancel: () => {
          if (fn && beforeFn) fn(null);
        },
        apply: answer => {
          const value = isNumeric && answer ? String(toNumber(answer)) : answer.trim();
          if (!value) return;
          if (setsStyle) {
            transaction(graph.model, () => {
              graph.setCellStyles(key, value, graph.getEditableCells(graph.getSelectionCells()));
            });
          }
          fn?.(value);
        },
      });
    };
    return menu.addItem(label, null, ask, parent, sprite, enabled);
  },
});

type StyleItems = typeof styleItems;
declare module './Menus' {
  interface Menus extends StyleItems {}
}
extend(Menus, styleItems);
