/*
 * Builds the options for whole labels: background and border colours, position, writing direction,
 * word wrap and formatted text. The kinds of cells selected decide which rows appear. The two
 * choice lists start from the selection's style, are marked when the cells differ, and write to
 * all cells on a change. Positions are shown as the side on which the label is seen, and
 * labelPlaces translates between that and the stored styles, which depend on whether the text runs
 * upwards.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { changeStyles } from '../../ui/styleChanges';
import { isMixed, showMixedChoice } from '../mixedValues';
import { getLabelPlace, getPlaceStyle, isInside, isUpright, type LabelPlace } from './labelPlaces';
import { TextFormatPanel } from './TextFormatPanel';

const { TEXT_DIRECTION_AUTO, TEXT_DIRECTION_LTR, TEXT_DIRECTION_RTL } = qzConstants;
const { TEXT_DIRECTION_VERTICAL_LR, TEXT_DIRECTION_VERTICAL_RL } = qzConstants;

/** Where a label can stand: first in its cell, then beside it. */
const places: LabelPlace[] = [
  { horizontal: 'center', vertical: 'middle' },
  ...['left', 'center', 'right']
    .flatMap(horizontal => ['top', 'middle', 'bottom'].map(vertical => ({ horizontal, vertical })))
    .filter(place => !isInside(place)),
];

/**
 * The empty value means that no direction is stored, which is a different choice from
 * TEXT_DIRECTION_AUTO.
 */
const directions: [value: string, key: string][] = [
  ['', 'property.Automatic'],
  [TEXT_DIRECTION_AUTO, 'byFirstLetter'],
  [TEXT_DIRECTION_LTR, 'leftToRight'],
  [TEXT_DIRECTION_RTL, 'rightToLeft'],
  [TEXT_DIRECTION_VERTICAL_LR, 'verticalLeftToRight'],
  [TEXT_DIRECTION_VERTICAL_RL, 'verticalRightToLeft'],
];

const labelOptions = feature<TextFormatPanel>()({
  addLabelOptions(container: HTMLElement): HTMLElement {
    const ui = this.editorUi;
    const { vertices, edges } = this.selection;
    const { shapeBackgroundColor, shapeForegroundColor } = ui.editor.graph;
    const background = qzResources.get('backgroundColor');
    const border = qzResources.get('borderColor');
    container.append(
      this.createCellColorOption(background, 'labelBackgroundColor', 'default', null, null, shapeBackgroundColor),
      this.createCellColorOption(border, 'labelBorderColor', 'default', null, null, shapeForegroundColor),
    );
    // A single edge in the selection is enough to leave out the position row.
    if (edges.length === 0) container.append(this.createPositionRow());
    container.append(this.createDirectionRow());
    // Word wrap is offered only for a selection of vertices without edges; with neither selected
    // it is left out too.
    if (vertices.length > 0 && edges.length === 0) {
      const wrap = qzResources.get('wordWrap');
      container.append(this.createCellOption(wrap, 'whiteSpace', null, 'wrap', 'null'));
    }
    // The option depends on the action being registered, and is left out otherwise.
    const action = ui.actions.get('formattedText');
    if (action) {
      const label = qzResources.get('formattedText');
      container.append(this.createCellOption(label, 'html', '0', null, null, null, action));
    }
    return container;
  },

  createPositionRow(): HTMLElement {
    const { style } = this.selection;
    const label = qzResources.get('labelPosition');
    // Both halves are joined by a space, as in "left top", and split again on a change, so neither
    // word may contain a space. There are nine choices: the inside of the cell and eight places
    // around it.
    const choices = places.map(({ horizontal, vertical }) => ({
      val: `${horizontal} ${vertical}`,
      dispName: qzResources.get(`label-${horizontal}-${vertical}`),
    }));
    // An upright label with verticalLabelPosition "top" is seen below its cell, so "center bottom"
    // is chosen for it.
    const present = getLabelPlace(style);
    const select = this.createSelect(label, choices, `${present.horizontal} ${present.vertical}`);
    const ui = this.editorUi;
    // The place consists of two styles, so a difference in either one makes the choice mixed.
    showMixedChoice(select, isMixed(ui, 'labelPosition', 'center') || isMixed(ui, 'verticalLabelPosition', 'middle'));
    select.addEventListener('change', () => {
      const [horizontal, vertical] = select.value.split(' ');
      // Alignment is set along with the position so that the text leans against the cell. For
      // level text "left top" gives align "right" and verticalAlign "bottom"; for upright text it
      // gives align "left", verticalAlign "bottom" and verticalLabelPosition "bottom". "center
      // middle" sets both positions to null. The direction comes from the selection's style and is
      // used for all cells.
      const place = getPlaceStyle({ horizontal, vertical }, isUpright(style));
      changeStyles(ui, place, this.getCells(), { keepsAccents: true });
    });
    return this.createLabelledRow(label, select);
  },

  createDirectionRow(): HTMLElement {
    const label = qzResources.get('writingDirection');
    const choices = directions.map(([val, key]) => ({ val, dispName: qzResources.get(key) }));
    // A missing direction becomes the empty value, which selects the first entry.
    const select = this.createSelect(label, choices, this.selection.style.textDirection ?? '');
    showMixedChoice(select, isMixed(this.editorUi, 'textDirection', ''));
    // The empty value is turned into null here, so that choosing the first entry stores no
    // direction.
    select.addEventListener('change', () =>
      changeStyles(this.editorUi, { textDirection: select.value || null }, this.getCells()),
    );
    return this.createLabelledRow(label, select);
  },

  createLabelledRow(label: string, control: HTMLElement): HTMLElement {
    const text = document.createElement('span');
    // The title shows the caption as a tooltip, which helps when the row is too narrow for it.
    text.textContent = text.title = label;
    const row = this.createRow(text, control);
    row.classList.add('geLabelledRow');
    return row;
  },
});

type LabelOptions = typeof labelOptions;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends LabelOptions {}
}
extend(TextFormatPanel, labelOptions);
