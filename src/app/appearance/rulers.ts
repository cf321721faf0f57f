/*
 * Shows and hides the rulers beside the canvas and remembers the choice. `ui.ruler` holds the
 * state for the command and the method alike: null means that there are none. The start step
 * builds them from the stored choice without saving or firing anything.
 */
import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzDualRuler } from '../../editor/rulers';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { qzSettings } from '../start/qzSettings';

const rulers = feature<EditorUi>()({
  /** Shows or hides the rulers, now and at the next start. The diagram stays where it is. */
  setRulerVisible(visible: boolean): void {
    const before = this.getDiagramContainerOffset();
    qzSettings.setRulerOn(visible);
    qzSettings.save();
    if (!visible) this.ruler?.destroy();
    else if (!this.ruler) new qzDualRuler(this, this.editor.graph.view.unit);
    this.refresh();
    this.fireEvent(new qzEventObject('rulerVisibleChanged'));
    const after = this.getDiagramContainerOffset();
    // Makes up for the shift of the canvas: if its offset grows from 0 to 20, scrolling 20 further
    // moves the content back by as much.
    this.diagramContainer.scrollLeft += after.x - before.x;
    this.diagramContainer.scrollTop += after.y - before.y;
  },
});

type Rulers = typeof rulers;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Rulers {}
}
extend(EditorUi, rulers);

defineActions(({ ui }) => ({
  ruler: { isSelected: () => ui.ruler !== null, run: () => ui.setRulerVisible(ui.ruler === null) },
}));

atStart({
  name: 'rulers',
  run: ui => {
    const { editor } = ui;
    // A chromeless view starts without rulers even if the setting is on.
    if (!qzSettings.settings.isRulerOn || editor.isChromelessView()) return;
    new qzDualRuler(ui, editor.graph.view.unit);
    ui.refresh();
  },
});
