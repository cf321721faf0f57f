import { extend, feature } from '../../../core/compose';
import { isTurnedPhoto } from '../../../core/io/isTurnedPhoto';
import { qzUrlConverter } from '../../../core/util/qzUrlConverter';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { goOn } from '../../../editor/ui/LongWork';
import { getProxyAddress, isSuccess } from './urls';

/** Converted images by the address that they were loaded from. */
export type ImageCache = Record<string, string>;

/** How many images are loaded at a time. */
const connections = 6;

/** What a canvas gives that is too large or has no size. */
export const emptyCanvas = 'data:,';

/** Attributes of an exported picture that name images. */
const references = [
  ['image', 'xlink:href'],
  ['img', 'src'],
];

/** Sends what the page may not read through the proxy service, where there is one. */
class ImageUrlConverter extends qzUrlConverter {
  constructor(private readonly editor: Editor) {
    super();
  }

  convert<T extends string | null | undefined>(url: T): T | string {
    if (!url || !navigator.onLine || url.startsWith('chrome-extension://')) return url;
    const isRemote = /^https?:\/\//.test(url) && !url.startsWith(this.baseUrl);
    const isReadable = this.editor.crossOriginImages && this.editor.isCorsEnabledForUrl(url);
    return isRemote && !isReadable ? (getProxyAddress(url) ?? url) : super.convert(url);
  }
}

/** Whether other programs show an embedded picture as browsers do: they don't know formats such as WebP. */
const isCommon = (uri: string): boolean => /^data:image\/(png|jpe?g|gif|bmp|svg)/.test(uri) && !isTurnedPhoto(uri);

/** Browsers also take the markup of pictures as the text of their address; most other programs show nothing then. */
function toCommonAddress(url: string): string {
  const svg = /^data:image\/svg\+xml(?![^,]*;base64,)/i.test(url) ? Graph.getSvgFromDataUri(url) : null;
  return svg ? Editor.createSvgDataUri(svg) : url;
}

/** Photos stay photos: as PNG pictures they would be ten times as long. */
function drawImage(image: HTMLImageElement, scale: number): string {
  const canvas = document.createElement('canvas');
  canvas.width = image.naturalWidth * scale;
  canvas.height = image.naturalHeight * scale;
  const context = canvas.getContext('2d')!;
  context.scale(scale, scale);
  context.drawImage(image, 0, 0);
  const uri = image.src.startsWith('data:image/jp') ? canvas.toDataURL('image/jpeg', 0.95) : canvas.toDataURL();
  if (uri === emptyCanvas) throw new Error('The image has no size');
  return uri;
}

/** Calls the visitor with the address of each image in a picture and with what changes it. */
function visitImages(svgRoot: Element, visit: (url: string, change: (url: string) => void) => void): void {
  for (const [name, attribute] of references) {
    for (const element of svgRoot.getElementsByTagName(name)) {
      const url = element.getAttribute(attribute);
      if (url) visit(url, changed => element.setAttribute(attribute, changed));
    }
  }
}

/**
 * The addresses that a picture still refers to. What they name is missing wherever pictures load nothing, as on a
 * canvas.
 */
export function getMissingFiles(svgRoot: Element): string[] {
  const found: string[] = [];
  visitImages(svgRoot, url => found.push(url));
  for (const { textContent } of svgRoot.getElementsByTagName('style')) {
    for (const [, url] of (textContent ?? '').matchAll(/url\(["']?([^"')]+)/g)) found.push(url);
  }
  return [...new Set(found)].filter(url => /^https?:/.test(url));
}

const mediaTypes: Record<string, string> = {
  png: 'image/png',
  gif: 'image/gif',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
};

/** An image that lies beside the page; null for others. */
export function loadOwnImage(url: string): string | null {
  const [, extension] = /\.(svg|png|gif|jpe?g)$/i.exec(url)?.map(part => part.toLowerCase()) ?? [];
  if (!extension || !url.startsWith(location.origin)) return null;
  try {
    const request = new qzXmlRequest(url, null, 'GET', false);
    request.setBinary(extension !== 'svg');
    request.send();
    if (!isSuccess(request)) return null;
    const text = request.getText();
    if (extension === 'svg') return Editor.createSvgDataUri(text);
    return `data:${mediaTypes[extension]};base64,${Editor.base64Encode(text)}`;
  } catch {
    return null;
  }
}

/** Makes pictures independent of the files that they show. */
const images = feature<Editor>()({
  /**
   * Puts the images that come with the program into an SVG document at once, for documents that are written without
   * waiting. Nobody else could load them from there.
   */
  embedOwnImages(svgRoot: Element, cache: ImageCache): void {
    const converter = this.createImageUrlConverter();
    visitImages(svgRoot, (source, change) => {
      const url = toCommonAddress(converter.convert(source));
      if (!url.startsWith('data:') && !Object.hasOwn(cache, url)) {
        const image = loadOwnImage(url);
        if (image) cache[url] = image;
      }
      change(cache[url] ?? url);
    });
  },

  createImageUrlConverter(): qzUrlConverter {
    return new ImageUrlConverter(this);
  },

  /**
   * Gives the data URI of an image, or its address when that cannot be had. SVG images stay SVG; with `forceConvert`
   * they are drawn into pixels, `convertScale` times as large.
   */
  convertImageToDataUri(
    url: string,
    callback: (uri: string) => void,
    error?: (() => void) | null,
    convertScale?: number | null,
    forceConvert = false,
  ): void {
    let isOver = false;
    const answer = (work: () => void): void => {
      if (isOver) return;
      isOver = true;
      window.clearTimeout(timer);
      work();
    };
    const timer = window.setTimeout(() => answer(() => callback(url)), this.timeout);
    const fail = (): void => answer(() => (error ? error() : callback(url)));
    try {
      if (/\.svg$/i.test(url) && !forceConvert) {
        const drawInstead = (): void =>
          answer(() => {
            if (convertScale) this.convertImageToDataUri(url, callback, error, convertScale, true);
            else callback(url);
          });
        qzUtils.get(
          url,
          request => {
            if (isSuccess(request)) answer(() => callback(Editor.createSvgDataUri(request.getText())));
            else drawInstead();
          },
          drawInstead,
        );
        return;
      }
      const image = new Image();
      if (this.crossOriginImages) image.crossOrigin = 'anonymous';
      image.onerror = fail;
      image.onload = () =>
        answer(() => {
          let uri = url;
          try {
            uri = drawImage(image, (forceConvert && convertScale) || 1);
          } catch {
            // The page may show the image, but not read it.
          }
          callback(uri);
        });
      image.src = url;
    } catch {
      fail();
    }
  },

  /**
   * Puts all images of an SVG document into it, as all programs can show them. Those that cannot be loaded keep their
   * address.
   */
  convertImages<T extends Element>(
    svgRoot: T,
    callback: (svgRoot: T) => void,
    imageCache?: ImageCache | null,
    converter?: qzUrlConverter | null,
  ): void {
    const cache = imageCache ?? {};
    const urls = converter ?? this.createImageUrlConverter();
    const users = new Map<string, (() => void)[]>();
    visitImages(svgRoot, (source, change) => {
      const url = toCommonAddress(urls.convert(source));
      change(url);
      if (isCommon(url)) return;
      const show = (): void => change(cache[url] ?? url);
      const known = users.get(url);
      if (known) known.push(show);
      else users.set(url, [show]);
    });
    const load = (url: string): Promise<void> =>
      new Promise(resolve => {
        // What couldn't be loaded now may be there for the next picture.
        const keep = (uri: string): void => {
          if (uri !== url) cache[url] = uri;
          resolve();
        };
        if (Object.hasOwn(cache, url)) resolve();
        else this.convertImageToDataUri(url, keep, null, Editor.svgRasterScale);
      });
    const waiting = users.entries();
    let done = 0;
    const work = async (): Promise<void> => {
      for (const [url, elements] of waiting) {
        await load(url);
        for (const show of elements) show();
        await goOn(++done, users.size);
      }
    };
    const finish = (): void => callback(svgRoot);
    // Who has given the export up waits for no images
    Promise.all(Array.from({ length: connections }, work)).then(finish, finish);
  },
});

type Images = typeof images;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends Images {}
  namespace Editor {
    /** How much larger SVG images are drawn when they have to become pixels. */
    let svgRasterScale: number;
  }
}
extend(Editor, images);
Editor.svgRasterScale = 4;
