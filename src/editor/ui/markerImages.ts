/*
 * Offers small pictures of line ends as data URLs, looked up by name. The table gives the marker
 * and its filling for each name, and a getter per name has drawEdge paint it on first access. The
 * getter then replaces itself with the finished picture, so later reads return the same object.
 */
import { drawEdge } from './edgePictures';

const width = 36;
const height = 20;
/** Markers that are twice as high as others of their size. */
const large = new Set(['circle', 'circlePlus', 'halfCircle']);

/** The pictures of line ends by name: the marker, and whether it is filled. */
const markers = {
  classicMarkerImage: ['classic', false],
  classicFilledMarkerImage: ['classic', true],
  classicThinMarkerImage: ['classicThin', false],
  openFilledMarkerImage: ['open', true],
  openThinFilledMarkerImage: ['openThin', true],
  openAsyncFilledMarkerImage: ['openAsync', true],
  blockMarkerImage: ['block', false],
  blockFilledMarkerImage: ['block', true],
  blockThinMarkerImage: ['blockThin', false],
  blockThinFilledMarkerImage: ['blockThin', true],
  asyncMarkerImage: ['async', false],
  asyncFilledMarkerImage: ['async', true],
  ovalMarkerImage: ['oval', false],
  ovalFilledMarkerImage: ['oval', true],
  diamondMarkerImage: ['diamond', false],
  diamondFilledMarkerImage: ['diamond', true],
  diamondThinMarkerImage: ['diamondThin', false],
  diamondThinFilledMarkerImage: ['diamondThin', true],
  doubleBlockMarkerImage: ['doubleBlock', false],
  doubleBlockFilledMarkerImage: ['doubleBlock', true],
  boxMarkerImage: ['box', false],
  halfCircleMarkerImage: ['halfCircle', false],
  dashMarkerImage: ['dash', false],
  baseDashMarkerImage: ['baseDash', false],
  crossMarkerImage: ['cross', false],
  circleMarkerImage: ['circle', false],
  circlePlusMarkerImage: ['circlePlus', false],
  EROneMarkerImage: ['ERone', false],
  ERmandOneMarkerImage: ['ERmandOne', false],
  ERmanyMarkerImage: ['ERmany', false],
  ERoneToManyMarkerImage: ['ERoneToMany', false],
  ERzeroToOneMarkerImage: ['ERzeroToOne', false],
  ERzeroToManyMarkerImage: ['ERzeroToMany', false],
} satisfies Record<string, [marker: string, filled: boolean]>;

/**
 * Taken from the keys of the table, so a new entry there extends this type and gets its getter
 * from the loop below.
 */
export type MarkerImageName = keyof typeof markers;

/** Pictures of the start of an edge, for the format panel and menus. Each is drawn when it is first asked for. */
export const markerImages = {} as Record<MarkerImageName, { src: string; width: number; height: number }>;

// Getters put off the drawing, but going through the values of markerImages would draw all of them
// at once.
for (const [name, [marker, filled]] of Object.entries(markers)) {
  Object.defineProperty(markerImages, name, {
    configurable: true,
    enumerable: true,
    get() {
      const style = {
        startArrow: marker,
        startFill: filled ? '1' : '0',
        startSize: large.has(marker) ? 5 : 8,
        endArrow: 'none',
      };
      // The line runs from 6,10 to 36,10, at half the height, with the marker at its left end and
      // nothing at its right.
      const svg = drawEdge(width, height, style, `6,${height / 2} ${width},${height / 2}`);
      // The SVG has to be encoded because the "#" of its colours would otherwise begin the
      // fragment of the URL.
      const image = { src: `data:image/svg+xml,${encodeURIComponent(svg)}`, width, height };
      // Redefining works only because the getter was made configurable. Here "this" is
      // markerImages, on which the value takes the place of the getter.
      Object.defineProperty(this, name, { value: image, enumerable: true });
      return image;
    },
  });
}
