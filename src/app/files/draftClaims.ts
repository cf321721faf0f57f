/**
 * Drafts belong to the window that writes them for as long as it is open. What no window claims was left behind by a
 * crash.
 */

/** Ends the claims of this window. */
const releases = new Map<string, () => void>();

/** The claim lasts until the draft is gone or the page ends, however that happens. */
export function claimDraft(name: string): void {
  if (releases.has(name)) return;
  const claim = new Promise<void>(resolve => releases.set(name, resolve));
  navigator.locks?.request(name, () => claim).catch(() => {});
}

/** Claims a draft that was left behind; false when another window has been faster. */
export function takeDraft(name: string): Promise<boolean> {
  if (!navigator.locks || releases.has(name)) return Promise.resolve(true);
  return new Promise(resolve => {
    const take = (lock: Lock | null): Promise<void> | void => {
      resolve(lock !== null);
      if (lock) return new Promise(release => releases.set(name, release));
    };
    navigator.locks.request(name, { ifAvailable: true }, take).catch(() => resolve(true));
  });
}

/** Another window may take the name of a draft that is gone. */
export function releaseDraft(name: string): void {
  releases.get(name)?.();
  releases.delete(name);
}

export async function getClaimedDrafts(): Promise<Set<string>> {
  const { held = [] } = (await navigator.locks?.query()) ?? {};
  return new Set(held.map(({ name }) => name!));
}
