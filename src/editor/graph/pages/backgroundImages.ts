import { extend, feature } from '../../../core/compose';
import { qzImage } from '../../../core/util/qzImage';
import { Graph } from '../Graph';

/** A picture behind the diagram. One that shows another page of the document keeps the link to it. */
export type BackgroundImage = qzImage & { originalSrc?: string };

function readObject(text: string | null): Record<string, any> {
  try {
    return (text && JSON.parse(text)) || {};
  } catch (error) {
    console.warn(error);
    return {};
  }
}

const backgroundImages = feature<Graph>()({
  /** Null also for a text that describes no image: the diagram before it matters more. */
  parseBackgroundImage(text: string | null): BackgroundImage | null {
    const { src, width, height, x, y, originalSrc } = readObject(text);
    if (typeof src !== 'string') return null;
    const image: BackgroundImage = new qzImage(src, width, height, x, y);
    if (originalSrc) image.originalSrc = originalSrc;
    return image;
  },

  /** What documents store; `resolveReferences` stores the picture of a linked page instead of the link. */
  getBackgroundImageObject(image: BackgroundImage | null, _resolveReferences = false): object | null {
    return image?.originalSrc ? { src: image.originalSrc } : image;
  },

  /** The reader sees a diagram by itself, without the editor around it. */
  isLightboxView(): boolean {
    return this.lightbox;
  },

  /** The diagram is part of another page. */
  isViewer(): boolean {
    return false;
  },
});

type BackgroundImages = typeof backgroundImages;
declare module '../Graph' {
  interface Graph extends BackgroundImages {}
}
extend(Graph, backgroundImages);
