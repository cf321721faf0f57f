/**
 * Types for finishing a build; the server also uses `hashedName` for caching.
 */
export const hashedName: RegExp;

export function finishServedFiles(folder: string, formerFolder: string): void;
