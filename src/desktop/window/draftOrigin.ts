import { inflateSync } from 'fflate';
import type { LocalFile } from '../../app/files/LocalFile';
import { fromBase64, toBase64 } from '../../core/io/base64';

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

/** Empty for a text that bytes can't keep. */
async function pack(text: string): Promise<string> {
  if (/\p{Surrogate}/u.test(text)) return '';
  const stream = new Blob([text]).stream().pipeThrough(new CompressionStream('deflate-raw'));
  return toBase64(new Uint8Array(await new Response(stream).arrayBuffer()));
}

async function writeNote({ stat, shadowData }: LocalFile): Promise<string> {
  return `${start}${stat.mtimeMs} ${shadowData === null ? '' : await pack(shadowData)}${end}`;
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

/** With the byte order mark that a text may begin with. */
const utf8 = new TextDecoder('utf-8', { ignoreBOM: true });

/** The content of the file at that time; null where it isn't known. */
export const readOrigin = ({ packed }: Origin): string | null =>
  packed ? utf8.decode(inflateSync(fromBase64(packed))) : null;
