let context: { font: string; measureText(text: string): { width: number } } | null = null;

/** The width of a line of text in pixels. */
export function measureText(text: string, size: number, family = 'sans-serif', weight = 'normal'): number {
  context ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  context.font = `${weight} ${size}px ${family}`;
  return context.measureText(text).width;
}
