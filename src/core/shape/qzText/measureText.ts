import { qzConstants } from '../../util/qzConstants';

interface Font {
  size: number;
  family: string;
  fontStyle: number;
}

let context: CanvasRenderingContext2D | null = null;
let currentFont = '';

/** A surface with the font set. Unlike reading sizes from the page, measuring on it lays out nothing. */
const withFont = ({ size, family, fontStyle }: Font): CanvasRenderingContext2D => {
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
  return context;
};

/** The width of plain text in unscaled pixels; thousands of labels take a few milliseconds. */
export const measureTextWidth = (lines: string[], font: Font): number => {
  const surface = withFont(font);
  return Math.max(...lines.map(line => surface.measureText(line).width));
};

/** The heights above and below the baseline that pages give to a line of the font, in whole pixels. */
export const getFontMetrics = (font: Font): { ascent: number; descent: number } => {
  const metrics = withFont(font).measureText('x');
  return { ascent: Math.round(metrics.fontBoundingBoxAscent), descent: Math.round(metrics.fontBoundingBoxDescent) };
};
