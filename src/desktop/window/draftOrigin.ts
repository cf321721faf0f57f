import type { LocalFile } from '../../app/files/LocalFile';
import { fromBase64, toBase64 } from '../../core/io/base64';
import { RestingText } from '../../core/util/RestingText';

/**
 * Drafts carry the content of the file that they were made from. Somebody else may change the file before a draft is
 * restored: only with that content can both be told apart and merged.
 */
export interface Origin {
  /** The time of the file. */
  mtimeMs: number;
  /** Empty where the content isn't known. */
  packed: string;
}

const start = '<!--made from ';
const end = '-->';

/** By the status of the file, of which there is a new one after each time that it was read or written. */
const notes = new WeakMap<object, Promise<string>>();

async function writeNote(file: LocalFile): Promise<string> {
  const { mtimeMs } = file.stat;
  const packed = await file.packShadowData();
  return `${start}${mtimeMs} ${packed ? toBase64(packed) : ''}${end}`;
}

/** What belongs into the drafts of a file as it is open now. */
export function noteOrigin(file: LocalFile): Promise<string> {
  const { stat } = file;
  if (!stat) return Promise.resolve('');
  const note = notes.get(stat) ?? writeNote(file);
  notes.set(stat, note);
  return note;
}

/** The note stands before the end tag of the document, which remains one that any program can open. */
export function addNote(text: string, note: string): string {
  const at = text.lastIndexOf('</');
  return at < 0 ? text : text.slice(0, at) + note + text.slice(at);
}

export function splitDraft(text: string): { data: string; origin: Origin | null } {
  const from = text.lastIndexOf(start);
  const to = text.indexOf(end, from);
  if (from < 0 || to < 0) return { data: text, origin: null };
  const [time, packed] = text.slice(from + start.length, to).split(' ');
  return {
    data: text.slice(0, from) + text.slice(to + end.length),
    origin: { mtimeMs: Number(time), packed },
  };
}

/** The content of the file at that time; null where it isn't known. */
export const readOrigin = ({ packed }: Origin): string | null =>
  packed ? RestingText.unpack(fromBase64(packed)) : null;
