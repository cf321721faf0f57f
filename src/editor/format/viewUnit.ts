import { qzConstants } from '../../core/util/qzConstants';
import type { qzGraph } from '../../core/view/qzGraph';

export interface ViewUnit {
  suffix: string;
  pixels: number;
  /** How lengths are shown, and how far one press of a stepper goes. */
  decimals: number;
  step: number;
}

const { POINTS, INCHES, MILLIMETERS, METERS, PIXELS_PER_INCH, PIXELS_PER_MM } = qzConstants;

const points: ViewUnit = { suffix: 'pt', pixels: 1, decimals: 2, step: 1 };
const units = new Map<number, ViewUnit>([
  [POINTS, points],
  [INCHES, { suffix: '"', pixels: PIXELS_PER_INCH, decimals: 3, step: 0.1 }],
  [MILLIMETERS, { suffix: 'mm', pixels: PIXELS_PER_MM, decimals: 2, step: 1 }],
  [METERS, { suffix: 'm', pixels: PIXELS_PER_MM * 1000, decimals: 4, step: 0.001 }],
]);

/** The unit in which fields show lengths. Another one than these has no suffix, and is shown in pixels. */
export const getViewUnit = ({ view }: qzGraph): ViewUnit => units.get(view.unit) ?? { ...points, suffix: '' };
