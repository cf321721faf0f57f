import { qzResources } from '../../core/util/qzResources';
import { parseColor } from '../../core/util/utils/parseColor';

/** The names of hues, with the degrees at which they end. */
const hues: [end: number, name: string][] = [
  [15, 'red'],
  [45, 'orange'],
  [68, 'yellow'],
  [160, 'green'],
  [195, 'turquoise'],
  [250, 'blue'],
  [295, 'purple'],
  [345, 'pink'],
  [360, 'red'],
];

function getHue(rgb: number[], chroma: number): number {
  const [red, green, blue] = rgb;
  const largest = Math.max(...rgb);
  if (largest === red) return (((green - blue) / chroma) * 60 + 360) % 360;
  return largest === green ? ((blue - red) / chroma) * 60 + 120 : ((red - green) / chroma) * 60 + 240;
}

/** What people call a colour, such as "light blue": its digits say nothing to those who don't see it. */
export function nameColor(color: string): string {
  const rgb = parseColor(color)?.slice(0, 3);
  if (!rgb) return color;
  const lightness = (Math.max(...rgb) + Math.min(...rgb)) / 510;
  if (lightness === 0 || lightness === 1) return qzResources.get(lightness ? 'white' : 'black');
  const chroma = Math.max(...rgb) - Math.min(...rgb);
  const saturation = chroma / 255 / (1 - Math.abs(2 * lightness - 1));
  const isGrey = chroma <= 20 || saturation < 0.2;
  const name = qzResources.get(isGrey ? 'grey' : hues.find(([end]) => getHue(rgb, chroma) <= end)![1]);
  if (lightness > 0.75) return qzResources.get('lightColor', [name.toLowerCase()]);
  return lightness < 0.42 ? qzResources.get('darkColor', [name.toLowerCase()]) : name;
}
