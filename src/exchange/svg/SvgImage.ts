import { convertDocumentToPng, convertEmfToPng } from './emf';
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { CELL_ID, readNumber, SvgElement } from './SvgElement';
import { SVGStyle } from './style';

const getReference = (element: ISvgElement): string =>
  element.getAttribute('href') || element.getAttribute('xlink:href') || '';

/** Percent signs of texts that nobody has encoded stand for themselves. */
function decodeData(data: string): string {
  try {
    return decodeURIComponent(data);
  } catch {
    return data;
  }
}

/** A picture's data as styles hold it: a ";" would end the entry, and data without one is taken as Base64. */
function toStyleValue(uri: string): string {
  const comma = uri.indexOf(',');
  const [type, ...parameters] = uri.slice(0, comma).split(';');
  const data = uri.slice(comma + 1);
  if (parameters.at(-1) === 'base64') return `${type},${data.replace(/\s+/g, '')}`;
  let bytes = '';
  for (const byte of new TextEncoder().encode(decodeData(data))) bytes += String.fromCharCode(byte);
  return `${type},${btoa(bytes)}`;
}

/** Pictures keep their proportions in the box that they get, in drawings as in cells, unless they may be stretched. */
const getFit = (element: ISvgElement): string[] =>
  element.getAttribute('preserveAspectRatio')?.trim() === 'none' ? ['imageAspect=0'] : [];

/** A frame in the place of a picture that nobody can paint. */
const missingPicture = ['fillColor=none', 'strokeColor=#999999', 'dashed=1'];

export class SvgImage extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgImage {
    return new SvgImage(element, processedElements);
  }

  static isImage(element: ISvgElement): boolean {
    if (element.tagName.toLowerCase() === 'image') return true;
    const hasReference = element.getAttribute('href') !== null || element.getAttribute('xlink:href') !== null;
    return hasReference && element.getAttribute('width') !== null;
  }

  async convert(): Promise<KestleElement> {
    const { element } = this;
    const reference = getReference(element);
    if (!reference) return this.createDefaultElement();
    let image: string | null;
    try {
      image = await this.getImage(reference);
    } catch (error) {
      console.warn(`Не удалось обработать emf изображение ${reference}`, error);
      return this.createDefaultElement();
    }
    const style = image ? ['shape=image', 'aspect=fixed', ...getFit(element), `image=${image}`] : missingPicture;
    const ownStyle = new SVGStyle(element).getKestleStyles();
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      style: [...style, ownStyle].filter(Boolean).join(';'),
      xPx: readNumber(element, 'x'),
      yPx: readNumber(element, 'y'),
      widthPx: readNumber(element, 'width'),
      heightPx: readNumber(element, 'height'),
    };
    element.setAttribute(CELL_ID, cell.id);
    return cell;
  }

  /** Null for what can't be shown. */
  private async getImage(reference: string): Promise<string | null> {
    if (reference.startsWith('data:object/ole')) {
      const image = await convertDocumentToPng(reference.split(',')[1] ?? '');
      return image && `data:image/png,${image}`;
    }
    if (/^data:image\/(x-)?emf/.test(reference)) {
      return `data:image/png,${await convertEmfToPng(reference.split(',')[1] ?? '')}`;
    }
    return reference.startsWith('data:image/') ? toStyleValue(reference) : reference;
  }
}
