import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { changeStyles } from '../../ui/styleChanges';
import { TextFormatPanel } from './TextFormatPanel';

const { TEXT_DIRECTION_AUTO, TEXT_DIRECTION_LTR, TEXT_DIRECTION_RTL } = qzConstants;
const { TEXT_DIRECTION_VERTICAL_LR, TEXT_DIRECTION_VERTICAL_RL } = qzConstants;

/** Where the label stands in or beside its cell. Beside it, the text leans against the cell. */
const positions = ['left', 'center', 'right'].flatMap(labelPosition =>
  ['top', 'middle', 'bottom'].map(verticalLabelPosition => ({ labelPosition, verticalLabelPosition })),
);
const opposites: Record<string, string> = {
  left: 'right',
  right: 'left',
  center: 'center',
  top: 'bottom',
  bottom: 'top',
  middle: 'middle',
};
const isInside = (position: (typeof positions)[number]): boolean =>
  position.labelPosition === 'center' && position.verticalLabelPosition === 'middle';
const order = (position: (typeof positions)[number]): number => (isInside(position) ? 0 : 1);
positions.sort((a, b) => order(a) - order(b));

const directions: [value: string, key: string][] = [
  ['', 'automatic'],
  [TEXT_DIRECTION_AUTO, 'byFirstLetter'],
  [TEXT_DIRECTION_LTR, 'leftToRight'],
  [TEXT_DIRECTION_RTL, 'rightToLeft'],
  [TEXT_DIRECTION_VERTICAL_LR, 'verticalLeftToRight'],
  [TEXT_DIRECTION_VERTICAL_RL, 'verticalRightToLeft'],
];

const labelOptions = feature<TextFormatPanel>()({
  addLabelOptions(container: HTMLElement): HTMLElement {
    const ui = this.editorUi;
    const { vertices, edges, html } = this.selection;
    const { shapeBackgroundColor, shapeForegroundColor } = ui.editor.graph;
    const background = qzResources.get('backgroundColor');
    const border = qzResources.get('borderColor');
    container.append(
      this.createCellColorOption(background, 'labelBackgroundColor', 'default', null, null, shapeBackgroundColor),
      this.createCellColorOption(border, 'labelBorderColor', 'default', null, null, shapeForegroundColor),
    );
    if (edges.length === 0) container.append(this.createPositionRow());
    container.append(this.createDirectionRow());
    if (vertices.length > 0 && edges.length === 0) {
      const wrap = qzResources.get('wordWrap');
      container.append(this.createCellOption(wrap, 'whiteSpace', null, 'wrap', 'null', null, null, true));
    }
    const action = ui.actions.get('formattedText');
    if (action) {
      const label = qzResources.get('formattedText');
      const option = this.createCellOption(label, 'html', '0', null, null, null, action, true);
      option.querySelector('input')!.checked = html;
      container.append(option);
    }
    return container;
  },

  createPositionRow(): HTMLElement {
    const { style } = this.selection;
    const label = qzResources.get('labelPosition');
    const choices = positions.map(position => ({
      val: `${position.labelPosition} ${position.verticalLabelPosition}`,
      dispName: qzResources.get(`label-${position.labelPosition}-${position.verticalLabelPosition}`),
    }));
    const present = `${style.labelPosition ?? 'center'} ${style.verticalLabelPosition ?? 'middle'}`;
    const select = this.createSelect(label, choices, present);
    select.addEventListener('change', () => {
      const [horizontal, vertical] = select.value.split(' ');
      const look = {
        labelPosition: horizontal === 'center' ? null : horizontal,
        verticalLabelPosition: vertical === 'middle' ? null : vertical,
        align: opposites[horizontal],
        verticalAlign: opposites[vertical],
      };
      changeStyles(this.editorUi, look, this.getCells());
    });
    return this.createLabelledRow(label, select);
  },

  createDirectionRow(): HTMLElement {
    const label = qzResources.get('writingDirection');
    const choices = directions.map(([val, key]) => ({ val, dispName: qzResources.get(key) }));
    const select = this.createSelect(label, choices, this.selection.style.textDirection ?? '');
    select.addEventListener('change', () =>
      changeStyles(this.editorUi, { textDirection: select.value || null }, this.getCells()),
    );
    return this.createLabelledRow(label, select);
  },

  createLabelledRow(label: string, control: HTMLElement): HTMLElement {
    const text = document.createElement('span');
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
