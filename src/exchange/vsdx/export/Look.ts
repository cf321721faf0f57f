import type { CanvasState } from '../../../core/canvas/CanvasState';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { parseColor } from '../../../core/util/utils/parseColor';
import { CONVERSION_FACTOR } from './names';
import type { CellValue } from './sheetElements';

type Cells = Record<string, CellValue>;

/** How one shape of a package is filled and lined: it has one look for all its figures. Null while no figure tells. */
export interface Look {
  fill: Cells | null;
  line: Cells | null;
}

export const noFill: Cells = { FillPattern: 0 };
export const noLine: Cells = { LinePattern: 0 };

/** Fill patterns that run from the first colour to the second. */
const gradientPatterns: Record<string, number> = {
  [qzConstants.DIRECTION_EAST]: 25,
  [qzConstants.DIRECTION_WEST]: 27,
  [qzConstants.DIRECTION_SOUTH]: 28,
  [qzConstants.DIRECTION_NORTH]: 30,
  [qzConstants.DIRECTION_RADIAL]: 40,
};

const linePatterns = { solid: 1, dashed: 2, dotted: 3, dashDot: 4 };

const toColor = (color: string | null | undefined): string | null => (color ? qzUtils.rgba2hex(color) : null);

function getLinePattern(dashed: boolean, dashPattern: string): number {
  if (!dashed) return linePatterns.solid;
  const lengths = dashPattern.trim().split(/\s+/).map(Number);
  if (lengths.length > 2) return linePatterns.dashDot;
  return lengths[0] <= 1 ? linePatterns.dotted : linePatterns.dashed;
}

/** Some programs show a gradient as solid wherever it is translucent, so the colour in its middle stands for it. */
export function getFill(state: CanvasState): Cells | null {
  const color = toColor(state.fillColor);
  if (!color) return null;
  const second = toColor(state.gradientColor);
  const opacity = state.alpha * state.fillAlpha;
  const opacities = [state.gradientFillAlpha, state.gradientAlpha].map(alpha => opacity * (second ? alpha : 1));
  const isGradient = !!second && opacities.every(alpha => alpha === 1);
  const middle = isGradient || !second ? color : mix([color, second], opacities);
  const transparency = 1 - (opacities[0] + opacities[1]) / 2;
  return {
    FillForegnd: middle,
    FillBkgnd: isGradient ? second : middle,
    FillPattern: transparency === 1 ? 0 : isGradient ? (gradientPatterns[state.gradientDirection ?? ''] ?? 28) : 1,
    FillForegndTrans: transparency,
    FillBkgndTrans: transparency,
  };
}

/** Each colour counts as much as is seen of it. */
function mix(colors: string[], opacities: number[]): string {
  const sum = opacities[0] + opacities[1] || 1;
  const [first, second] = colors.map(color => parseColor(color) ?? [0, 0, 0]);
  const parts = [0, 1, 2].map(i => Math.round((first[i] * opacities[0] + second[i] * opacities[1]) / sum));
  return toColor(`rgb(${parts.join()})`)!;
}

export function getLine(state: CanvasState): Cells | null {
  const color = toColor(state.strokeColor);
  if (!color) return null;
  const transparency = 1 - state.alpha * state.strokeAlpha;
  return {
    LineColor: color,
    LineWeight: state.strokeWidth / CONVERSION_FACTOR,
    // Some programs know no translucent lines.
    LinePattern: transparency === 1 ? 0 : getLinePattern(state.dashed, state.dashPattern),
    LineColorTrans: transparency,
  };
}

/**
 * A shadow that doesn't say where it falls lies right behind its shape, where nobody sees it. Some programs show none that
 * are transparent: for these, half of what makes a shadow pale is in its colour.
 */
export function getShadow(shape: qzShape): Cells {
  const { dx, dy, blur, color, opacity } = shape.getShadowStyle();
  const strength = Math.sqrt(opacity / 100);
  const rgb = (parseColor(color) ?? [0, 0, 0]).slice(0, 3).map(part => Math.round(255 - (255 - part) * strength));
  return {
    ...{ ShdwPattern: 1, ShdwForegnd: toColor(`rgb(${rgb.join()})`)!, ShdwForegndTrans: 1 - strength },
    ...{ ShapeShdwType: 1, ShapeShdwScaleFactor: 1, ShapeShdwBlur: blur / CONVERSION_FACTOR },
    ...{ ShapeShdwOffsetX: dx / CONVERSION_FACTOR, ShapeShdwOffsetY: -dy / CONVERSION_FACTOR },
  };
}

const isSame = (a: Cells | null, b: Cells | null): boolean =>
  !a || !b || Object.keys(a).every(name => a[name] === b[name]);

/** Whether a figure can belong to a shape with that look; what it doesn't use may be any. */
export const fits = (look: Look, figure: Look): boolean =>
  isSame(look.fill, figure.fill) && isSame(look.line, figure.line);
