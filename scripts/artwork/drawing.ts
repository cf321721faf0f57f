/*
 * Writes a stencil set as XML text. createStencilSet passes each drawing to createShape, which
 * leaves figures to createFigure and has createStencil trace plain icons. An icon is read,
 * simplified, measured, moved to the origin and enlarged, in that order, before its path is
 * written.
 */
import type { Drawing, Figure, StencilArtwork } from './artwork.ts';
import { createFigure } from './figures.ts';
import { getIconName, readIcon } from './icons.ts';
import { measure, simplify, toStencilPath } from './outlines.ts';

/**
 * A drawing is either a plain string, which is then its own name, or a pair that starts with the
 * name.
 */
const getName = (drawing: Drawing): string => (typeof drawing === 'string' ? drawing : drawing[0]);

/** A stencil that fills its cell, four times as large as the icon. */
function createStencil(drawing: Drawing): string {
  const path = simplify(readIcon(getIconName(drawing)).path);
  // Measured before the path is enlarged, so the size below has to be multiplied by the same
  // factor.
  const { x, y, width, height } = measure(path);
  // Both calls change the path in place. Moving comes first because x and y are in the units of
  // the icon: a box 20 wide that starts at 2 then runs from 0 to 80.
  path.translate(-x, -y).scale(4);
  const size = `w="${(width * 4).toFixed(2)}" h="${(height * 4).toFixed(2)}"`;
  // The ampersand has to be replaced first, or those that the escaped quotes bring in would be
  // escaped again.
  const name = getName(drawing).replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return `<shape name="${name}" ${size} aspect="fixed" strokewidth="inherit"><background>${toStencilPath(path)}</background><foreground><fillstroke/></foreground></shape>`;
}

/**
 * A pair is an object too, so only the form property tells a figure apart. The typeof test has to
 * come first, since the in operator throws on a string.
 */
const createShape = (drawing: Drawing | Figure): string =>
  typeof drawing === 'object' && 'form' in drawing ? createFigure(drawing) : createStencil(drawing);

export function createStencilSet({ stencils, drawings }: StencilArtwork): string {
  // Slashes in the path become dots, so cisco/routers is named qzgraph.cisco.routers.
  const name = `qzgraph.${stencils.replaceAll('/', '.')}`;
  // Array.from accepts any iterable, so the drawings may be an array or a Map, and their order is
  // the order of the shapes.
  return `<shapes name="${name}">\n${Array.from(drawings, createShape).join('\n')}\n</shapes>\n`;
}
