/*
 * Gives vertices whose shapes show only part of a picture an image entry in their style that holds
 * just that part. postImportPage gathers such shapes at any depth, finds their cells through
 * vertexMap and waits for crop on each. The cells must therefore be in vertexMap before it runs.
 */
import { extend, feature } from '../../../../../core/compose';
import type { Graph } from '../../../../../editor/graph';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import type { VsdxShape } from '../../shape/VsdxShape';
import { ShapePageId } from '../../sheet/ShapePageId';
import { qzVsdxCodec } from './qzVsdxCodec';

type CroppedImage = NonNullable<VsdxShape['toBeCroppedImg']>;

const collect = (shapes: Iterable<VsdxShape>): VsdxShape[] =>
  [...shapes].flatMap(shape => [
    ...(shape.toBeCroppedImg ? [shape] : []),
    ...collect(shape.getChildShapes()?.values() ?? []),
  ]);

const loadImage = async (source: string): Promise<HTMLImageElement> => {
  const image = new Image();
  image.src = source;
  await image.decode();
  return image;
};

const jpegStart = 'data:image/jpeg;base64,';

/** Gives the part of a picture that its shape shows. */
const crop = async (record: CroppedImage): Promise<string> => {
  const { iData, iType, imgWidth, imgHeight, imgOffsetX, imgOffsetY, width, height } = record;
  try {
    const image = await loadImage(`data:image/${iType};base64,${iData}`);
    // Pixels per unit of the drawing, so the cut keeps the resolution: 800 pixels shown 4 wide
    // give 200, and a frame 2 wide gets a canvas of 400.
    const scaleX = image.width / imgWidth;
    const scaleY = image.height / imgHeight;
    const canvas = document.createElement('canvas');
    canvas.width = width * scaleX;
    canvas.height = height * scaleY;
    const context = canvas.getContext('2d')!;
    // JPEG has no transparency, so clear pixels would otherwise turn black.
    context.fillStyle = '#FFFFFF';
    context.fillRect(0, 0, canvas.width, canvas.height);
    // The vertical offset counts upwards from the bottom of the frame, but a canvas counts down
    // from its top. With a picture 4 high, a frame 2 high and an offset of -1, the picture starts
    // 1 unit above the frame.
    context.drawImage(image, imgOffsetX * scaleX, -(imgHeight - height + imgOffsetY) * scaleY);
    const data = canvas.toDataURL('image/jpeg');
    if (!data.startsWith(jpegStart)) throw new Error('The picture is too large');
    // A semicolon would end the style entry, so the usual base64 mark is left out.
    return `jpg,${data.slice(jpegStart.length)}`;
  } catch (error) {
    console.error(error);
    return `${iType},${iData}`;
  }
};

/** Cuts pictures to the frames of their shapes. */
const pictures = feature<qzVsdxCodec>()({
  /** One picture after the other, so that only one is unpacked at a time. */
  async postImportPage(page: qzVsdxPage, _graph: Graph, callback: () => void): Promise<void> {
    for (const shape of collect(page.getShapes().values())) {
      const vertex = this.vertexMap.get(new ShapePageId(page.getId(), shape.getId()));
      if (vertex) vertex.setStyle(`${vertex.getStyle()};image=data:image/${await crop(shape.toBeCroppedImg!)}`);
    }
    callback();
  },
});

type Pictures = typeof pictures;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends Pictures {}
}
extend(qzVsdxCodec, pictures);
