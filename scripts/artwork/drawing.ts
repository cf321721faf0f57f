import svgpath from 'svgpath';
import type { Drawing, PictureArtwork, StencilArtwork } from './artwork.ts';
import { chooseIcon, type Icon, readIcon } from './icons.ts';

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The icon of a drawing that has none of its own and whose name tells nothing. */
const unknown = 'shape-outline';

const getName = (drawing: Drawing): string => (typeof drawing === 'string' ? drawing : drawing[0]);

const getIcon = (drawing: Drawing): Icon =>
  readIcon(typeof drawing === 'string' ? (chooseIcon(drawing) ?? unknown) : drawing[1]);

/** Only lines and cubic curves, with absolute coordinates. */
const simplify = (path: string): InstanceType<typeof svgpath> => svgpath(path).abs().unshort().unarc();

/** The area that the path covers. Curves are measured at a few points. */
function measure(path: InstanceType<typeof svgpath>): Box {
  const xs: number[] = [];
  const ys: number[] = [];
  path.iterate(([command, ...values], _index, x, y) => {
    const numbers = values as number[];
    if (command === 'H') xs.push(numbers[0]);
    else if (command === 'V') ys.push(numbers[0]);
    else if (command === 'C' || command === 'Q') {
      const points = [x, y, ...numbers];
      for (let step = 1; step <= 8; step++) {
        xs.push(
          getCurvePoint(
            points.filter((_value, index) => index % 2 === 0),
            step / 8,
          ),
        );
        ys.push(
          getCurvePoint(
            points.filter((_value, index) => index % 2 === 1),
            step / 8,
          ),
        );
      }
    } else if (command !== 'Z') {
      xs.push(numbers[0]);
      ys.push(numbers[1]);
    }
  });
  const left = Math.min(...xs);
  const top = Math.min(...ys);
  return { x: left, y: top, width: Math.max(...xs) - left, height: Math.max(...ys) - top };
}

/** Of a curve with any number of control values. */
const getCurvePoint = (values: number[], position: number): number =>
  values.length === 1
    ? values[0]
    : getCurvePoint(
        values.slice(1).map((value, index) => values[index] + (value - values[index]) * position),
        position,
      );

const steps: Record<string, (values: (number | string)[]) => string> = {
  M: ([x, y]) => `<move x="${x}" y="${y}"/>`,
  L: ([x, y]) => `<line x="${x}" y="${y}"/>`,
  Q: ([x1, y1, x2, y2]) => `<quad x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"/>`,
  C: ([x1, y1, x2, y2, x3, y3]) => `<curve x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" x3="${x3}" y3="${y3}"/>`,
  Z: () => '<close/>',
};

/** A stencil that fills its cell, four times as large as the icon. */
function createStencil(drawing: Drawing): string {
  const path = simplify(getIcon(drawing).path);
  const { x, y, width, height } = measure(path);
  path.translate(-x, -y).scale(4).round(2);
  const drawn: string[] = [];
  path.iterate(([command, ...values], _index, currentX, currentY) => {
    if (command === 'H') drawn.push(steps.L([values[0] as number, currentY]));
    else if (command === 'V') drawn.push(steps.L([currentX, values[0] as number]));
    else drawn.push(steps[command](values as number[]));
  });
  const size = `w="${(width * 4).toFixed(2)}" h="${(height * 4).toFixed(2)}"`;
  const name = getName(drawing).replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return `<shape name="${name}" ${size} aspect="fixed" strokewidth="inherit"><background><path>${drawn.join('')}</path></background><foreground><fillstroke/></foreground></shape>`;
}

export function createStencilSet({ stencils, drawings }: StencilArtwork): string {
  const name = `qzgraph.${stencils.replaceAll('/', '.')}`;
  return `<shapes name="${name}">\n${Array.from(drawings, createStencil).join('\n')}\n</shapes>\n`;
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
