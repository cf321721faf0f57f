import { defaults } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { emptyCanvas } from '../resources/images';

/** What the browser can draw, found out once, when the scripts of the window load. */

const canEncode = (type: string): boolean => {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 1;
  try {
    // A canvas that does not know the type answers with a PNG.
    return canvas.toDataURL(type).startsWith(`data:${type}`);
  } catch {
    return false;
  }
};

defaults(EditorUi, {
  canvasSupported: !!document.createElement('canvas').getContext('2d'),
  useCanvasForExport: false,
  jpgSupported: canEncode('image/jpeg'),
  webpSupported: canEncode('image/webp'),
});

/** Some browsers show HTML inside of SVG, but then refuse to give out the picture. */
async function testLabels(): Promise<void> {
  const canvas = document.createElement('canvas');
  const image = new Image();
  const loaded = new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
  });
  image.src = Editor.createSvgDataUri(
    `<svg xmlns="${qzConstants.NS_SVG}" xmlns:xlink="${qzConstants.NS_XLINK}" width="1px" height="1px" version="1.1">` +
      '<foreignObject pointer-events="all" width="1" height="1"><div xmlns="http://www.w3.org/1999/xhtml"></div>' +
      '</foreignObject></svg>',
  );
  try {
    await loaded;
    canvas.getContext('2d')!.drawImage(image, 0, 0);
    EditorUi.prototype.useCanvasForExport = canvas.toDataURL('image/png').length > emptyCanvas.length;
  } catch {
    // Pictures are drawn elsewhere.
  }
}

/** Ends when `useCanvasForExport` is known, which a window may not wait for. */
export const canvasTest = testLabels();

declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    canvasSupported: boolean;
    /** Pictures of diagrams can be drawn in the window. */
    useCanvasForExport: boolean;
    jpgSupported: boolean;
    webpSupported: boolean;
  }
}
