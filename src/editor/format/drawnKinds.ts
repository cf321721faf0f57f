import type { StyleMap } from '../../core/types';
import { isLabelOutside } from '../graph/styles/readableColors';

/** What has no line is drawn by its fill. The labels of icons stand beside them. */
export const drawnKinds = ['outlined', 'flat', 'icon'] as const;
export type DrawnKind = (typeof drawnKinds)[number];

export function getDrawnKind(style: StyleMap): DrawnKind {
  if (style['strokeColor'] || !style['fillColor']) return 'outlined';
  return isLabelOutside(style) ? 'icon' : 'flat';
}

/** What draws an icon where no colour is given: it is seen in windows of both kinds. */
export const ICON_COLOR = '#000000';
