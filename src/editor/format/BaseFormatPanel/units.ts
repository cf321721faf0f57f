import { extend, feature } from '../../../core/compose';
import { roundTo } from '../fieldTexts';
import { getViewUnit, type ViewUnit } from '../viewUnit';
import { BaseFormatPanel } from './BaseFormatPanel';

/** Lengths are pixels everywhere but in the fields of the panel, which show them in the unit of the view. */
const unitConversions = feature<BaseFormatPanel>()({
  getViewUnit(): ViewUnit {
    return getViewUnit(this.editorUi.editor.graph);
  },

  getUnit(prefix = ''): string {
    return prefix + this.getViewUnit().suffix;
  },

  fromUnit(value: number): number {
    return value * this.getViewUnit().pixels;
  },

  /** What is shown of a length; nothing for cells whose lengths differ. */
  inUnit(pixels: number | '' | null): number | '' {
    if (pixels === '' || pixels === null) return '';
    const { pixels: factor, decimals } = this.getViewUnit();
    return roundTo(Number(pixels) / factor, decimals);
  },

  isFloatUnit(): boolean {
    return this.getViewUnit().decimals > 0;
  },

  getUnitStep(): number {
    return this.getViewUnit().step;
  },

  /** A length as fields show it. */
  formatLength(pixels: number | '' | null): string {
    const value = this.inUnit(pixels);
    return value === '' ? '' : value + this.getUnit(' ');
  },
});

type UnitConversions = typeof unitConversions;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends UnitConversions {}
}
extend(BaseFormatPanel, unitConversions);
