import { extend, feature, wrap } from '../../../core/compose';
import { EditorUi } from './EditorUi';

const dataEditing = feature<EditorUi>()({
  /** The labels of some cells are made of their properties: users edit these and not the template of the label. */
  editDataForLabels(): void {
    const ui = this;
    const { graph } = this.editor;
    wrap(
      graph.cellEditor,
      'startEditing',
      previous =>
        function (cell, ...args) {
          if (cell && Number(graph.getCurrentCellStyle(cell)['metaEdit']) === 1) ui.showDataDialog(cell);
          else previous.call(this, cell, ...args);
        },
    );
  },
});

type DataEditing = typeof dataEditing;
declare module './EditorUi' {
  interface EditorUi extends DataEditing {}
}
extend(EditorUi, dataEditing);
