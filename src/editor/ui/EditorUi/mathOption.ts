import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { EditorUi } from './EditorUi';

/** Whether formulas in labels are typeset. */
const mathOption = feature<EditorUi>()({
  isMathEnabled(): boolean {
    return this.editor.graph.mathEnabled;
  },

  /** New pages are like this one. Fires "mathEnabledChanged". */
  setMathEnabled(value: boolean): void {
    const { editor } = this;
    const { graph } = editor;
    graph.mathEnabled = value;
    // The background may show another page, with formulas in it.
    graph.view.backgroundImage?.destroy();
    graph.view.backgroundImage = null;
    editor.updateGraphComponents();
    graph.refresh();
    graph.defaultMathEnabled = value;
    this.fireEvent(new qzEventObject('mathEnabledChanged'));
  },
});

type MathOption = typeof mathOption;
declare module './EditorUi' {
  interface EditorUi extends MathOption {}
}
extend(EditorUi, mathOption);
