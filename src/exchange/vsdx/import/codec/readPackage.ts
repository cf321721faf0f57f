import { strFromU8, unzipSync } from 'fflate';
import { toBase64 } from '../../../../core/io/base64';
import { checkArchiveSize } from '../../../../core/io/unpacking';
import { BmpDecoder } from '../../../pictures/BmpDecoder';
import { EMF2PNG } from '../../../pictures/emf';
import { getPreview } from '../../../pictures/getPreview';
import { applicationPart, packageFolder } from '../model/packageFolder';
import { readSheetXml } from '../xml/readSheetXml';
import type { XmlDocument } from '../xml/types';
import { decodeUTF16LE, parseXml } from './xmlText';

export interface PackageParts {
  /** The XML parts by their paths. */
  docData: Map<string, XmlDocument>;
  /** The pictures in base64 by their paths. */
  mediaData: Map<string, string>;
}

const isUtf16 = (bytes: Uint8Array): boolean =>
  (bytes[0] === 0xff && bytes[1] === 0xfe) || (bytes[0] === 0x3c && bytes[1] === 0);

const prefixed = /\sxmlns:([\w-]+)=["']http:\/\/schemas\.microsoft\.com\/office\/visio\//;

/** Some programs name the elements of drawings with a prefix for their namespace. */
const dropPrefix = (text: string): string => {
  const [, prefix] = prefixed.exec(text.slice(0, text.indexOf('>', text.search(/<[^?!]/)))) ?? [];
  return prefix ? text.replace(new RegExp(`(</?)${prefix}:`, 'g'), '$1') : text;
};

const holdsShapes = /\/(?:pages|masters)\/[^/]+\.xml$/i;

/** Types of documents, which could define entities, have no place in packages. */
const readXml = (name: string, bytes: Uint8Array): XmlDocument | null => {
  const source = isUtf16(bytes) ? decodeUTF16LE(strFromU8(bytes, true)).replace(/^\ufeff/, '') : strFromU8(bytes);
  const text = dropPrefix(source);
  const document = holdsShapes.test(name) ? readSheetXml(text) : null;
  return document ?? (/<!DOCTYPE/i.test(text) ? null : parseXml(text.replace(/^\ufeff/, '')));
};

const decodeBitmap = (bytes: Uint8Array): Promise<ImageBitmap | null> =>
  createImageBitmap(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: 'image/bmp' })).catch(() => null);

const toPng = async (bytes: Uint8Array): Promise<string> => {
  const { imageData, compress } = new BmpDecoder(bytes, false);
  if (!imageData) return '';
  const canvas = new OffscreenCanvas(imageData.width, imageData.height);
  const context = canvas.getContext('2d')!;
  // Runs and colour masks are for the browser, which in turn knows no transparent pixels.
  const bitmap = compress ? await decodeBitmap(bytes) : null;
  if (bitmap) context.drawImage(bitmap, 0, 0);
  else context.putImageData(imageData, 0, 0);
  return toBase64(new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()));
};

const renderMetafile = async (bytes: Uint8Array): Promise<string> => {
  const picture = await EMF2PNG(new Blob([bytes as Uint8Array<ArrayBuffer>]));
  return toBase64(new Uint8Array(await picture.arrayBuffer()));
};

/** A picture that can't be read leaves its shape empty and the rest of the drawing as it is. */
const orNothing = (picture: Promise<string>): Promise<string> =>
  picture.catch(error => {
    console.error(error);
    return '';
  });

/** Some programs write the paths of another system. */
const toPath = (entryName: string): string => entryName.replaceAll('\\', '/');

/** Packages also hold previews and embedded documents. */
const isNeeded = ({ name }: { name: string }): boolean =>
  toPath(name).startsWith(`${packageFolder}/`) || toPath(name) === applicationPart;

/** A damaged entry costs only itself. */
const unzipEntries = (bytes: Uint8Array): Record<string, Uint8Array> => {
  try {
    return unzipSync(bytes, { filter: isNeeded });
  } catch {
    const names: string[] = [];
    unzipSync(bytes, { filter: entry => isNeeded(entry) && !names.push(entry.name) });
    const entries: Record<string, Uint8Array> = {};
    for (const wanted of names) {
      try {
        Object.assign(entries, unzipSync(bytes, { filter: ({ name }) => name === wanted }));
      } catch (error) {
        console.error(wanted, error);
      }
    }
    return entries;
  }
};

const findPreview = (document: Uint8Array): Uint8Array | null => {
  try {
    return getPreview(document);
  } catch {
    return null;
  }
};

/** Reads the parts of a package, with all pictures as browsers show them. */
export async function readPackage(file: Blob): Promise<PackageParts> {
  const docData = new Map<string, XmlDocument>();
  const mediaData = new Map<string, string>();
  const metafiles: [string, Uint8Array][] = [];
  const archive = new Uint8Array(await file.arrayBuffer());
  checkArchiveSize(archive, isNeeded);
  for (const [entryName, bytes] of Object.entries(unzipEntries(archive))) {
    const name = toPath(entryName);
    if (/\.(?:xml|rels)$/i.test(name)) {
      const document = readXml(name, bytes);
      if (document) docData.set(name, document);
    } else if (/\.[ew]mf$/i.test(name)) metafiles.push([name, bytes]);
    else if (/\/embeddings\/.*\.bin$/i.test(name)) {
      const preview = findPreview(bytes);
      if (preview) metafiles.push([name.replace('/embeddings/', '/media/'), preview]);
    } else if (/\.bmp$/i.test(name)) mediaData.set(name, await orNothing(toPng(bytes)));
    else if (/\/media\//i.test(name)) mediaData.set(name, toBase64(bytes));
  }
  // Each needs a canvas of its own while it is drawn.
  const atOnce = Number((globalThis as { EMF_CHUNK_SIZE?: number }).EMF_CHUNK_SIZE) || 10;
  for (let first = 0; first < metafiles.length; first += atOnce) {
    await Promise.all(
      metafiles.slice(first, first + atOnce).map(async ([name, bytes]) => {
        mediaData.set(name, await orNothing(renderMetafile(bytes)));
      }),
    );
  }
  return { docData, mediaData };
}
