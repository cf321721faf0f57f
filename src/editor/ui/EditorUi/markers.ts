import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { type MarkerImageName, markerImages } from '../markerImages';
import { EditorUi } from './EditorUi';

/** The picture of each line end that isn't filled, and of the filled one where it differs. */
const images: Record<string, [open: MarkerImageName, filled?: MarkerImageName]> = {
  classic: ['classicMarkerImage', 'classicFilledMarkerImage'],
  classicThin: ['classicThinMarkerImage', 'openThinFilledMarkerImage'],
  open: ['openFilledMarkerImage'],
  openThin: ['openThinFilledMarkerImage'],
  block: ['blockMarkerImage', 'blockFilledMarkerImage'],
  blockThin: ['blockThinMarkerImage', 'blockThinFilledMarkerImage'],
  oval: ['ovalMarkerImage', 'ovalFilledMarkerImage'],
  diamond: ['diamondMarkerImage', 'diamondFilledMarkerImage'],
  diamondThin: ['diamondThinMarkerImage', 'diamondThinFilledMarkerImage'],
  doubleBlock: ['doubleBlockMarkerImage', 'doubleBlockFilledMarkerImage'],
  box: ['boxMarkerImage'],
  halfCircle: ['halfCircleMarkerImage'],
  openAsync: ['openAsyncFilledMarkerImage'],
  async: ['asyncMarkerImage', 'asyncFilledMarkerImage'],
  dash: ['dashMarkerImage'],
  baseDash: ['baseDashMarkerImage'],
  cross: ['crossMarkerImage'],
  circle: ['circleMarkerImage'],
  circlePlus: ['circlePlusMarkerImage'],
  ERone: ['EROneMarkerImage'],
  ERmandOne: ['ERmandOneMarkerImage'],
  ERmany: ['ERmanyMarkerImage'],
  ERoneToMany: ['ERoneToManyMarkerImage'],
  ERzeroToOne: ['ERzeroToOneMarkerImage'],
  ERzeroToMany: ['ERzeroToManyMarkerImage'],
};

const markers = feature<EditorUi>()({
  /** The address of the picture of a line end at the start of an edge, or null. `fill` is "1" for filled ones. */
  getImageForMarker(marker: string | null | undefined, fill?: string | null): string | null {
    if (!marker || !Object.hasOwn(images, marker)) return null;
    const [open, filled] = images[marker];
    return markerImages[(String(fill) === '1' && filled) || open].src;
  },

  /** Fills an element with the picture of a line end; `prefix` is "start" or "end". */
  updateCssForMarker(
    markerDiv: HTMLElement,
    prefix: string,
    shape: string | null | undefined,
    marker: string | null | undefined,
    fill?: string | null,
  ): void {
    Object.assign(markerDiv.style, { display: 'inline-flex', alignItems: 'center', justifyContent: 'center' });
    markerDiv.replaceChildren();
    const hasMarker = !!marker && marker !== 'none';
    const image = this.getImageForMarker(marker, fill);
    if (shape === 'flexArrow') {
      markerDiv.className = `geSprite geSprite-${hasMarker ? `${prefix}blocktrans` : 'noarrow'}`;
    } else if (image) {
      markerDiv.className = '';
      const picture = document.createElement('img');
      picture.className = 'geAdaptiveAsset';
      picture.src = image;
      picture.alt = '';
      if (prefix === 'end') picture.style.transform = 'scaleX(-1)';
      markerDiv.append(picture);
    } else {
      markerDiv.className = 'geSprite geSprite-noarrow';
      markerDiv.textContent = qzResources.get('none');
      // The text takes the place of the sprite
      Object.assign(markerDiv.style, { backgroundImage: 'none', fontSize: '11px', filter: 'none' });
    }
  },
});

type Markers = typeof markers;
declare module './EditorUi' {
  interface EditorUi extends Markers {}
}
extend(EditorUi, markers);
