/** Who types, scrolls or drags goes on within this time, in milliseconds. */
const PAUSE = 300;

let lastInput = Number.NEGATIVE_INFINITY;
let isPressed = false;
let isListening = false;
/** What the user waits for now. */
const awaited = new Set<object>();

const onInput = (): void => {
  lastInput = performance.now();
};

/** Moves without a button don't count, but tell of one that was released outside of the window. */
const onPointer = ({ buttons }: PointerEvent): void => {
  if (buttons !== 0 || isPressed) onInput();
  isPressed = buttons !== 0;
};

function listen(): void {
  if (isListening) return;
  isListening = true;
  for (const name of ['keydown', 'wheel'] as const) {
    window.addEventListener(name, onInput, { capture: true, passive: true });
  }
  for (const name of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel'] as const) {
    window.addEventListener(name, onPointer, { capture: true, passive: true });
  }
}

/** Says whether the user waits for something, which all that is done in the background would only make longer. */
export function setAwaited(work: object, isAwaited: boolean): void {
  if (isAwaited) awaited.add(work);
  else awaited.delete(work);
}

/** How long no task in the background may begin yet, in milliseconds. */
const getWait = (): number => (isPressed || awaited.size > 0 ? PAUSE : lastInput + PAUSE - performance.now());

export const areHandsResting = (): boolean => getWait() <= 0;

/**
 * Runs a task once no button is held down, no key was pressed for a moment and nobody waits for something else: work in
 * the background would make the window answer late. Returns what calls it off.
 */
export function whenHandsRest(task: () => void): () => void {
  listen();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const attempt = (): void => {
    const wait = getWait();
    if (wait > 0) timer = setTimeout(attempt, wait);
    else task();
  };
  attempt();
  return () => clearTimeout(timer);
}
