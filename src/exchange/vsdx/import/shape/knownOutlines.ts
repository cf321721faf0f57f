const corners = ['0,0', '100,0', '100,100', '0,100'];

/** The ends of the commands of a path, in percent of the shape's size. */
const getStops = (xml: string): string[] =>
  [...xml.matchAll(/<(?:move|line|curve)\b[^>]*?x3?="([^"]*)" y3?="([^"]*)"\/>/g)].map(([, x, y]) => `${x},${y}`);

const isAround = (stops: string[], expected: string[]): boolean => {
  const start = expected.indexOf(stops[0]);
  const follows = (step: number): boolean =>
    stops.every((stop, i) => stop === expected[(start + step * i + 4 * i + 4) % 4]);
  return start >= 0 && stops.length >= 4 && stops.length <= 5 && (follows(1) || follows(-1));
};

const curve = /<curve x1="([^"]*)" y1="([^"]*)" x2="([^"]*)" y2="([^"]*)" x3="([^"]*)" y3="([^"]*)"\/>/g;

/** Curves all the way round the ellipse that fills the shape. */
function isEllipse(xml: string): boolean {
  const [start = ''] = getStops(xml);
  let [x, y] = start.split(',').map(Number);
  let turn = 0;
  const isOnEllipse = (left: number, top: number): boolean => Math.abs(Math.hypot(left - 50, top - 50) - 50) < 0.5;
  for (const [, ...values] of xml.matchAll(curve)) {
    const [x1, y1, x2, y2, x3, y3] = values.map(Number);
    const middle = [(x + 3 * (x1 + x2) + x3) / 8, (y + 3 * (y1 + y2) + y3) / 8] as const;
    if (!isOnEllipse(x3, y3) || !isOnEllipse(...middle)) return false;
    turn += Math.atan2((x - 50) * (y3 - 50) - (y - 50) * (x3 - 50), (x - 50) * (x3 - 50) + (y - 50) * (y3 - 50));
    [x, y] = [x3, y3];
  }
  return Math.abs(turn) > 2 * Math.PI - 0.1 && !xml.includes('<line');
}

/**
 * Finds the editor's own shape that looks like an outline, which users can change more easily. Null for figures that
 * only a stencil can draw.
 */
export function getKnownShape(xml: string): 'rectangle' | 'ellipse' | null {
  if (!/^<shape[^>]*><foreground><path[^>]*>(<(?:move|line|curve|close)\b[^>]*>)+<\/path><fillstroke\/>/.test(xml)) {
    return null;
  }
  if (['<path', '<move'].some(part => xml.indexOf(part) !== xml.lastIndexOf(part))) return null;
  if (xml.includes('<curve')) return isEllipse(xml) ? 'ellipse' : null;
  return isAround(getStops(xml), corners) ? 'rectangle' : null;
}
