/*
 * Checks the rulers in a whole application, opened anew for each test and destroyed after it.
 * Apart from the texts of the units, the tests compare boxes measured on the screen, so they need
 * an environment with real layout. They use `app.ruler` without switching it on, and so rely on an
 * application that starts with rulers.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzConstants } from '../../core/util/qzConstants';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { qzSettings } from '../start/qzSettings';

let app: App;
beforeEach(() => {
  app = openApplication();
  // As the page's styles have it
  Object.assign(app.diagramContainer.style, { position: 'absolute', overflow: 'auto' });
  // A cell this far out makes the diagram large enough for the scroll positions that the tests
  // use.
  app.editor.graph.insertVertex(null, null, '', 4000, 4000, 80, 40);
  app.refresh();
});

afterEach(() => app.destroy());

const { POINTS, MILLIMETERS, METERS, INCHES } = qzConstants;

// 100 pixels are one inch, hence 25.4 millimetres or 0.0254 metres.
test.each([
  [POINTS, '100'],
  [MILLIMETERS, '25.4'],
  [METERS, '0.0254'],
  [INCHES, '1.00'],
])('in the unit %i, 100 pixels read %s', (unit, text) => {
  app.ruler!.setUnit(unit);
  expect([app.ruler!.hRuler, app.ruler!.vRuler].map(ruler => ruler.formatText(100))).toEqual([text, text]);
});

test('numbers stand where the diagram has these positions, wherever it is scrolled to, and while it is zoomed', () => {
  const { graph } = app.editor;
  const cell = graph.insertVertex(null, null, '', 200, 200, 80, 40);
  graph.zoomTo(2);
  // Brings the left edge of the cell to 130 pixels from the left edge of the canvas.
  app.diagramContainer.scrollTo(graph.view.getState(cell)!.x - 130, 0);
  const scale = app.ruler!.hRuler.container.querySelector('svg')!;
  const left = (element: Element): number => element.getBoundingClientRect().left;
  // The cell starts at x = 200, so the number 200 should be as far from the start of the ruler as
  // the cell is from that of the canvas. The result is the difference in pixels.
  const getDistance = (): number => {
    app.ruler!.setUnit(POINTS);
    const number = [...scale.querySelectorAll('text')].find(({ textContent }) => textContent === '200')!;
    const place = left(graph.view.getState(cell)!.shape!.node) - left(app.diagramContainer);
    return Math.abs(left(number) - left(scale) - place);
  };
  expect(getDistance()).toBeLessThan(5);
  const options = { deltaY: 100, ctrlKey: true, clientX: left(app.diagramContainer), bubbles: true, cancelable: true };
  app.diagramContainer.dispatchEvent(new WheelEvent('wheel', options));
  expect(getDistance()).toBeLessThan(5);
  // A press ends the preview
  app.diagramContainer.dispatchEvent(new PointerEvent('pointerdown'));
  expect(getDistance()).toBeLessThan(5);
});

test('no number is cut off at the ends of a ruler, where it would read as another one', () => {
  const { hRuler } = app.ruler!;
  hRuler.container.style.fontSize = '9px';
  const start = hRuler.container.querySelector('svg')!.getBoundingClientRect().left;
  const end = start + app.diagramContainer.clientWidth;
  // Eight positions from 1500 to 1549, so that the ends of the ruler fall at different places
  // between the numbers.
  for (let shift = 0; shift < 50; shift += 7) {
    app.diagramContainer.scrollTo(1500 + shift, 0);
    app.ruler!.setUnit(POINTS);
    for (const number of hRuler.container.querySelectorAll('text')) {
      const { left, right } = number.getBoundingClientRect();
      expect([left >= start, right < end + 4]).toEqual([true, true]);
    }
  }
});

test('the diagram stays where it is when the rulers come and go, and the choice is kept', () => {
  const cell = app.editor.graph.insertVertex(null, null, '', 200, 200, 80, 40);
  // Away from the edge, because a scroll position can't go below 0 to make up for a shift.
  app.diagramContainer.scrollTo(50, 50);
  const place = (): number[] => {
    const { x, y } = app.editor.graph.view.getState(cell)!.shape!.node.getBoundingClientRect();
    return [x, y];
  };
  const before = place();
  const ruler = app.actions.get('ruler')!;
  // The rulers are shown at first, so the first run of the command hides them and the second
  // brings them back.
  for (const isOn of [false, true]) {
    ruler.funct();
    expect([ruler.isSelected(), qzSettings.settings.isRulerOn, place()]).toEqual([isOn, isOn, before]);
  }
});
