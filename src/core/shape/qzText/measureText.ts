import { qzConstants } from '../../util/qzConstants';

interface Font {
  size: number;
  family: string;
  fontStyle: number;
}

let context: CanvasRenderingContext2D | null = null;
let currentFont = '';

/**
 * The width of plain text in unscaled pixels. Unlike reading a size from the page this lays out nothing,
 * so thousands of labels are measured in a few milliseconds.
 */
export const measureTextWidth = (lines: string[], { size, family, fontStyle }: Font): number => {
  context ??= document.createElement('canvas').getContext('2d')!;
  const style = fontStyle & qzConstants.FONT_ITALIC ? 'italic ' : '';
  const weight = fontStyle & qzConstants.FONT_BOLD ? 'bold ' : '';
  const font = `${style}${weight}${size}px ${family}`;
  if (font !== currentFont) {
    // A family that isn't valid CSS would leave the previous font in place.
    context.font = `${style}${weight}${size}px sans-serif`;
    context.font = font;
    currentFont = font;
  }
  return Math.max(...lines.map(line => context!.measureText(line).width));
};
