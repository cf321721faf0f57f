/*
 * Builds the buttons that align labels and the one that makes their text run upwards. A click on
 * an alignment button first updates the pressed states, then either changes the style of the cells
 * or, during rich text editing, aligns the text in the editor and reports the change. Turning the
 * text also rewrites the position and alignment of labels beside their cells, because those styles
 * mean different sides once the direction changes.
 */
import { extend, feature } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { changeStyles, fireStyleChanged } from '../../ui/styleChanges';
import { isMixed } from '../mixedValues';
import { getLabelPlace, getPlaceStyle, isInside, isUpright } from './labelPlaces';
import { TextFormatPanel } from './TextFormatPanel';

const alignments = ['left', 'center', 'right'];
const verticalAlignments = ['top', 'middle', 'bottom'];

const alignment = feature<TextFormatPanel>()({
  /** While a label is edited, its paragraphs are aligned, so there is nothing to align vertically. */
  createAlignmentButtons(): HTMLElement {
    const { style } = this.selection;
    const row = this.createRow();
    // A missing style counts as the fallback, so cells without "align" show "center" as pressed.
    // When the cells differ, no button of the group starts pressed.
    const toggle = (key: string, names: string[], fallback: string): HTMLElement =>
      this.createToggles(
        names.map(name => ({
          name,
          label: qzResources.get(name),
          isOn: !isMixed(this.editorUi, key, fallback) && (style[key] ?? fallback) === name,
          run: event => this.align(key, name, event),
        })),
      );
    row.append(toggle('align', alignments, 'center'));
    if (this.isRichText) {
      row.append(this.createScriptButtons());
      return row;
    }
    row.append(toggle('verticalAlign', verticalAlignments, 'middle'));
    row.append(this.createOrientationButton());
    return row;
  },

  /** Aligns the labels of the cells, or the paragraphs at the cursor; the buttons show it at once. */
  align(key: string, value: string, event: MouseEvent): void {
    const ui = this.editorUi;
    // The buttons of a group exclude each other. This also presses the clicked one again if it was
    // already on, because the click handler in createToggles has just released it.
    for (const name of key === 'align' ? alignments : verticalAlignments) this.setPressed(name, name === value);
    const { cellEditor } = ui.editor.graph;
    if (!this.isRichText) {
      ui.menus.createStyleChangeFunction([key], [value])();
      return;
    }
    cellEditor.alignText(value, event);
    fireStyleChanged(ui, [key], [value], [cellEditor.getEditingCell()]);
  },

  createOrientationButton(): HTMLElement {
    // Read once when the button is built: a click gives all cells the opposite of this state,
    // whatever direction each of them has.
    const upright = isUpright(this.selection.style);
    return this.createToggles([
      {
        name: 'verticalText',
        sprite: 'verticaltext',
        label: qzResources.get('verticalText'),
        isOn: upright,
        run: () => this.turnText(!upright),
      },
    ]);
  },

  /** Lets text run upwards or to the right again. A label beside its cell stays on that side. */
  turnText(upright: boolean): void {
    const { graph } = this.editorUi.editor;
    const cells = this.getCells();
    // One transaction holds the changes of all cells together.
    transaction(graph.model, () => {
      for (const cell of cells) {
        const style = graph.getCurrentCellStyle(cell);
        // The place must be read before "horizontal" changes, because the old direction decides
        // what the stored side means. A level label above its cell has verticalLabelPosition
        // "top"; turned upright it gets "bottom", with align "left" and verticalAlign "middle",
        // and is still seen above.
        const place = getLabelPlace(style);
        // Labels inside their cell keep their alignment, and cells that already run the wanted way
        // need no new place.
        if (isInside(place) || isUpright(style) === upright) continue;
        for (const [key, value] of Object.entries(getPlaceStyle(place, upright))) {
          graph.setCellStyles(key, value, [cell]);
        }
      }
      // This comes after the loop, which still needs the old direction. Level text needs no value,
      // as isUpright takes a missing one for level.
      changeStyles(this.editorUi, { horizontal: upright ? '0' : null }, cells);
    });
  },
});

type Alignment = typeof alignment;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends Alignment {}
}
extend(TextFormatPanel, alignment);
