/*
 * Paints onto a real canvas of 100 by 100 pixels and reads single pixels back, so that moves,
 * turns and proportions are judged by what arrives on the bitmap. Colours are judged by what
 * hexToRgb returns.
 */
import { expect, test } from 'vitest';
import { qzJsCanvas } from './qzJsCanvas';

function createCanvas(): { canvas: qzJsCanvas; getColor(x: number, y: number): number[] } {
  const element = document.createElement('canvas');
  element.width = 100;
  element.height = 100;
  const canvas = new qzJsCanvas(element);
  return { canvas, getColor: (x, y) => [...canvas.ctx.getImageData(x, y, 1, 1).data] };
}

const red = [255, 0, 0, 255];
const nothing = [0, 0, 0, 0];

test('shapes land where they are moved, scaled and turned to', () => {
  const { canvas, getColor } = createCanvas();
  canvas.scale(2);
  canvas.translate(10, 10);
  canvas.rotate(90, false, false, 10, 10);
  canvas.setFillColor('red');
  // Scaling and moving put the origin at pixel 20, 20. The quarter turn makes the flat rectangle
  // an upright one, 30 to 50 across and 20 to 60 down; unturned, it would cover the pixel 22, 40.
  canvas.rect(0, 5, 20, 10);
  canvas.fill();
  expect([getColor(40, 22), getColor(40, 58), getColor(22, 40)]).toEqual([red, red, nothing]);
});

test('pictures keep their proportions, and missing ones are left out', () => {
  const { canvas, getColor } = createCanvas();
  const picture = document.createElement('canvas');
  picture.width = 100;
  picture.height = 50;
  const context = picture.getContext('2d')!;
  context.fillStyle = 'red';
  context.fillRect(0, 0, 100, 50);
  canvas.images[canvas.rewriteImageSource('wide.png')] = picture as unknown as HTMLImageElement;
  canvas.image(0, 0, 100, 100, 'missing.png', true);
  expect(getColor(50, 50)).toEqual(nothing);
  // The picture fills the width and is 50 high, so it reaches from 25 to 75 down.
  canvas.image(0, 0, 100, 100, 'wide.png', true);
  expect([getColor(50, 20), getColor(50, 30), getColor(50, 80)]).toEqual([nothing, red, nothing]);
});

test('colours in short and long form', () => {
  const { canvas } = createCanvas();
  expect(['#fff', '0033FF', 'red'].map(color => canvas.hexToRgb(color))).toEqual([
    { r: 255, g: 255, b: 255 },
    { r: 0, g: 51, b: 255 },
    null,
  ]);
});
