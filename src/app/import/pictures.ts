import { defaults, extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { toStyleAddress } from '../../editor/ui/toStyleAddress';

/** What pictures without a size of their own get, such as some SVG files. */
const defaultSide = 120;
/** How much smaller each further try makes a picture that is still too long. */
const shrinkage = 1.5;

type Resized = (data: string, width: number, height: number) => void;

/** The picture as a PNG of the given size; null where it can't be drawn, or shows nothing. */
function paint(image: HTMLImageElement, width: number, height: number): string | null {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const blank = canvas.toDataURL();
  try {
    canvas.getContext('2d')!.drawImage(image, 0, 0, width, height);
    const data = canvas.toDataURL();
    return data === blank ? null : data;
  } catch {
    return null;
  }
}

/** Pictures are stored inside of documents, so their size counts. */
const pictures = feature<EditorUi>()({
  loadImage(uri: string, onload: (image: HTMLImageElement) => void, onerror?: ((error: unknown) => void) | null): void {
    try {
      const image = new Image();
      image.onload = () => {
        image.width ||= defaultSide;
        image.height ||= defaultSide;
        onload(image);
      };
      if (onerror) image.onerror = onerror;
      image.src = uri;
    } catch (error) {
      if (!onerror) throw error;
      onerror(error);
    }
  },

  /** A data URI as it can stand in a style; other addresses stay as they are. */
  convertDataUri(uri: string): string {
    return uri.startsWith('data:') ? toStyleAddress(uri) : uri;
  },

  isResampleImageSize(size: number, threshold?: number | null): boolean {
    return size > (threshold ?? this.resampleThreshold);
  },

  /**
   * Gives the picture with fewer pixels, if it is large and that makes its data shorter; else as it was. The size that
   * comes with it is that of the data.
   */
  resizeImage(
    image: HTMLImageElement,
    data: string,
    fn: Resized,
    enabled: boolean,
    maxSize?: number | null,
    threshold?: number | null,
    fileSize?: number | null,
  ): void {
    const [width, height] = [Math.max(1, image.width), Math.max(1, image.height)];
    if (!enabled || !this.isResampleImageSize(fileSize ?? data.length, threshold)) {
      fn(data, width, height);
      return;
    }
    let current = data;
    let size: [number, number] = [width, height];
    for (let side = maxSize ?? this.maxImageSize; ; side /= shrinkage) {
      const factor = Math.max(width / side, height / side);
      const tried: [number, number] = [
        Math.max(1, Math.round(width / factor)),
        Math.max(1, Math.round(height / factor)),
      ];
      const smaller = factor > 1 ? paint(image, ...tried) : null;
      const isAccepted = smaller !== null && smaller.length < current.length;
      if (isAccepted) [current, size] = [smaller, tried];
      if (!isAccepted || side <= this.maxImageSize / 2 || current.length <= this.maxImageBytes) break;
    }
    fn(current, ...size);
  },
});

type Pictures = typeof pictures;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Pictures {
    /** The longest side that an inserted picture gets; a page is about as wide. */
    maxImageSize: number;
    /** The longest data URI that is inserted, in characters. */
    maxImageBytes: number;
    /** Larger files are worth being made smaller, in bytes. */
    resampleThreshold: number;
  }
}
extend(EditorUi, pictures);
defaults(EditorUi, { maxImageSize: 800, maxImageBytes: 10_000_000, resampleThreshold: 200_000 });
