/*
 * Makes PNG thumbnails as Base64 without the data URI prefix, from a given picture, the page on
 * view or a small built-in drawing. Each way ends with a canvas that goes through `toThumbnail`,
 * so the encoding is the same for all three. The built-in drawing is kept in a module variable
 * after its first use; the other two are drawn anew on each call.
 */
import type { App } from '../../App/App';
import { drawCanvas } from '../../formats/pictures/canvasExport';

export interface Thumbnail {
  image: string;
  mimeType: string;
}

export const thumbnailWidth = 1000;
const mimeType = 'image/png';
const placeholderWidth = 400;

/** The service wants Base64 that is safe in addresses. */
const toThumbnail = (canvas: HTMLCanvasElement): Thumbnail => {
  const uri = canvas.toDataURL(mimeType);
  // What follows the comma is the Base64 itself: `data:image/png;base64,AB+/` gives `AB+/`, which
  // turns into `AB-_` below.
  const base64 = uri.slice(uri.indexOf(',') + 1);
  return { image: base64.replace(/\+/g, '-').replace(/\//g, '_'), mimeType };
};

function createCanvas(width: number, height: number): [HTMLCanvasElement, CanvasRenderingContext2D] {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  return [canvas, canvas.getContext('2d')!];
}

/** Scales a picture, given as Base64. */
export async function createPictureThumbnail(base64: string): Promise<Thumbnail> {
  const image = new Image();
  image.src = `data:${mimeType};base64,${base64}`;
  // The size of the picture is known only after this, and data that can't be decoded rejects here.
  await image.decode();
  // Keeps the proportions and rounds down: 300 by 200 becomes 1000 by 666. Narrower pictures are
  // enlarged.
  const height = Math.floor((image.height * thumbnailWidth) / image.width);
  const [canvas, context] = createCanvas(thumbnailWidth, height);
  context.drawImage(image, 0, 0, thumbnailWidth, height);
  return toThumbnail(canvas);
}

/** The page on view. */
export async function createPageThumbnail({ editor }: App): Promise<Thumbnail> {
  const { canvas } = await drawCanvas(editor, editor.graph, { background: '#ffffff' }, { maxWidth: thumbnailWidth });
  return toThumbnail(canvas);
}

let placeholder: Thumbnail | null = null;

/** Two connected boxes, for files that have no picture yet. */
export function getPlaceholderThumbnail(): Thumbnail {
  // Callers share this one object, so it must not be changed.
  if (placeholder) return placeholder;
  const [canvas, context] = createCanvas(placeholderWidth, placeholderWidth);
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, placeholderWidth, placeholderWidth);
  context.strokeStyle = '#5f6b7a';
  context.lineWidth = 8;
  context.strokeRect(70, 90, 120, 80);
  context.strokeRect(210, 230, 120, 80);
  context.beginPath();
  // Runs from the middle of the first box's lower edge down, then right to the middle of the
  // second box's left edge.
  context.moveTo(130, 170);
  context.lineTo(130, 270);
  context.lineTo(210, 270);
  context.stroke();
  placeholder = toThumbnail(canvas);
  return placeholder;
}
