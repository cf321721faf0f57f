import { toStencilName } from '../../src/palettes/parts/stencilNames.ts';
import type { Artwork, Drawing } from './artwork.ts';
import { googleIcons } from './googleIcons.ts';

const drawings = Array.from(googleIcons, ([name, icon]): Drawing => [toStencilName(name), icon]);

/** The icons on cards, for the expanded ones of imported documents under their older name. */
export const google: Artwork[] = [
  { stencils: 'gcp2', drawings },
  { stencils: 'gcp', drawings },
];
