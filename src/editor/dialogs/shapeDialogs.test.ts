/*
 * Drives the crop dialog and the connection points dialog through a real document: each test opens
 * a dialog, changes it and looks at what comes out. A crop comes back through the mocked callback
 * or calcClipPath, connection points through the style of the cell. Both dialogs are typed as any,
 * so the tests reach their inner fields and methods. The window is shared by the helpers and
 * opened anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import { ConnectionPointsDialog } from './ConnectionPointsDialog';
import { CropImageDialog } from './CropImageDialog';

let window: TestWindow;
beforeEach(() => {
  window = openWindow();
});

/**
 * Takes the first dialog button whose whole text matches, and throws where there is none.
 */
const press = (name: string): void =>
  [...document.querySelectorAll<HTMLElement>('.geDialog button')].find(button => button.textContent === name)!.click();

/** A picture twice as wide as high. */
function createPicture(): string {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [80, 40];
  return canvas.toDataURL();
}

async function crop(clipPath: string | null): Promise<{ dialog: any; apply: ReturnType<typeof vi.fn> }> {
  const apply = vi.fn();
  const dialog: any = new CropImageDialog(window.ui, createPicture(), clipPath, apply);
  window.ui.showDialog(dialog.container, 300, 390, true, true);
  // The graph is not there at once, so nothing may touch the dialog before this wait ends.
  await vi.waitFor(() => expect(dialog.graph).not.toBeNull());
  return { dialog, apply };
}

// The third value is the kept share of the width divided by that of the height. For 10% 20% 30%
// 40% these are 1 - 0.2 - 0.4 = 0.4 and 1 - 0.1 - 0.3 = 0.6. The last three rows start with the
// whole picture.
test.each([
  ['inset(10% 20% 30% 40% round 50%)', 'inset(10% 20% 30% 40% round 50%)', 0.4 / 0.6],
  ['inset(0% 12.5% 0% 0% round 12%)', 'inset(0% 12.5% 0% 0% round 12%)', 0.875],
  [null, 'inset(0% 0% 0% 0%)', 1],
  ['circle(50%)', 'inset(0% 0% 0% 0%)', 1],
  ['inset(10%)', 'inset(0% 0% 0% 0%)', 1],
])('a crop of %s is shown and given back as %s', async (clipPath, expected, proportions) => {
  const { apply } = await crop(clipPath);
  press('apply');
  const [result, width, height] = apply.mock.lastCall!;
  expect(result).toBe(expected);
  expect(width / height).toBeCloseTo(2 * proportions);
});

test('the frame of a crop stays inside of the picture; another kind begins anew', async () => {
  const { dialog } = await crop('inset(0% 50% 0% 0% round 12%)');
  dialog.graph.moveCells([dialog.frame], -25, 500);
  const [, top, right] = /inset\((\S+) (\S+)/.exec(dialog.calcClipPath())!;
  expect(Number.parseFloat(top)).toBeGreaterThan(99);
  // The move to the left cuts the frame at the edge: its right inset grows from 50% to 60%.
  expect(right).toBe('60%');
  // Changing the kind brings back the insets that the dialog was opened with, but not the radius
  // of 12%.
  for (const kind of ['rectangle', 'rounded']) dialog.radios.get(kind).click();
  expect(dialog.calcClipPath()).toBe('inset(0% 50% 0% 0% round 5%)');
});

const openPoints = (cell: qzCell): any => {
  const dialog: any = new ConnectionPointsDialog(window.ui, cell);
  window.ui.showDialog(dialog.container, 350, 450, true, false, () => dialog.destroy());
  dialog.init();
  return dialog;
};

test('connection points that nobody has changed go on following the shape', () => {
  const cell = window.addVertex('html=1');
  expect(openPoints(cell).getMarkers()).not.toHaveLength(0);
  press('apply');
  expect(cell.style).toBe('html=1');
});

test('Escape asks before new connection points are lost', () => {
  const dialog = openPoints(window.addVertex('points=[]'));
  // The mock does nothing, as if the question were still open, so the dialog has to stay.
  const ask = vi.spyOn(window.ui, 'confirmDiscarding').mockReturnValue();
  dialog.createCPoint(20, 20);
  dialog.area.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }));
  expect(ask).toHaveBeenCalledOnce();
  expect(dialog.container.isConnected).toBe(true);
});

test('connection points are moved, typed and stored once each', () => {
  const { graph, addVertex } = window;
  const cell = addVertex('points=[]');
  const getPoints = (): string => graph.getCurrentCellStyle(cell)['points'];

  const dialog = openPoints(cell);
  const type = (field: string, value: string): void => {
    const input = dialog.inputs.get(field);
    input.value = value;
    input.dispatchEvent(new Event('change'));
  };
  const addAt = (x: number, y: number): any => {
    // Positions are shares of a shape of 100 by 60; reach shifts from the middle of a marker to
    // its corner.
    const marker = dialog.createCPoint(x * 100 - dialog.reach, y * 60 - dialog.reach);
    dialog.graph.setSelectionCell(marker);
    return marker;
  };
  // Left of the shape, x is held at 0 and the rest becomes an offset: -0.1 * 100 = -10.
  addAt(-0.1, 0.5);
  addAt(0.25, 1);
  addAt(0.25, 1);
  addAt(0, 0);
  type('x', '150');
  type('y', '');
  expect(dialog.inputs.get('x').value).toBe('100');
  const typed = addAt(0, 0);
  type('dy', '-7');
  // The move by 7 makes up for the typed -7, and 50 of 100 gives 0.5, hence [0.5,0,0,0,0].
  dialog.graph.moveCells([typed], 50, 7);
  press('apply');
  expect(getPoints()).toBe('[[0,0.5,0,-10,0],[0.25,1,0,0,0],[0.5,0,0,0,0],[1,0,0,0,0]]');

  const again = openPoints(cell);
  again.graph.removeCells(again.getMarkers());
  press('apply');
  expect(getPoints()).toBe('[]');
});
