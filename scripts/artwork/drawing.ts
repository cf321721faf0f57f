import type { Drawing, Figure, PictureArtwork, StencilArtwork } from './artwork.ts';
import { createFigure } from './figures.ts';
import { chooseIcon, type Icon, readIcon } from './icons.ts';
import { measure, simplify, toStencilPath } from './outlines.ts';

/** The icon of a drawing that has none of its own and whose name tells nothing. */
const unknown = 'shape-outline';

const getName = (drawing: Drawing): string => (typeof drawing === 'string' ? drawing : drawing[0]);

const getIcon = (drawing: Drawing): Icon =>
  readIcon(typeof drawing === 'string' ? (chooseIcon(drawing) ?? unknown) : drawing[1]);

/** A stencil that fills its cell, four times as large as the icon. */
function createStencil(drawing: Drawing): string {
  const path = simplify(getIcon(drawing).path);
  const { x, y, width, height } = measure(path);
  path.translate(-x, -y).scale(4);
  const size = `w="${(width * 4).toFixed(2)}" h="${(height * 4).toFixed(2)}"`;
  const name = getName(drawing).replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return `<shape name="${name}" ${size} aspect="fixed" strokewidth="inherit"><background>${toStencilPath(path)}</background><foreground><fillstroke/></foreground></shape>`;
}

const createShape = (drawing: Drawing | Figure): string =>
  typeof drawing === 'object' && 'form' in drawing ? createFigure(drawing) : createStencil(drawing);

export function createStencilSet({ stencils, drawings }: StencilArtwork): string {
  const name = `qzgraph.${stencils.replaceAll('/', '.')}`;
  return `<shapes name="${name}">\n${Array.from(drawings, createShape).join('\n')}\n</shapes>\n`;
}

/** Of a colour like "#0078d4". */
const lighten = (colour: string): string =>
  colour.replace(/[0-9a-f]{2}/gi, part => {
    const value = Number.parseInt(part, 16);
    return Math.round(value + (255 - value) * 0.25)
      .toString(16)
      .padStart(2, '0');
  });

/** Lighter above, as on most icons of this kind. */
const gradient = (colour: string): string =>
  `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${lighten(colour)}"/><stop offset="1" stop-color="${colour}"/></linearGradient></defs>`;

export function createPicture({ colour, form = 'icon' }: PictureArtwork, drawing: Drawing): string {
  const icon = getIcon(drawing);
  const box = measure(simplify(icon.path));
  const fill = icon.colour ?? 'url(#g)';
  const open = (viewBox: string): string => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">`;
  const defs = icon.colour && form === 'icon' ? '' : gradient(icon.colour ?? colour);
  if (form === 'tile') {
    return `${open('0 0 40 40')}${defs}<rect width="40" height="40" rx="4" fill="url(#g)"/><path transform="translate(8 8)" fill="#fff" d="${icon.path}"/></svg>`;
  }
  const viewBox = [box.x, box.y, box.width, box.height].map(value => Number(value.toFixed(2))).join(' ');
  return `${open(viewBox)}${defs}<path fill="${fill}" d="${icon.path}"/></svg>`;
}
