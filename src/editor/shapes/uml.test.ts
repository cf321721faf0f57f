/*
 * Lists the elements that a life line paints, to tell its head from the line below.
 */
import { expect, test } from 'vitest';
import { painted } from '../../core/shape/paintedShape.testing';
import { Graph } from '../graph';
import '.';

test('a life line has its participant in place of its box', () => {
  const graph = new Graph(document.body.appendChild(document.createElement('div')));
  const shapeOf = (style: string) => {
    const cell = graph.insertVertex(null, null, '', 0, 0, 40, 200, `shape=umlLifeline;size=50;${style}`);
    return painted(graph.view.getState(cell)!.shape!).map(element => element.localName);
  };
  expect(shapeOf('')).toEqual(['rect', 'path']);
  expect(shapeOf('participant=umlBoundary;')).toEqual(['path', 'path', 'ellipse', 'path']);
  expect(shapeOf('participant=umlLifeline;')).toEqual(['path']);
  // An unknown name paints no head, and 500 is cut to the height of 200, which leaves no line.
  expect(shapeOf('participant=nothing;size=500;')).toEqual([]);
});
