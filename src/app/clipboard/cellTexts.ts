import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const cellTexts = feature<EditorUi>()({
  /** The layers of a diagram text; they belong to no document. */
  stringToLayers(xml: string): qzCell[] {
    const node = this.editor.extractGraphModel(qzUtils.parseXml(xml).documentElement);
    if (!node) return [];
    const model = new qzGraphModel();
    new qzCodec(node.ownerDocument).decode(node, model);
    return [...(model.getRoot().children ?? [])];
  },

  /** The cells on the first of them, which is all that copied cells have. */
  stringToCells(xml: string): qzCell[] {
    return [...(this.stringToLayers(xml)[0]?.children ?? [])];
  },
});

type CellTexts = typeof cellTexts;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends CellTexts {}
}
extend(EditorUi, cellTexts);
