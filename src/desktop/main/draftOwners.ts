import fs from 'node:fs/promises';
import { getProgramId } from './settings';

/**
 * Others see the drafts that lie beside a file which they open too. These belong to the program that writes them, which
 * shows from time to time that it still runs.
 */

/** In milliseconds: a computer may sleep over night, and another one can have its clock wrong by some hours. */
export const leftBehindAfter = 24 * 3_600_000;

const start = '<!--draft of ';
const end = '-->';
/** Enough for the note at the end of a draft. */
const noteLength = 100;

interface OwnedText {
  data: string;
  /** Null for a draft that ends without a note. */
  owner: string | null;
}

export const addOwner = (data: string): string => `${data}${start}${getProgramId()}${end}`;

export function splitOwner(text: string): OwnedText {
  const at = text.endsWith(end) ? text.lastIndexOf(start) : -1;
  if (at < 0) return { data: text, owner: null };
  return { data: text.slice(0, at), owner: text.slice(at + start.length, -end.length) };
}

/** `changed` is the time at which the draft last showed a sign of life. */
export const belongsToOthers = (owner: string | null, changed: number): boolean =>
  owner !== null && owner !== getProgramId() && Date.now() - changed < leftBehindAfter;

/** Null for a file that isn't there. */
async function readEnd(file: string): Promise<{ text: string; changed: number } | null> {
  const handle = await fs.open(file).catch(() => null);
  if (!handle) return null;
  try {
    const { size, ctimeMs } = await handle.stat();
    const bytes = Buffer.alloc(Math.min(size, noteLength));
    await handle.read(bytes, 0, bytes.length, size - bytes.length);
    return { text: bytes.toString(), changed: ctimeMs };
  } finally {
    await handle.close();
  }
}

/** Whether somebody else is working on what a draft holds. */
export async function isOthersDraft(draft: string): Promise<boolean> {
  const last = await readEnd(draft);
  return !!last && belongsToOthers(splitOwner(last.text).owner, last.changed);
}

/** Shows others that the draft is still in use. False when it has gone, or its name is somebody else's by now. */
export async function keepDraft(draft: string): Promise<boolean> {
  const last = await readEnd(draft);
  if (!last || splitOwner(last.text).owner !== getProgramId()) return false;
  const { mtimeMs } = await fs.stat(draft);
  // It stays as old as the work in it, but the system notes the time of this change.
  await fs.utimes(draft, new Date(), mtimeMs / 1000).catch(() => {});
  return true;
}
