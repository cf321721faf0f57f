import { extend, feature } from '../../../core/compose';
import { qzUtils } from '../../../core/util/qzUtils';
import { colorText } from '../../graph/labels/colorText';
import { getLaterClass } from '../Actions/laterParts';
import { fireStyleChanged } from '../styleChanges';
import { Menus } from './Menus';

const DIALOG_WIDTH = 230;
const COLORS_IN_A_ROW = 12;
const ROW_HEIGHT = 17;

/** The style key that says the same about a whole label as an editing command says about a part of it. */
const commandKeys: Record<string, string> = { forecolor: 'fontColor', backcolor: 'labelBackgroundColor' };

const colors = feature<Menus>()({
  /**
   * Asks for a colour of the selected cells, or with `cmd` for that of the text that is being edited.
   * `defaultColor` is offered as the automatic colour, and looks like `defaultColorValue`.
   */
  pickColor(
    key: string,
    cmd?: string | null,
    defaultValue?: string | null,
    defaultColor?: string | null,
    defaultColorValue?: string | null,
  ): void {
    try {
      if (cmd && this.editorUi.editor.graph.cellEditor.isContentEditing()) this.pickTextColor(cmd, defaultValue);
      else this.pickCellColor(key, defaultColor, defaultColorValue);
    } catch (error) {
      this.editorUi.handleError(error);
    }
  },

  pickTextColor(cmd: string, defaultValue?: string | null): void {
    const ui = this.editorUi;
    const { cellEditor, shapeForegroundColor } = ui.editor.graph;
    const selection = cellEditor.saveSelection();
    const restore = (): void => {
      cellEditor.textarea?.focus();
      cellEditor.restoreSelection(selection);
    };
    const apply = (color: string): void => {
      restore();
      colorText(cmd, color);
      const key = commandKeys[cmd];
      if (key) fireStyleChanged(ui, [key], [color], [cellEditor.getEditingCell()]);
    };
    const ColorDialog = getLaterClass('ColorDialog');
    this.showColorDialog(new ColorDialog(ui, defaultValue ?? shapeForegroundColor, apply, restore));
  },

  pickCellColor(key: string, defaultColor?: string | null, defaultColorValue?: string | null): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const ColorDialog = getLaterClass('ColorDialog');
    const color = String(graph.getCurrentCellStyle(graph.getSelectionCell())[key] ?? 'none');
    if (defaultColor != null) {
      const isPlain = /^#?[a-z0-9]+$/i.test(color);
      const apply = ColorDialog.createApplyFunction(ui, key);
      ui.pickColor(isPlain ? color : defaultColor, apply, defaultColor, defaultColorValue);
      return;
    }
    // A new one each time, which knows the latest colours.
    const dialog = new ColorDialog(ui);
    this.colorDialog = dialog;
    dialog.currentColorKey = key;
    // Styles also hold words that are no colours, such as "inherit".
    const shown = qzUtils.rgba2hex(color);
    dialog.picker.fromString(shown ?? graph.shapeBackgroundColor);
    if (!shown) dialog.colorInput.value = 'none';
    this.showColorDialog(dialog);
  },

  showColorDialog(dialog: any): void {
    const rows =
      Math.ceil(dialog.presetColors.length / COLORS_IN_A_ROW) +
      Math.ceil(dialog.defaultColors.length / COLORS_IN_A_ROW);
    this.editorUi.openDialog(dialog.container, {
      width: DIALOG_WIDTH,
      height: 226 + rows * ROW_HEIGHT,
      closable: false,
      onClose: () => dialog.destroy(),
    });
    dialog.init();
  },
});

type Colors = typeof colors;
declare module './Menus' {
  interface Menus extends Colors {}
}
extend(Menus, colors);
