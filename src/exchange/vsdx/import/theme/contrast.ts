import { Color } from './Color';

const white = new Color(255, 255, 255);

/**
 * A colour that is too close to the background gives way: on darker backgrounds to white, on light ones to the first of
 * the candidates that stand out most.
 */
export const moreContrast = (background: Color, color: Color, candidates: Color[]): Color => {
  const ground = background.toHsl().getLum();
  const difference = (other: Color): number => Math.abs(ground - other.toHsl().getLum());
  // What isn't painted needs no contrast.
  if (color === Color.NONE || difference(color) >= 0.1666) return color;
  if (ground <= 0.7292) return white;
  return candidates
    .filter(candidate => candidate !== Color.NONE)
    .reduce((best, candidate) => (difference(candidate) > difference(best) ? candidate : best));
};
