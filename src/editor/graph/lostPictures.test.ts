/*
 * Draws a picture that can't be decoded and checks its dashed frame: first once the browser has
 * reported the error, then right after zooming, without waiting.
 */
import { expect, test, vi } from 'vitest';
import { openGraph } from './openGraph.testing';

test('a picture that can’t be had leaves a frame, also while it is asked for again', async () => {
  const graph = openGraph();
  graph.insertVertex(null, null, '', 10, 10, 80, 40, 'shape=image;image=data:image/png,AAAA');
  const getFrame = (): string => graph.container!.querySelector('image')!.style.outlineStyle;
  await vi.waitFor(() => expect(getFrame()).toBe('dashed'));
  graph.zoomIn();
  expect(getFrame()).toBe('dashed');
});
