/**
 * Tells on the window that the page may be left: what is still going on with a diagram ends now. Listeners of `beforeunload`
 * itself run in the order in which they came, so that the question would be decided first.
 */
export const LEAVING = 'leaving';

/** Has the browser ask before the page is left, where that is needed. Gives what ends this. */
export function askOnLeaving(isNeeded: () => boolean): () => void {
  const ask = (event: BeforeUnloadEvent): void => {
    window.dispatchEvent(new Event(LEAVING));
    if (isNeeded()) event.preventDefault();
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
