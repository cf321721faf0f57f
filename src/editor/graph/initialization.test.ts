/*
 * These tests build a real graph in a container on the page and check what it does once it has
 * that container. Layouts are asked from its layout manager by the style of a new cell, or seen
 * through the geometry that they leave behind. Links and insert points are tried with events
 * dispatched on the elements, so they run through the listeners of the graph.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { qzStackLayout } from '../../core/layout/qzStackLayout';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { Graph } from '.';

let graph: Graph;

beforeEach(() => {
  // The container starts at the corner of the page, so client coordinates in the events below
  // equal coordinates in the container.
  document.body.innerHTML = '<div style="width:600px;height:400px;position:absolute;left:0;top:0"></div>';
  graph = new Graph(document.body.firstElementChild as HTMLElement);
});

const vertex = (style: string, parent?: qzCell, value = ''): qzCell =>
  graph.insertVertex(parent ?? null, null, value, 10, 10, 200, 80, style);
/**
 * Each call inserts a new cell, so the answer depends on its style, its parent and the event name,
 * not on earlier calls.
 */
const layoutOf = (style: string, eventName?: string, parent?: qzCell): any =>
  graph.layoutManager!.getLayout(vertex(style, parent), eventName);

describe('containers that arrange their children', () => {
  test('get a layout set up from their style', () => {
    const stack: qzStackLayout = layoutOf('childLayout=stackLayout;stackSpacing=0;allowGaps=1;marginTop=5');
    expect(stack).toMatchObject({
      horizontal: true,
      resizeParent: true,
      resizeParentMax: true,
      resizeLast: false,
      fill: true,
      allowGaps: true,
      gridSize: 20,
      marginTop: 5,
    });
    expect(layoutOf('childLayout=rack;rackUnitSize=14.8')).toMatchObject({ horizontal: false, gridSize: 14.8 });
    expect(layoutOf('childLayout=unknown')).toBeNull();
  });

  test('have none while they are folded, except racks', () => {
    for (const [name, expected] of [
      ['stackLayout', false],
      ['rack', true],
    ] as const) {
      const cell = vertex(`childLayout=${name}`);
      graph.model.setCollapsed(cell, true);
      expect(graph.layoutManager!.getLayout(cell) !== null).toBe(expected);
    }
  });

  test('pass sizes outwards only inside other such containers', () => {
    const stack = 'childLayout=stackLayout;';
    // The outer container decides here: a plain parent gives no layout for this event, while a
    // parent that is a stack gives one.
    expect(layoutOf(stack, qzEvent.BEGIN_UPDATE, vertex(''))).toBeNull();
    expect(layoutOf(stack, qzEvent.BEGIN_UPDATE, vertex(stack))).not.toBeNull();
  });

  test('are laid out with every change, and folded children stand across', () => {
    const stack = vertex('childLayout=stackLayout;horizontalStack=0;');
    const [first, second] = [vertex('', stack), vertex('swimlane;', stack)];
    // Both were inserted at y = 10 with a height of 80. The stack has moved them to 0 and 0 + 80
    // by the time the insertions are over, without any explicit call.
    expect([first, second].map(cell => cell.geometry!.y)).toEqual([0, 80]);
    graph.model.setStyle(second, 'swimlane;horizontal=0;startSize=30;');
    graph.model.setValue(second, 'A long title beside the lane');
    graph.foldCells(true, false, [second]);
    // The style says horizontal=0, but folding turns the title across, and the height shrinks to
    // that of the title.
    expect(graph.getCellStyle(second)['horizontal']).toBe(true);
    expect(second.geometry!.height).toBe(graph.getCellStyle(second)['startSize']);
  });
});

describe('lists of layouts', () => {
  test('set options, but replace nothing that layouts need', () => {
    // The text has to be parsed: in an object literal, __proto__ would set the prototype, while
    // JSON.parse makes it an ordinary key that the layout could copy.
    const config = JSON.parse('{"spacing":7,"graph":1,"execute":1,"__proto__":{"x":1},"constructor":1}');
    const [layout]: any[] = graph.createLayouts([{ layout: 'qzStackLayout', config }]);
    expect(layout).toMatchObject({ spacing: 7, graph });
    expect([typeof layout.execute, layout.x]).toEqual(['function', undefined]);
  });

  test('name known layouts only', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    // Plain objects inherit toString, so a lookup that accepts inherited names would find
    // something here.
    expect(() => graph.createLayouts([{ layout: 'toString' }])).toThrow();
    // The same mistakes in a style don't throw: broken JSON and a name that is no layout both give
    // null and are logged.
    expect([layoutOf('childLayout=[{'), layoutOf('childLayout=[{"layout":"Graph"}]')]).toEqual([null, null]);
    expect(log).toHaveBeenCalled();
  });
});

describe('a link in a label', () => {
  const click = (dx: number): MouseEvent => {
    const link = document.querySelector('a')!;
    const { left, top } = link.getBoundingClientRect();
    const fire = (type: string, x: number): void => {
      const options = { bubbles: true, clientX: left + 2 + x, clientY: top + 2, pointerType: 'mouse' };
      link.dispatchEvent(new PointerEvent(type, options));
    };
    fire('pointerdown', 0);
    fire('pointermove', dx);
    fire('pointerup', dx);
    // Dispatched pointer events cause no click by themselves. This one must be cancelable, or
    // defaultPrevented would stay false whatever the listeners do.
    const event = new MouseEvent('click', { bubbles: true, cancelable: true });
    link.dispatchEvent(event);
    return event;
  };

  test('is reported for a click, not for a drag, and never leaves the page', () => {
    const cell = vertex('html=1;', undefined, '<a href="https://example.com">x</a>');
    const clicked = vi.spyOn(graph, 'labelLinkClicked').mockImplementation(() => {});
    // A distance equal to the tolerance already counts as a drag. The click after it is still
    // consumed, so the link isn't followed.
    expect(click(graph.tolerance).defaultPrevented).toBe(true);
    expect(clicked).not.toHaveBeenCalled();
    click(1);
    expect(clicked.mock.calls.map(([state, link]) => [state.cell, link.nodeName])).toEqual([[cell, 'A']]);
  });
});

test('new cells go under the pointer while it is over the diagram', () => {
  const { container } = graph;
  // The pointer moves before the view changes. The point is worked out only when it is asked for,
  // with the scale and translation of that time: 120 / 2 - 10 = 50 and 60 / 2 - 0 = 30.
  container!.dispatchEvent(new MouseEvent('mousemove', { clientX: 120, clientY: 60 }));
  graph.view.scaleAndTranslate(2, 10, 0);
  expect([graph.isMouseInsertPoint(), graph.getInsertPoint().x, graph.getInsertPoint().y]).toEqual([true, 50, 30]);
  container!.dispatchEvent(new MouseEvent('mouseleave'));
  expect(graph.isMouseInsertPoint()).toBe(false);
});
