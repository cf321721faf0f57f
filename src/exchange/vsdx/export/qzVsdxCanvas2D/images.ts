import type { Flag } from '../../../../core/canvas/qzAbstractCanvas2D';
import { extend, feature } from '../../../../core/compose';
import { isTurnedPhoto } from '../../../../core/io/isTurnedPhoto';
import { CONVERSION_FACTOR, XMLNS_R } from '../names';
import type { SheetElement } from '../SheetDocument';
import { createElement, setCells } from '../sheetElements';
import {
  decodeImage,
  drawImage,
  emptyPicture,
  getStoredExtension,
  isStored,
  loadPicture,
  type PictureData,
  parseDataUri,
} from './pictures';
import { type Box, qzVsdxCanvas2D } from './qzVsdxCanvas2D';

/** The first relationship of a page is that to its master. */
const firstImageId = 2;

/** What many icons are drawn in is too small for paper. In pixels. */
const smallestDrawing = 512;

/** How far lengths may differ by rounding. */
const tolerance = 0.01;

/** The part of a picture that a CSS clip path leaves, as fractions; the whole for paths that are no boxes. */
function getClip(clipPath: string | null | undefined): Box {
  const match = /^inset\(([^)]*?)(?:\s+round[^)]*)?\)$/.exec(clipPath?.trim() ?? '');
  const [top = 0, right = top, bottom = top, left = right] = (match?.[1] ?? '0').trim().split(/\s+/).map(parsePercent);
  const [width, height] = [1 - left - right, 1 - top - bottom];
  return width > 0 && height > 0 ? { x: left, y: bottom, width, height } : { x: 0, y: 0, width: 1, height: 1 };
}

const parsePercent = (text: string): number => Number.parseFloat(text) / 100 || 0;

const images = feature<qzVsdxCanvas2D>()({
  /** The picture of a shape takes all of it, so a picture elsewhere in the cell is a part of its own. */
  image(
    x: number,
    y: number,
    w: number,
    h: number,
    src: string,
    aspect: Flag = true,
    flipH: Flag = false,
    flipV: Flag = false,
    clipPath?: string | null,
  ): void {
    const outlines = clipPath ? null : this.outlines.get(src);
    if (outlines) {
      this.drawOutlines(outlines, { x, y, width: w, height: h }, !!aspect, !!flipH, !!flipV);
      return;
    }
    const [startX, startY] = this.mapPoint(x, y);
    const [endX, endY] = this.mapPoint(x + w, y + h);
    const box = {
      x: Math.min(startX, endX),
      y: Math.min(startY, endY),
      width: Math.abs(endX - startX),
      height: Math.abs(endY - startY),
    };
    const { width, height } = this.geometry;
    const isWhole =
      Math.abs(box.x) + Math.abs(box.y) + Math.abs(box.width - width) + Math.abs(box.height - height) < tolerance;
    const isEmpty = this.shapeType === 'Shape' && this.geoIndex === 1 && this.geoStepIndex === 1;
    if (!isEmpty || !isWhole) this.startPart();
    if (!isWhole) this.placePart(box);
    this.rect(x, y, w, h);
    this.paintFigure({ fill: null, line: null });

    const data = parseDataUri(src);
    const extension = data ? getStoredExtension(data.type) : 'png';
    const name = `image${this.files.size + 1}.${extension}`;
    this.files.set(name, emptyPicture);
    this.images.push(name);
    this.addForeignData(extension === 'jpg' ? 'jpeg' : extension, this.images.length - 1 + firstImageId);
    this.addMirrors(!!flipH, !!flipV);
    const place = placePicture(this.shape, box, getClip(clipPath), !!aspect);
    this.storePicture(name, data, src, place);
    if (!isWhole) this.startPart();
  },

  /** Gives a part another place than that of the cell: the box counts from the cell's lower left corner. */
  placePart({ x, y, width, height }: Box): void {
    const lengths = {
      PinX: x + width / 2,
      PinY: y + height / 2,
      Width: width,
      Height: height,
      LocPinX: width / 2,
      LocPinY: height / 2,
    };
    for (const [name, length] of Object.entries(lengths)) this.shape.append(this.createCellElemScaled(name, length));
    const { geometry } = this;
    // Points of the part count from its own corner.
    this.geometry = { x: geometry.x + x, y: geometry.y + geometry.height - y - height, width, height };
  },

  /** Pictures have no figure that could be mirrored, so the whole shape is. */
  addMirrors(flipH: boolean, flipV: boolean): void {
    const { figure } = this.state;
    const isTurned = !!figure && figure.b !== 0;
    const mirrorsX = flipH !== (!isTurned && (figure?.a ?? 1) < 0);
    const mirrorsY = flipV !== (!isTurned && (figure?.d ?? 1) < 0);
    if (mirrorsX) setCells(this.shape, { FlipX: 1 });
    if (mirrorsY) setCells(this.shape, { FlipY: 1 });
  },

  addForeignData(type: string, index: number): void {
    const format = type.toUpperCase();
    const data = createElement(this.xmlDoc, 'ForeignData', { ForeignType: 'Bitmap' });
    if (format !== 'BMP') data.setAttribute('CompressionType', format);
    const relationship = this.createElt('Rel');
    relationship.setAttributeNS(XMLNS_R, 'r:id', `rId${index}`);
    data.append(relationship);
    this.shape.append(data);
    this.shapeType = 'Foreign';
  },

  /** Keeps the bytes of a picture, which may have to be loaded and drawn first. */
  storePicture(name: string, data: PictureData | null, source: string, place: (image: HTMLImageElement) => void): void {
    const store = (uri: string): void => {
      this.files.set(name, uri.slice(uri.indexOf(',') + 1));
    };
    const convert = async (picture: PictureData): Promise<void> => {
      const { type, data: content, isBase64 } = picture;
      if (type.startsWith('svg')) {
        const uri = await new Promise<string>(resolve => this.convertSvg2Png(content, isBase64, resolve));
        store(uri);
        if (uri.startsWith('data:')) place(await decodeImage(uri));
        return;
      }
      const uri = `data:image/${type};base64,${isBase64 ? content : btoa(content)}`;
      const isKept = isStored(type) && name.endsWith(`.${getStoredExtension(type)}`) && !isTurnedPhoto(uri);
      if (isKept) store(uri);
      const image = await decodeImage(uri);
      if (!isKept) store(drawImage(image, name.endsWith('.jpg') ? 'image/jpeg' : 'image/png'));
      place(image);
    };
    this.load(data ? convert(data) : loadPicture(this.rewriteImageSource(source)).then(convert));
  },

  /** The package waits for this. A picture that fails stays empty or as it was. */
  load(work: Promise<void>): void {
    this.filesLoading++;
    work.catch(error => console.warn(error)).then(() => this.finishLoading());
  },

  finishLoading(): void {
    this.filesLoading--;
    if (this.filesLoading === 0) this.onFilesLoaded?.();
  },

  /** Gives a PNG data address, or the SVG data as Base64 text when it can't be drawn. */
  convertSvg2Png(svgData: string, isBase64: boolean, callback: (data: string) => void): void {
    let data = svgData;
    const finish = (result: string): void => {
      try {
        callback(result);
      } catch {
        // What becomes of the picture is the caller's concern.
      }
      this.finishLoading();
    };
    this.filesLoading++;
    try {
      if (!isBase64) data = btoa(svgData);
      const image = new Image();
      image.onload = () => {
        try {
          finish(drawImage(image, 'image/png', smallestDrawing));
        } catch (error) {
          console.log('SVG2PNG conversion failed', (error as Error).message);
          finish(data);
        }
      };
      image.onerror = () => {
        console.log('SVG2PNG conversion failed');
        finish(data);
      };
      image.src = `data:image/svg+xml;base64,${data}`;
    } catch (error) {
      console.log('SVG2PNG conversion failed', (error as Error).message);
      finish(data);
    }
  },
});

/**
 * Writes where the picture lies in its shape. The returned function does so again once the picture's proportions are
 * known, if it keeps them.
 */
function placePicture(
  shape: SheetElement,
  box: Box,
  clip: Box,
  keepsAspect: boolean,
): (image: HTMLImageElement) => void {
  const write = (width: number, height: number): void => {
    const [fullWidth, fullHeight] = [width / clip.width, height / clip.height];
    setCells(shape, {
      ImgOffsetX: ((box.width - width) / 2 - clip.x * fullWidth) / CONVERSION_FACTOR,
      ImgOffsetY: ((box.height - height) / 2 - clip.y * fullHeight) / CONVERSION_FACTOR,
      ImgWidth: fullWidth / CONVERSION_FACTOR,
      ImgHeight: fullHeight / CONVERSION_FACTOR,
    });
  };
  write(box.width, box.height);
  return image => {
    if (!keepsAspect || !image.width || !image.height) return;
    const [width, height] = [image.width * clip.width, image.height * clip.height];
    const factor = Math.min(box.width / width, box.height / height);
    write(width * factor, height * factor);
  };
}

type Images = typeof images;
declare module './qzVsdxCanvas2D' {
  interface qzVsdxCanvas2D extends Images {
    image: Images['image'];
  }
}
extend(qzVsdxCanvas2D, images);
