type Rgba = [red: number, green: number, blue: number, alpha: number];

const known = new Map<string, Rgba | null>();
let context: CanvasRenderingContext2D | null = null;

/** The parts of a CSS colour (0 to 255, alpha 0 to 1), or null for a text that is none. */
export function parseColor(color: unknown): Rgba | null {
  if (typeof color !== 'string' || color === '') return null;
  let parts = known.get(color);
  if (parts === undefined) {
    parts = read(color);
    known.set(color, parts);
  }
  return parts;
}

/** A canvas ignores what is no colour. It writes most colours in one of two forms, and paints the others too. */
function read(color: string): Rgba | null {
  context ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  const written = ['#000000', '#ffffff'].map(previous => {
    context!.fillStyle = previous;
    context!.fillStyle = color;
    return context!.fillStyle;
  });
  const [text, other] = written;
  if (text !== other) return null;
  if (text.startsWith('#')) {
    return [1, 3, 5].map(i => Number.parseInt(text.slice(i, i + 2), 16)).concat(1) as Rgba;
  }
  if (text.startsWith('rgba')) return text.match(/[\d.]+/g)!.map(Number) as Rgba;
  context.clearRect(0, 0, 1, 1);
  context.fillRect(0, 0, 1, 1);
  const [red, green, blue, alpha] = context.getImageData(0, 0, 1, 1).data;
  return [red, green, blue, alpha / 255];
}
