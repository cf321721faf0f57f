/**
 * Gives TypeScript the signatures for find-browser.mjs, where null means that no browser is
 * installed.
 */
export function browserCandidates(platform?: string, env?: Record<string, string | undefined>, home?: string): string[];
export function findBrowser(): string | null;
