import type { EditorUi } from '../../editor/ui/EditorUi';

/** How often it is tried again, in milliseconds. */
const INTERVAL = 50;

/** Begins long work at once, or when what is going on is over. */
export function whenFree({ spinner, destroyFunctions }: EditorUi, begin: () => void): void {
  if (!spinner.active) {
    begin();
    return;
  }
  const timer = setInterval(() => {
    if (spinner.active) return;
    clearInterval(timer);
    begin();
  }, INTERVAL);
  destroyFunctions?.push(() => clearInterval(timer));
}
