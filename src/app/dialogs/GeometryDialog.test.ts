/*
 * Runs the geometry dialog inside a whole application: two shapes that differ only in width are
 * selected, the dialog is opened by its action, filled in and applied. The application is created
 * before the test and destroyed after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzConstants } from '../../core/util/qzConstants';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

test('places and sizes are shown in the unit of the view, and only what is typed changes', () => {
  const { graph } = app.editor;
  graph.view.unit = qzConstants.MILLIMETERS;
  const cells = [100, 200].map(width => graph.insertVertex(null, null, '', 100, 50, width, 30, 'rotation=12.345'));
  graph.setSelectionCells(cells);
  app.actions.get('editGeometry')!.funct();
  const getField = (name: string): HTMLInputElement => document.querySelector(`.geDialog [aria-label="${name}"]`)!;
  const names = ['Left', 'Top', 'Width', 'Height'];
  expect(names.map(name => getField(name).value)).toEqual(['25.4 mm', '12.7 mm', '', '7.62 mm']);
  getField('Width').value = '5 cm';
  getField('Top').value = '10';
  document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();
  for (const { geometry, style } of cells) {
    // 100 pixels are 25.4 mm, so 5 cm give 196.85, and 10 without a unit counts as millimetres and
    // gives 39.37.
    expect([geometry!.x, geometry!.y, geometry!.width, geometry!.height].map(Math.round)).toEqual([100, 39, 197, 30]);
    expect(style).toBe('rotation=12.345');
  }
});
