import { TwoFingerGesture } from './TwoFingerGesture';

/** `growth` is how many times larger the fingers ask for the content since the last call; below 1 for smaller. */
export type WheelHandler = (
  event: any,
  up: boolean,
  force?: boolean,
  cx?: number,
  cy?: number,
  growth?: number,
) => void;

/** How far two fingers must spread or close before it counts as one step. */
const PINCH_STEP = 1.05;

const zoomed = new WeakSet<Node>();

/** Whether something already answers to pinches over the element. */
export const isPinchReported = (element: Node): boolean => {
  for (let node: Node | null = element; node; node = node.parentNode) if (zoomed.has(node)) return true;
  return false;
};

/** Reports the wheel, trackpad pinches (wheel events with Control) and two-finger touch pinches over an element. */
export function addWheelAndPinch(
  handler: WheelHandler,
  element: HTMLElement | Document,
  addListener: (element: EventTarget, name: string, handler: (event: any) => void) => void,
): void {
  zoomed.add(element);
  addListener(element, 'wheel', (event: WheelEvent) => {
    // Some systems turn the wheel sideways while Shift is held
    const delta = event.deltaY || event.deltaX;
    if (delta !== 0) handler(event, delta < 0);
  });

  let reported = 1;
  new TwoFingerGesture(
    target => element.contains(target),
    ({ phase, scale, clientX, clientY, event }) => {
      if (phase === 'start') reported = 1;
      const growth = scale / reported;
      if (growth > 1 / PINCH_STEP && growth < PINCH_STEP) return;
      reported = scale;
      handler(event, growth > 1, true, clientX, clientY, growth);
    },
  );
}
