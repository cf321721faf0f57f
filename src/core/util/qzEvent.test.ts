/*
 * Checks the event helpers by sending real DOM events, or events fired on a source, and looking at
 * what the handlers received. The cases share no state except the page: the pinch test leaves its
 * two elements in the body. The gesture cases need a browser-like environment with constructors
 * for pointer and touch events.
 */
import { expect, test, vi } from 'vitest';
import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';
import { qzMouseEvent } from './qzMouseEvent';

test('listeners may remove themselves and each other while an event is announced', () => {
  const source = new qzEventSource();
  const log: string[] = [];
  const third = (): void => void log.push('third');
  const first = (): void => {
    log.push('first');
    source.removeListener(first);
    // Takes `third` off every name at once, since no name is given. It is skipped later in the
    // same firing of `a`, and the firing of `b` logs nothing.
    source.removeListener(third);
  };
  source.addListener('a', first);
  source.addListener('a', (sender, event) => log.push(`second ${sender === source} ${event.getProperty('key')}`));
  source.addListener('a', third);
  source.addListener('b', third);
  source.fireEvent(new qzEventObject('a', 'key', 1));
  source.fireEvent(new qzEventObject('b'));
  expect(log).toEqual(['first', 'second true 1']);
});

// Each event must be cancelable, or `defaultPrevented` would stay false whatever `consume` did.
test.each([
  [new MouseEvent('mousedown', { cancelable: true }), true],
  [new PointerEvent('pointerdown', { cancelable: true, pointerType: 'mouse' }), true],
  [new PointerEvent('pointerdown', { cancelable: true, pointerType: 'pen' }), false],
  [new PointerEvent('pointerdown', { cancelable: true, pointerType: 'touch' }), false],
  [new TouchEvent('touchstart', { cancelable: true }), true],
])('consuming a graph event keeps the platform from acting on it, except for pens and touch', (event, prevented) => {
  new qzMouseEvent(event).consume();
  expect(event.defaultPrevented).toBe(prevented);
});

test('an element that is released hears nothing any more, nor does what is in it', () => {
  const element = document.createElement('div');
  const inner = element.appendChild(document.createElement('b'));
  const handler = vi.fn();
  qzEvent.addListener(element, 'click', handler);
  qzEvent.addGestureListeners(inner, handler);
  // This event does not bubble, so only the listener on `inner` counts it: the one call expected
  // below.
  inner.dispatchEvent(new PointerEvent('pointerdown'));
  qzEvent.release(element);
  inner.dispatchEvent(new PointerEvent('pointerdown'));
  element.click();
  expect(handler).toHaveBeenCalledOnce();
});

test('two fingers that spread zoom in about their middle', () => {
  const element = document.body.appendChild(document.createElement('div'));
  const handler = vi.fn();
  qzEvent.addMouseWheelListener(handler, element);
  const other = document.body.appendChild(document.createElement('div'));
  other.addEventListener('pointerup', event => event.stopPropagation());
  const touch = (type: string, pointerId: number, clientX: number, target = element): void => {
    target.dispatchEvent(new PointerEvent(type, { pointerId, clientX, pointerType: 'touch', bubbles: true }));
  };
  // One that has left the element keeps its end to itself
  touch('pointerdown', 3, 100);
  touch('pointerup', 3, 100, other);
  touch('pointerdown', 1, 100);
  touch('pointerdown', 2, 200);
  // The fingers are now 104 apart instead of 100, and this small change alone makes no call.
  touch('pointermove', 2, 204);
  touch('pointermove', 2, 240);
  touch('pointerup', 2, 240);
  touch('pointermove', 1, 0);
  expect(handler).toHaveBeenCalledOnce();
  // The distance grew from 100 to 140, which gives 1.4, and the middle of 100 and 240 is 170.
  expect(handler.mock.calls[0].slice(1)).toEqual([true, true, 170, 0, 1.4]);
  element.dispatchEvent(new WheelEvent('wheel', { deltaY: 5 }));
  expect(handler.mock.lastCall![1]).toBe(false);
});
