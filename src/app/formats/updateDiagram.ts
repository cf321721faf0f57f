import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const getLabel = ({ value }: qzCell): string =>
  (qzUtils.isNode(value) ? (value as Element).getAttribute('label') : value) ?? '';

const updating = feature<EditorUi>()({
  /**
   * Applies what a server has to say about the cells of the diagram, and returns the document:
   *
   *     <updates><update id="2" value="42 %" style="fillColor=#d5e8d4;" load="42" /></updates>
   *
   * The value is the new label, the style changes single keys, and other attributes become data of the cell. What the
   * cell has already is no change, so that nothing new leaves nothing to undo or save.
   */
  updateDiagram(xml: string): Document {
    const document = qzUtils.parseXml(xml);
    const { graph } = this.editor;
    const { model } = graph;
    transaction(model, () => {
      for (const update of document.querySelectorAll('updates > update')) {
        const cell = model.getCell(update.getAttribute('id') ?? '');
        if (!cell) continue;
        for (const { name, value } of update.attributes) {
          if (name === 'value') {
            if (value !== getLabel(cell)) graph.labelChanged(cell, value);
          } else if (name === 'style') {
            for (const [key, entry] of value.split(';').map(part => part.split(/=(.*)/s))) {
              if (key) graph.setCellStyles(key, entry || null, [cell]);
            }
          } else if (name !== 'id' && value !== graph.getAttributeForCell(cell, name)) {
            graph.setAttributeForCell(cell, name, value);
          }
        }
      }
    });
    return document;
  },
});

type Updating = typeof updating;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Updating {}
}
extend(EditorUi, updating);
