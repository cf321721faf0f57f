import { qzConstants } from './qzConstants';

export interface Font {
  size: number;
  family: string;
  fontStyle: number;
}

/** Scripts whose letters are as wide in a word as alone. */
const SIMPLE_TEXT = /^[\u0020-\u007e\u00a0-\u024f\u0370-\u052f\u2010-\u2026]*$/;

/** Texts are measured on a surface of their own: reading sizes from the page would lay it out. */
let surface: CanvasRenderingContext2D | null = null;
let currentFont = '';

/** Widths of letters by font: measuring each text anew would be a quarter of the work of showing a label. */
const letterWidths = new Map<string, Map<string, number>>();

const createSurface = (): CanvasRenderingContext2D => {
  document.fonts?.addEventListener('loadingdone', () => letterWidths.clear());
  const context = document.createElement('canvas').getContext('2d')!;
  // Words would be measured each by itself otherwise, without the kerning at the blanks between them.
  context.textRendering = 'optimizeLegibility';
  return context;
};

const useFont = ({ size, family, fontStyle }: Font): CanvasRenderingContext2D => {
  surface ??= createSurface();
  const style = fontStyle & qzConstants.FONT_ITALIC ? 'italic ' : '';
  const weight = fontStyle & qzConstants.FONT_BOLD ? 'bold ' : '';
  const font = `${style}${weight}${size}px ${family}`;
  if (font !== currentFont) {
    // A family that isn't valid CSS would leave the previous font in place.
    surface.font = `${style}${weight}${size}px sans-serif`;
    surface.font = font;
    currentFont = font;
  }
  return surface;
};

/** The width of plain text in unscaled pixels, up to the kerning. */
export const measureTextWidth = (lines: string[], font: Font): number => {
  const context = useFont(font);
  const widths = letterWidths.get(currentFont) ?? new Map<string, number>();
  letterWidths.set(currentFont, widths);
  const measureLetter = (letter: string): number => {
    const width = widths.get(letter) ?? context.measureText(letter).width;
    widths.set(letter, width);
    return width;
  };
  const measureLine = (line: string): number => {
    if (!SIMPLE_TEXT.test(line)) return context.measureText(line).width;
    let width = 0;
    for (const letter of line) width += measureLetter(letter);
    return width;
  };
  return Math.max(...lines.map(measureLine));
};

/** The width that pages give to a line of plain text, in unscaled pixels. */
export const measureLineWidth = (line: string, font: Font): number => useFont(font).measureText(line).width;

/** The heights above and below the baseline that pages give to a line of the font, in whole pixels. */
export const getFontMetrics = (font: Font): { ascent: number; descent: number } => {
  const metrics = useFont(font).measureText('x');
  return { ascent: Math.round(metrics.fontBoundingBoxAscent), descent: Math.round(metrics.fontBoundingBoxDescent) };
};
