import type { Artwork, Drawing } from './artwork.ts';
import { googleIcons } from './googleIcons.ts';

/** "Cloud Pub/Sub" is "cloud_pub_sub". */
const stencils = new Map(
  Array.from(googleIcons, ([name, icon]) => [name.toLowerCase().replace(/[^a-z0-9]+/g, '_'), icon]),
);
const drawings: Drawing[] = [...stencils];

/** The icons on cards, for the expanded ones of imported documents under their older name. */
export const google: Artwork[] = [
  { stencils: 'gcp2', drawings },
  { stencils: 'gcp', drawings },
];
