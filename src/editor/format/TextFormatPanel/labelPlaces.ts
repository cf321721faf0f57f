import type { StyleMap } from '../../../core/types';

/** The side of its cell on which a label is seen. */
export interface LabelPlace {
  horizontal: string;
  vertical: string;
}

const opposites: Record<string, string> = {
  left: 'right',
  right: 'left',
  center: 'center',
  top: 'bottom',
  bottom: 'top',
  middle: 'middle',
};

/** Text that runs upwards begins at the bottom, and has its top on the left. */
const turnedAlign: Record<string, string> = { top: 'left', middle: 'center', bottom: 'right' };
const turnedVerticalAlign: Record<string, string> = { left: 'bottom', center: 'middle', right: 'top' };

export const isInside = ({ horizontal, vertical }: LabelPlace): boolean =>
  horizontal === 'center' && vertical === 'middle';

export const isUpright = (style: StyleMap): boolean => String(style.horizontal ?? '1') === '0';

/** In styles of text that runs upwards, "top" and "bottom" stand for the other side. */
const fromStyle = (vertical: string, upright: boolean): string => (upright ? opposites[vertical] : vertical);

export const getLabelPlace = (style: StyleMap): LabelPlace => ({
  horizontal: style.labelPosition ?? 'center',
  vertical: fromStyle(style.verticalLabelPosition ?? 'middle', isUpright(style)),
});

/** The style that puts a label there. Beside its cell, the text leans against the cell. */
export const getPlaceStyle = ({ horizontal, vertical }: LabelPlace, upright: boolean): StyleMap => ({
  labelPosition: horizontal === 'center' ? null : horizontal,
  verticalLabelPosition: vertical === 'middle' ? null : fromStyle(vertical, upright),
  align: upright ? turnedAlign[vertical] : opposites[horizontal],
  verticalAlign: upright ? turnedVerticalAlign[horizontal] : opposites[vertical],
});
