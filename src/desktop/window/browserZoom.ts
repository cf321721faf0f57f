/** Beside the canvas, the wheel with Control would make the whole window larger or smaller, which no command takes back. */
export function keepZoomFromBrowser(page: Window = window): void {
  page.addEventListener(
    'wheel',
    event => {
      if (event.ctrlKey) event.preventDefault();
    },
    { passive: false },
  );
}
