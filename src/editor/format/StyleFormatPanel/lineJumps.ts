/*
 * Adds the choice of how edges look where they cross, with a field for the size of the jumps
 * beside it. The select shows the style of the selection, follows the model, and writes jumpStyle
 * to the selected cells.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../../graph';
import { changeStyles } from '../../ui/styleChanges';
import { isMixed, showMixedChoice } from '../mixedValues';
import { StyleFormatPanel } from './StyleFormatPanel';

/**
 * These are both the values of the style key and the resource keys of their names.
 */
const jumpStyles = ['none', 'arc', 'gap', 'sharp', 'line'];

const lineJumps = feature<StyleFormatPanel>()({
  /** What edges do where they cross others. */
  addLineJumps(container: HTMLElement): HTMLElement {
    const ui = this.editorUi;
    const choices = jumpStyles.map(val => ({ val, dispName: qzResources.get(val) }));
    const select = this.createSelect(qzResources.get('lineJumps'), choices, 'none');
    const refresh = (): void => {
      // Read afresh on each call, because the selection's style may have changed since the select
      // was built.
      select.value = String(ui.getSelectionState().style.jumpStyle ?? 'none');
      showMixedChoice(select, isMixed(ui, 'jumpStyle', 'none'));
    };
    select.addEventListener('change', () => changeStyles(ui, { jumpStyle: select.value }, this.getCells()));
    // Keeps clicks on the select from reaching handlers on the elements around it.
    select.addEventListener('click', event => event.stopPropagation());
    this.followModel(refresh);
    refresh();

    const row = this.createRow(select);
    this.addStyleField(row, {
      key: 'jumpSize',
      label: qzResources.get('jumpSize'),
      defaultValue: Graph.defaultJumpSize,
      isLength: true,
    });
    container.append(this.createTitle(qzResources.get('lineJumps')), row);
    return container;
  },
});

type LineJumps = typeof lineJumps;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends LineJumps {}
}
extend(StyleFormatPanel, lineJumps);
