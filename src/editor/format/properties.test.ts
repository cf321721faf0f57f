/*
 * Checks the list of properties in the style tab: which ones a selection offers, how values are
 * shown and read back, and what an edit writes into the style. Properties come from the shape,
 * from lists common to vertices or edges, and from a `customProperties` attribute on the value of
 * a cell, which `addVertexWith` fills. Each test first sets `propertiesCollapsed` to false so that
 * the rows are there to be found.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { openPanel, type TestPanel } from './openPanel.testing';

/** A vertex that brings its own properties along. */
function addVertexWith({ graph }: TestPanel, properties: unknown, style = ''): qzCell {
  const value = qzUtils.createXmlDocument().createElement('object');
  // A string goes in as it is, so that a test can also pass text that isn't valid JSON.
  value.setAttribute('customProperties', typeof properties === 'string' ? properties : JSON.stringify(properties));
  return graph.insertVertex(null, null, value, 0, 0, 100, 60, style);
}

const names = ({ ui }: TestPanel): string[] =>
  [...ui.format!.container.querySelectorAll('.gePropRow > span')].map(element => element.textContent);

test('cells share the properties that all of them have, by name and type', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  const sides = panel.addVertex('shape=partialRectangle;');
  const plain = panel.addVertex('', 200);
  panel.show('style', sides, panel.addVertex('shape=partialRectangle;', 400));
  expect(names(panel)).toEqual(expect.arrayContaining(['property.Top Line', 'property.Movable']));
  panel.show('style', sides, plain);
  expect(names(panel)).toContain('property.Resizable');
  // The plain vertex has no such side, and one cell without a property is enough to drop it for
  // all.
  expect(names(panel)).not.toContain('property.Top Line');
  panel.show('style', sides, panel.addEdge(sides, plain));
  expect(names(panel)).toContain('property.Movable');
  // An edge can be moved like a vertex but has no property for resizing, so the mixed selection
  // keeps just the first.
  expect(names(panel)).not.toContain('property.Resizable');
});

test('properties from a document are used as far as they make sense', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  const own = { name: 'level', dispName: 'Level', type: 'int', min: 1, max: 3, defVal: 2 };
  // None of these can be used: two aren't objects, a semicolon in a name would break the style
  // string, one type is unknown, and an enum comes without its choices.
  const bad = [null, 7, { name: 'a;b', type: 'int' }, { name: 'c', type: 'magic' }, { name: 'd', type: 'enum' }];
  const cell = addVertexWith(panel, [...bad, own]);
  panel.show('style', cell);
  // The style has no `level` yet, so the field shows the default of 2.
  expect(panel.find('property.Level').value).toBe('2');
  panel.type('property.Level', '9');
  // The 9 is cut to the maximum of 3 rather than refused.
  expect(panel.graph.getCellStyle(cell)['level']).toBe(3);
  expect(names(panel).filter(name => /property\.(a;b|c|d)$/.test(name))).toEqual([]);

  // Broken JSON costs the cell its own properties, not the common ones.
  panel.show('style', addVertexWith(panel, '[{'));
  expect(names(panel)).toContain('property.Movable');
});

test('numbers that a drag has left are shown short, and stay exact until somebody types another', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  const cell = addVertexWith(panel, [{ name: 'angle', dispName: 'Angle', type: 'float' }], 'angle=0.25477321667;');
  panel.show('style', cell);
  const field = panel.find('property.Angle');
  // Focus and blur without typing must not write the rounded text back, or a mere visit to the
  // field would turn 0.25477321667 into 0.2548.
  field.focus();
  field.blur();
  expect([field.value, cell.style]).toEqual(['0.2548', 'angle=0.25477321667;']);
});

test('lengths are shown and typed in the unit of the view', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  panel.graph.view.unit = qzConstants.MILLIMETERS;
  const cell = panel.addVertex('perimeterSpacing=10;');
  panel.show('style', cell);
  const name = 'property.Distance of Connectors';
  expect(panel.find(name).value).toMatch(/^2\.54 /);
  panel.type(name, '4');
  // 10 pixels are 2.54 mm, so 4 mm become 4 / 0.254 = 15.748 pixels in the style.
  expect([panel.find(name).value.split(' ')[0], cell.style]).toEqual(['4', 'perimeterSpacing=15.748;']);
});

test('the usual value can be typed for cells that differ', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  const properties = [{ name: 'level', dispName: 'Level', type: 'int', defVal: 2 }];
  const cells = ['level=5;', 'level=7;'].map(style => addVertexWith(panel, properties, style));
  panel.show('style', ...cells);
  const field = panel.find('property.Level');
  field.focus();
  // The event counts as typing although the text stays the same. Without it the field would stand
  // for several values, and leaving it would change nothing.
  field.dispatchEvent(new Event('input'));
  field.blur();
  expect(cells.map(cell => panel.graph.getCellStyle(cell)['level'])).toEqual([2, 2]);
});

test('a shape that shall follow its text does so at once', () => {
  const panel = openPanel();
  panel.ui.propertiesCollapsed = false;
  const cell = panel.addVertex('html=1;');
  cell.geometry!.width = 300;
  panel.show('style', cell);
  panel.find('property.Fits its Text').click();
  // The cell has no label, so fitting it shrinks the width of 300 right away, without waiting for
  // an edit of the text.
  expect(cell.geometry!.width).toBeLessThan(100);
});

test('an edit of an array also changes its count and the lists that depend on it, in one step', () => {
  const panel = openPanel();
  const { graph, find, steps, ui } = panel;
  ui.propertiesCollapsed = false;
  const list = { name: 'parts', dispName: 'Parts', type: 'dynamicArr', subType: 'int', subDefVal: '5' };
  // `sizes` holds one entry for each port, and 1 fills the places that are missing. The property
  // has no `dispName`, so its row is found by its name.
  const count = { name: 'ports', type: 'int', dependentProps: ['sizes'], dependentPropsDefVal: ['1'] };
  const cell = addVertexWith(panel, [{ ...list, countProperty: 'partCount' }, count], 'parts=3,4;sizes=7,8,9;');
  const style = (): unknown[] => ['parts', 'partCount', 'sizes'].map(key => graph.getCellStyle(cell)[key]);
  panel.show('style', cell);
  const before = steps();
  find('add').click();
  // The new item takes `subDefVal`, 5, and `partCount` is written along with it. `sizes` depends
  // on `ports` and stays.
  expect([style(), steps() - before]).toEqual([['3,4,5', 3, '7,8,9'], 1]);
  // Rebuilds the rows so that the delete buttons belong to the three items there are now.
  ui.format!.immediateRefresh();
  // `find` returns the first match, so this removes the 3 at the front and leaves 4,5.
  find('delete').click();
  ui.format!.immediateRefresh();
  expect(style()).toEqual(['4,5', 2, '7,8,9']);

  panel.type('property.ports', '4');
  // Four ports against three sizes: one default is appended. With two ports below, the list is cut
  // from the end to 7,8.
  expect(style()[2]).toBe('7,8,9,1');
  panel.type('property.ports', '2');
  expect(style()[2]).toBe('7,8');
});
