/*
 * Checks the outline by the SVG it leaves in the overlay pane and by hit tests in the window. The
 * graph is made anew for each test with one ellipse of 80 by 60 at (100, 100), from which the
 * expected places follow.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { createHandlerGraph, destroyHandlerGraph } from './handlerGraph.testing';
import { qzCellHighlight } from './qzCellHighlight';

let graph: qzGraph;
let cell: qzCell;

beforeEach(() => {
  graph = createHandlerGraph();
  cell = graph.insertVertex(graph.getDefaultParent(), null, '', 100, 100, 80, 60, 'shape=ellipse');
});

afterEach(() => destroyHandlerGraph(graph));

/**
 * Searches by colour too, so it is also null while a shape exists with another stroke.
 */
const outline = (): Element | null => graph.view.getOverlayPane().querySelector('ellipse[stroke="#ff0000"]');

test('the outline has the form of the cell, follows it and goes with it', () => {
  const highlight = new qzCellHighlight(graph, '#ff0000', 3);
  highlight.hide();
  highlight.highlight(graph.view.getState(cell));
  expect(outline()!.getAttribute('cx')).toBe('140.5');
  expect(outline()!.getAttribute('stroke-width')).toBe('3');

  graph.view.setScale(2);
  graph.moveCells([cell], 50, 0);
  // The centre is at (100 + 50 + 40) * 2 = 380, drawn half a pixel further. The width is set to 3
  // / 2 = 1.5 before scaling, so 3 remain on the screen.
  expect(outline()!.getAttribute('cx')).toBe('380.5');
  expect(outline()!.getAttribute('stroke-width')).toBe('3');

  graph.removeCells([cell]);
  expect(outline()).toBeNull();
  highlight.destroy();
});

test('the pointer meets the line of the outline, not what it surrounds', () => {
  const highlight = new qzCellHighlight(graph, '#ff0000', 3);
  expect(highlight.isHighlightAt(100, 130)).toBe(false);
  highlight.highlight(graph.view.getState(cell));
  // This is the leftmost point of the ellipse; (140, 130) below is its centre.
  expect(highlight.isHighlightAt(100, 130)).toBe(true);
  expect(highlight.isHighlightAt(140, 130)).toBe(false);
  highlight.destroy();
});

test('a stroke that was set on the shape stays when it is painted again', () => {
  const highlight = new qzCellHighlight(graph, '#ff0000', 3);
  highlight.highlight(graph.view.getState(cell));
  highlight.shape!.stroke = 'transparent';
  highlight.repaint();
  expect(outline()).toBeNull();
  // The colour was red all along. The call still repaints because it compares with the stroke on
  // the shape.
  highlight.setHighlightColor('#ff0000');
  expect(outline()).not.toBeNull();
  highlight.destroy();
});
