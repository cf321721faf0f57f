import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const diagramText = feature<EditorUi>()({
  /** The cells of the first layer, for whoever inserts them later. Text without a diagram has none. */
  stringToCells(text: string): qzCell[] {
    const node = Editor.extractGraphModel(qzUtils.parseXml(text).documentElement);
    if (!node) return [];
    const model = new qzGraphModel();
    new qzCodec(node.ownerDocument).decode(node, model);
    return [...(model.getChildren(model.getChildAt(model.getRoot(), 0)) ?? [])];
  },

  /** Styles separate their entries by ";": a data address goes there without its encoding, which the view restores. */
  convertDataUri(address: string): string {
    return address.startsWith('data:') ? address.replace(/;[^,]*(?=,)/, '') : address;
  },
});

type DiagramText = typeof diagramText;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DiagramText {}
}
extend(EditorUi, diagramText);
