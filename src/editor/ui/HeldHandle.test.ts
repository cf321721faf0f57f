/*
 * Checks what arrow keys do to a held handle, using real key input in a window opened anew for
 * each test. A cell is selected, the canvas gets the focus, keys are sent, and the outcome is read
 * from geometry and style.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import { openWindow, type TestWindow } from './openWindow.testing';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => opened.ui.destroy());

/**
 * Takes hold of the next handle. Both modifiers are up again before the arrows follow, since Shift
 * makes those go by the grid.
 */
const next = '{Alt>}{Shift>}h{/Shift}{/Alt}';
const press = async (cell: qzCell, keys: string): Promise<void> => {
  const { graph } = opened;
  graph.setSelectionCell(cell);
  graph.container!.focus();
  await userEvent.keyboard(keys);
};

test('arrow keys drag the ends and the waypoints of a line by the grid or by single units', async () => {
  const { graph } = opened;
  const line = graph.insertEdge(null, null, '', null, null, 'endArrow=classic;');
  const geometry = line.geometry!.clone();
  geometry.setTerminalPoint(new qzPoint(100, 100), true);
  geometry.setTerminalPoint(new qzPoint(300, 100), false);
  graph.model.setGeometry(line, geometry);
  const getPoints = (): (number[] | null)[] => {
    const { sourcePoint, points, targetPoint } = line.geometry!;
    return [sourcePoint, points?.[0], targetPoint].map(point => (point ? [point.x, point.y] : null));
  };
  await press(line, `${next}{ArrowDown}{ArrowLeft}`);
  expect(getPoints()).toEqual([[99, 101], null, [300, 100]]);
  // The source end is still held, so the next handle is the one halfway, at (199.5, 100.5). Two
  // grid steps of 10 take it down and onto the grid at (200, 120), as a new waypoint.
  await press(line, `${next}{Shift>}{ArrowDown}{ArrowDown}{/Shift}`);
  expect(getPoints()).toEqual([
    [99, 101],
    [200, 120],
    [300, 100],
  ]);
  // Without a held handle, the whole line moves
  await press(line, '{Escape}{ArrowRight}');
  expect(getPoints()).toEqual([
    [100, 101],
    [201, 120],
    [301, 100],
  ]);
});

test('arrow keys drag the handles of details, and move the shape once another one is selected', async () => {
  const { addVertex } = opened;
  const shape = addVertex('shape=step;fixedSize=1;size=20;', 100, 100);
  const other = addVertex('', 300, 300);
  // One grid step to the left takes 10 off the size, while the shape stays at x = 100.
  await press(shape, `${next}{Shift>}{ArrowLeft}{/Shift}`);
  expect([shape.geometry!.x, shape.getStyle()]).toEqual([100, 'shape=step;fixedSize=1;size=10;']);
  await press(other, '{ArrowLeft}');
  expect(other.geometry!.x).toBe(299);
});
