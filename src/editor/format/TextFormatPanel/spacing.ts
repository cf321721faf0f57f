/*
 * Builds the number fields for the spacing of labels: a general one and one for each side. A table
 * gives the style key, caption and place of each field, and addSpacing turns each of its rows into
 * a row of the panel with a caption for every field.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { TextFormatPanel } from './TextFormatPanel';

interface Side {
  key: string;
  /** Resource key of the caption. */
  label: string;
  /** From the line at which the fields end. */
  right: number;
  defaultValue?: number;
}

/**
 * Columns are 72 apart (16, 88, 160), so fields 50 wide leave a gap of 22. The top and bottom
 * fields share the middle column, at 88.
 */
const rows: Side[][] = [
  [
    { key: 'spacingTop', label: 'topDistance', right: 88 },
    { key: 'spacing', label: 'global', right: 16, defaultValue: 2 },
  ],
  [
    { key: 'spacingLeft', label: 'leftDistance', right: 160 },
    { key: 'spacingBottom', label: 'bottomDistance', right: 88 },
    { key: 'spacingRight', label: 'rightDistance', right: 16 },
  ],
];
/**
 * A caption is wider than its field but must stay below the 72 between columns, or neighbours
 * would overlap.
 */
const [FIELD, CAPTION] = [50, 66];

const spacing = feature<TextFormatPanel>()({
  /** The distance of labels from the sides of their cells. */
  addSpacing(container: HTMLElement): HTMLElement {
    for (const [i, sides] of rows.entries()) {
      // Only the first row carries the title of the section.
      const row = this.createRow(...(i === 0 ? [this.createTitle(qzResources.get('spacing'))] : []));
      row.classList.add('geCaptioned');
      for (const { key, label, right, defaultValue } of sides) {
        const caption = qzResources.get(label);
        // The negative minimum allows a label to be moved past the side of its cell.
        const field = { key, label: caption, right, defaultValue, min: -999, isLength: true, width: FIELD };
        this.addStyleField(row, field);
        // The caption begins 4 nearer the edge than its field: for the field at 16 it covers 12 to
        // 78, and the next one begins at 84.
        this.addLabel(row, caption, right - 4, CAPTION);
      }
      container.append(row);
    }
    return container;
  },
});

type Spacing = typeof spacing;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends Spacing {}
}
extend(TextFormatPanel, spacing);
