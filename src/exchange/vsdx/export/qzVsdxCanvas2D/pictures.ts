/** A picture on its way into a package: Base64 text, and its type as in an image's MIME type. */
export interface PictureData {
  type: string;
  data: string;
  /** False for text with one character for each byte. */
  isBase64: boolean;
}

/** Types that packages hold as they are, by their MIME type, with the extension of their files. */
const storedTypes: Record<string, string> = { png: 'png', jpeg: 'jpg', jpg: 'jpg', gif: 'gif', bmp: 'bmp' };

export const getStoredExtension = (type: string): string => storedTypes[type] ?? 'png';
export const isStored = (type: string): boolean => Object.hasOwn(storedTypes, type);

const isBase64Text = (text: string): boolean => /^[\w+/=\s-]+$/.test(text);

/** Reads a data address, in which styles leave out the mark of Base64 text. Null for other addresses. */
export function parseDataUri(source: string): PictureData | null {
  const match = /^data:image\/([\w.+-]+)((?:;[^,]*)?),([\s\S]*)$/.exec(source);
  if (!match) return null;
  const [, type, parameters, content] = match;
  if (parameters.includes('base64') || isBase64Text(content)) return { type, data: content, isBase64: true };
  const text = decodeURIComponent(content);
  return { type, data: toByteText(text), isBase64: false };
}

const toByteText = (text: string): string => {
  let result = '';
  for (const byte of new TextEncoder().encode(text)) result += String.fromCharCode(byte);
  return result;
};

/** In milliseconds. The window waits while pictures load. */
const loadingTimeout = 25_000;

export async function loadPicture(address: string): Promise<PictureData> {
  const response = await fetch(address, { signal: AbortSignal.timeout(loadingTimeout) });
  if (!response.ok) throw new Error(`${address}: ${response.status}`);
  const uri = await new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    response.blob().then(blob => reader.readAsDataURL(blob), reject);
  });
  // Some servers don't say what they send; whether it is a picture shows when it is drawn.
  const picture = parseDataUri(uri.replace(/^data:(?!image\/)[^;,]*/, 'data:image/unknown'));
  if (!picture) throw new Error(`${address} is no picture`);
  return picture;
}

export async function decodeImage(uri: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = uri;
  await image.decode();
  return image;
}

/** A data address of a picture at its own size, or larger: outlines can be drawn at any. */
export function drawImage(image: HTMLImageElement, type = 'image/png', smallestSize = 0): string {
  const zoom = Math.max(1, smallestSize / Math.max(image.width, image.height));
  const canvas = document.createElement('canvas');
  canvas.width = image.width * zoom;
  canvas.height = image.height * zoom;
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL(type, 0.95);
}

/** One transparent pixel, in place of a picture that can't be read. */
export const emptyPicture =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR42mNgAAIAAAUAAen63NgAAAAASUVORK5CYII=';
