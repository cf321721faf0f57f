/*
 * Paints nothing: the answer is Color.NONE, whatever index or theme.
 */
import { Color } from './Color';
import type { FillStyle } from './FillStyle';

export class NoFillStyle implements FillStyle {
  applyStyle(): Color {
    return Color.NONE;
  }
}
