/**
 * With the middle button, which moves the diagram, systems such as Linux also paste what is selected in any program. That
 * follows at once when the button is released.
 */
let isReleased = false;

window.addEventListener(
  'pointerup',
  ({ button }) => {
    if (button !== 1) return;
    isReleased = true;
    setTimeout(() => {
      isReleased = false;
    });
  },
  true,
);

/** Whether a paste that comes now is one of the middle button. */
export const pastesByButton = (): boolean => isReleased;
