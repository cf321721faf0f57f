/*
 * Compares the canvas from drawCanvas, pixel by pixel, with the browser's own rendering of the
 * same diagram as SVG, and checks how the picture's size gives way to the area limit.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { qzUtils } from '../../../core/util/qzUtils';
import { openWindow } from '../../../editor/ui/openWindow.testing';
import '../index';
import { drawCanvas } from './canvasExport';

const getPixels = (canvas: HTMLCanvasElement): Uint8ClampedArray =>
  canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data;

/** What a browser shows of an SVG picture. */
async function show(svg: string, width: number, height: number): Promise<HTMLCanvasElement> {
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  // The first getContext call fixes the options: getPixels later gets this same context, set up as
  // paint sets up its own.
  canvas.getContext('2d', { willReadFrequently: true })!.drawImage(image, 0, 0);
  return canvas;
}

test.each([
  ['few cells', 20, false],
  ['more cells than are painted at a time', 520, false],
  ['many cells and a shadow around them', 520, true],
])('a diagram with %s has the same pixels as its SVG picture', async (_, count, hasShadow) => {
  const { ui } = openWindow();
  const { editor } = ui;
  const { graph } = editor;
  graph.model.beginUpdate();
  for (let i = 0; i < count; i++) {
    // Cells 40.5 wide stand 13 apart, so they overlap, and at 60% opacity a wrong painting order
    // changes the pixels.
    const style = `html=1;whiteSpace=wrap;opacity=60;fillColor=#${(i * 5003).toString(16).padStart(6, '0')};rotation=${i % 7};`;
    // Every third cell has a font name with braces, which would end a CSS rule if written there
    // unescaped.
    const font = i % 3 ? 'fontFamily=Courier New;textOpacity=40;align=right;' : 'fontFamily=a} .x{color:red;shadow=1;';
    const label = i % 5 ? `cell ${i}` : `<b>cell</b> <a href="https://example.com">${i}</a>`;
    graph.insertVertex(null, null, label, 13 * (i % 30), 11 * Math.floor(i / 30), 40.5, 30, style + font);
  }
  graph.model.endUpdate();

  const picture = { background: '#ffeedd', border: 5, hasShadow, isShadowInBorder: true };
  const { canvas } = await drawCanvas(editor, graph, picture);
  // Background, scale and border have to match those in picture, or the two images differ in size
  // or colour.
  const root = graph.getSvg('#ffeedd', 1, 5);
  if (hasShadow) graph.addSvgShadow(root, null, false, false);
  const shown = await show(qzUtils.getXml(root), canvas.width, canvas.height);
  const [drawn, expected] = [canvas, shown].map(getPixels);
  expect(drawn.every((value, i) => value === expected[i])).toBe(true);
});

test('a picture for which there is no room gets smaller, unless its size was chosen', async () => {
  // At scale 2 the cell takes about 800 by 200, or 160,000 pixels; the share is sqrt(10,000 /
  // 160,000) = 0.25, which leaves about 200 by 50.
  vi.stubGlobal('MAX_AREA', 10_000);
  onTestFinished(() => void vi.unstubAllGlobals());
  const { editor } = openWindow().ui;
  editor.graph.insertVertex(null, null, '', 0, 0, 400, 100);
  const { canvas } = await drawCanvas(editor, editor.graph, { scale: 2 });
  expect(canvas.width * canvas.height).toBeLessThanOrEqual(10_000);
  expect(canvas.width / canvas.height).toBeCloseTo(4, 0);
  // With isExact, checkSize throws before anything is painted, instead of letting the picture
  // shrink.
  await expect(drawCanvas(editor, editor.graph, { scale: 2 }, { isExact: true })).rejects.toThrow();
});
