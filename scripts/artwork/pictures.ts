import type { Drawing, Picture, PictureArtwork } from './artwork.ts';
import { readRow } from './faces.ts';
import { getIconName, readIcon } from './icons.ts';
import { measure, type Outline, simplify } from './outlines.ts';

/** The longer side of a picture. */
const SIDE = 64;
/** How far an icon may lose its proportions to fill the picture. */
const STRETCH = 1.12;
/** The side of the small icon in the corner, as a part of the picture's shorter side. */
const BADGE = 0.5;
/** Around the small icon. */
const GAP = 2.5;

interface Part {
  path: Outline;
  /** The colour of the brand, if the icon is one. */
  colour?: string;
  width: number;
  height: number;
}

/** The colour of a brand, if it can be seen on dark pages, too. */
function getBrandColour(icon: string): string | undefined {
  const { colour } = readIcon(icon);
  const parts = colour?.match(/[0-9a-f]{2}/gi) ?? [];
  return parts.some(part => Number.parseInt(part, 16) >= 80) ? colour : undefined;
}

/** Icons that fill the area; the gap that is left lies to their right or below them. */
function fitInto(icons: string, width: number, height: number): Part {
  const row = readRow(icons);
  const [x, y] = [width / row.width, height / row.height];
  const limit = Math.min(x, y) * STRETCH;
  const scales = [Math.min(x, limit), Math.min(y, limit)] as const;
  return {
    path: simplify(row.path).scale(...scales),
    colour: getBrandColour(icons.split(' ')[0]),
    width: row.width * scales[0],
    height: row.height * scales[1],
  };
}

const round = (value: number): number => Number(value.toFixed(2));
const draw = (part: Part, x: number, y: number): string => part.path.translate(x, y).round(1).toString();

/** A lighter shade of a colour like "#0078d4". */
const lighten = (colour: string): string =>
  colour.replace(/[0-9a-f]{2}/gi, part => {
    const value = Number.parseInt(part, 16);
    return Math.round(value + (255 - value) * 0.25)
      .toString(16)
      .padStart(2, '0');
  });

/** Lighter above, as on most icons of this kind. */
const createShade = (id: string): string =>
  `<linearGradient id="${id}" x2="0" y2="1"><stop class="${id}1"/><stop offset="1" class="${id}2"/></linearGradient>`;

/** Colours are rules of a style sheet, which the format panel can change. */
function paint(id: string, colour: string, isFlat: boolean): { rules: string; defs: string } {
  if (isFlat) return { rules: `.${id}{fill:${colour}}`, defs: '' };
  return {
    rules: `.${id}{fill:url(#${id})}.${id}1{stop-color:${lighten(colour)}}.${id}2{stop-color:${colour}}`,
    defs: createShade(id),
  };
}

/** Without a size, a picture has the proportions of its icon. */
export function toPicture(drawing: Drawing | Picture): Picture {
  if (typeof drawing === 'object' && 'size' in drawing) return drawing;
  const icon = getIconName(drawing);
  const { width, height } = measure(simplify(readIcon(icon).path));
  return { name: typeof drawing === 'string' ? drawing : drawing[0], icon, size: [width, height] };
}

export function createPicture(artwork: PictureArtwork, picture: Picture): string {
  const { icon, size, colour = artwork.colour } = picture;
  const { accent = colour, form = 'icon' } = artwork;
  const scale = SIDE / Math.max(...size);
  const isOnTile = form === 'tile' || form === 'disc';
  const [width, height] = isOnTile ? [SIDE, SIDE] : [round(size[0] * scale), round(size[1] * scale)];
  const open = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">`;
  const [main, small] = icon.split('/');

  if (isOnTile) {
    const [share, radius] = form === 'disc' ? [0.52, SIDE / 2] : [0.6, 6];
    const part = fitInto(main, width * share, height * share);
    const front = draw(part, (width - part.width) / 2, (height - part.height) / 2);
    const { rules, defs } = paint('a', part.colour ?? colour, false);
    return `${open}<style>${rules}.b{fill:#fff}</style>${defs}<rect class="a" width="${width}" height="${height}" rx="${radius}"/><path class="b" d="${front}"/></svg>`;
  }

  const isFlat = form === 'flat';
  if (!small) {
    const part = fitInto(main, width, height);
    const { rules, defs } = paint('a', part.colour ?? colour, isFlat || part.colour !== undefined);
    const path = draw(part, (width - part.width) / 2, (height - part.height) / 2);
    return `${open}<style>${rules}</style>${defs}<path class="a" d="${path}"/></svg>`;
  }

  // The small icon hangs over the corner of the large one, which ends around it
  const side = Math.min(width, height) * BADGE;
  const badge = fitInto(small, side, side);
  const part = fitInto(main, width - side * 0.3, height - side * 0.25);
  const total = part.width + side * 0.3;
  const left = (width - total) / 2;
  const front = draw(badge, left + total - badge.width, height - badge.height);
  const back = draw(part, left, (height - side * 0.25 - part.height) / 2);
  const colours = [
    paint('a', part.colour ?? colour, isFlat || part.colour !== undefined),
    paint('b', badge.colour ?? accent, true),
  ];
  const hole = `<mask id="m"><path fill="#fff" d="M0 0H${width}V${height}H0Z"/><path stroke="#000" stroke-width="${2 * GAP}" stroke-linejoin="round" d="${front}"/></mask>`;
  return (
    `${open}<style>${colours.map(({ rules }) => rules).join('')}</style>${colours.map(({ defs }) => defs).join('')}${hole}` +
    `<path class="a" mask="url(#m)" d="${back}"/><path class="b" d="${front}"/></svg>`
  );
}
