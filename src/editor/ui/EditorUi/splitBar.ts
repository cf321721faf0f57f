/*
 * Lets users size a part of the window by dragging or clicking a bar. A press notes where the drag
 * starts, moves report each new size through onChange, and a click swaps the size with nothing.
 * The current size is read back from the bar's own left or bottom style, so onChange has to place
 * the bar at once.
 */
import { extend, feature } from '../../../core/compose';
import { EditorUi } from './EditorUi';

const splitBar = feature<EditorUi>()({
  /**
   * Makes an element a bar that changes a size when it is dragged. A click collapses it to nothing, the next click
   * restores the size.
   */
  addSplitHandler(elt: HTMLElement, horizontal: boolean, dx: number, onChange: (value: number) => void): void {
    let start: { x: number; y: number; value: number } | null = null;
    let collapsedFrom: number | null = null;
    let ignoreClick = false;
    elt.style.touchAction = 'none';
    const getValue = (): number =>
      horizontal
        ? Number.parseInt(elt.style.left || '0', 10)
        : Number.parseInt(elt.style.bottom || '0', 10) + dx - this.footerHeight;

    const move = (event: PointerEvent): void => {
      if (!start) return;
      const distance = horizontal ? event.clientX - start.x : start.y - event.clientY;
      onChange(Math.max(0, start.value + distance - dx));
      // A drag that changed the size can end in a click too, which must not collapse the bar. A
      // press that changed nothing still counts as a click.
      if (getValue() !== start.value) {
        ignoreClick = true;
        collapsedFrom = null;
      }
      event.preventDefault();
    };
    const end = (event: PointerEvent): void => {
      move(event);
      start = null;
    };
    elt.addEventListener('pointerdown', event => {
      start = { x: event.clientX, y: event.clientY, value: getValue() };
      ignoreClick = false;
      event.preventDefault();
    });
    elt.addEventListener('click', event => {
      if (ignoreClick || !this.hsplitClickEnabled) return;
      const next = collapsedFrom === null ? 0 : collapsedFrom - dx;
      // The two sizes swap: with dx 0, a click takes 200 to 0, and the next one brings 200 back.
      collapsedFrom = getValue();
      onChange(next);
      event.preventDefault();
    });
    // On the document, so that a drag goes on when the pointer leaves the bar.
    document.addEventListener('pointermove', move);
    const ends = ['pointerup', 'pointercancel'] as const;
    for (const name of ends) document.addEventListener(name, end);
    this.destroyFunctions?.push(() => {
      document.removeEventListener('pointermove', move);
      for (const name of ends) document.removeEventListener(name, end);
    });
  },
});

type SplitBar = typeof splitBar;
declare module './EditorUi' {
  interface EditorUi extends SplitBar {}
}
extend(EditorUi, splitBar);
