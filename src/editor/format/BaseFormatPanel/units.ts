import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { roundTo } from '../fieldTexts';
import { BaseFormatPanel } from './BaseFormatPanel';

interface Unit {
  suffix: string;
  pixels: number;
  /** How lengths are shown, and how far one press of a stepper goes. */
  decimals: number;
  step: number;
}

const { POINTS, INCHES, MILLIMETERS, METERS, PIXELS_PER_INCH, PIXELS_PER_MM } = qzConstants;

const points: Unit = { suffix: 'pt', pixels: 1, decimals: 2, step: 1 };
const units = new Map<number, Unit>([
  [POINTS, points],
  [INCHES, { suffix: '"', pixels: PIXELS_PER_INCH, decimals: 3, step: 0.1 }],
  [MILLIMETERS, { suffix: 'mm', pixels: PIXELS_PER_MM, decimals: 2, step: 1 }],
  [METERS, { suffix: 'm', pixels: PIXELS_PER_MM * 1000, decimals: 4, step: 0.001 }],
]);

/** Lengths are pixels everywhere but in the fields of the panel, which show them in the unit of the view. */
const unitConversions = feature<BaseFormatPanel>()({
  /** Another unit than these has no suffix, and is shown in pixels. */
  getViewUnit(): Unit {
    return units.get(this.editorUi.editor.graph.view.unit) ?? { ...points, suffix: '' };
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
