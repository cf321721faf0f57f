/**
 * Drafts belong to the window that writes them for as long as it is open. What no window claims was left behind by a
 * crash.
 */

export function claimDraft(name: string): void {
  // The claim ends with the page, however that ends.
  navigator.locks?.request(name, { ifAvailable: true }, () => new Promise(() => {})).catch(() => {});
}

export async function getClaimedDrafts(): Promise<Set<string>> {
  const { held = [] } = (await navigator.locks?.query()) ?? {};
  return new Set(held.map(({ name }) => name!));
}
