import { parsePath } from './paths.ts';

/**
 * A symbol (see `Symbols`) as an SVG picture with black lines, of parts that are filled with colours or hold a text.
 */
export function drawPicture(symbol: string, scale: number): string {
  const [size, ...parts] = symbol.split(';').map(part => part.trim());
  const [w, h] = size.split('x').map(Number);
  const drawn = parts.map(part => {
    const text = /^"([^"]*)" (\S+) (\S+) (\S+)$/.exec(part);
    if (text) {
      const [, label, x, y, fontSize] = text;
      return `<text x="${x}" y="${y}" font-size="${fontSize}" font-family="Helvetica, Arial, sans-serif" text-anchor="middle" dominant-baseline="central">${label}</text>`;
    }
    const [, color, isPlain, path] = /^(#[\da-f]+)(!?)(.*)$/.exec(part) ?? [];
    if (!color) throw new Error(`Not a part of a picture: ${part}`);
    const d = parsePath(path)
      .map(([letter, ...values]) => letter + values.join(' '))
      .join('');
    return `<path d="${d}" fill="${color}" stroke="${isPlain ? 'none' : '#20272d'}" stroke-width="0.5"/>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w * scale}" height="${h * scale}" viewBox="0 0 ${w} ${h}">${drawn.join('')}</svg>`;
}
