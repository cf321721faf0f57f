import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { hasFormula } from '../../graph/labels/formulas';
import { ChangePageSetup } from '../ChangePageSetup';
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

  /**
   * Typesets the formulas of cells that have come from a page where they were typeset. The option counts for the whole
   * page, so it stays off where that would change texts which were here before.
   */
  typesetAdded(cells: qzCell[]): void {
    const { graph } = this.editor;
    const { model } = graph;
    if (graph.mathEnabled) return;
    const added = new Set(graph.includeDescendants(cells));
    const isFormula = (cell: qzCell): boolean => hasFormula({ textContent: graph.getLabel(cell) });
    const formulas = model.getDescendants(model.root).filter(isFormula);
    if (formulas.length === 0 || formulas.some((cell: qzCell) => !added.has(cell))) return;
    const pageSetup = new ChangePageSetup(this);
    model.execute(Object.assign(pageSetup, { ignoreColor: true, ignoreImage: true, mathEnabled: true }));
  },
});

type MathOption = typeof mathOption;
declare module './EditorUi' {
  interface EditorUi extends MathOption {}
}
extend(EditorUi, mathOption);
