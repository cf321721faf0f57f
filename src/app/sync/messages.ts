import type { PagePatch } from '../../editor/diff/patchFormat';

/** What windows tell each other about a file. Everything here comes from outside. */

/** A message on its way: the payload, and what the channels note about it. */
export interface Envelope {
  Type: number;
  DocumentMessage: { Base64: string | null };
  /** Numbers the messages of one window. */
  RequestId?: number;
}

export interface DataRecord {
  /** What happened: another name or state ("desc"), somebody came or went, or an edit that isn't saved ("change"). */
  a?: 'desc' | 'join' | 'leave' | 'change';
  /** "optimistic": a version will be there soon. */
  type?: string;
  /** When the stored file was last changed, in milliseconds since 1970. */
  m?: number;
  /** The encoded name of who came or went. */
  name?: string;
  diff?: { d: DataRecord };
  c?: PagePatch[];
  /** Who made the change and, behind the last dot, how many came before; of a write, the last change that it holds. */
  id?: string;
  t?: number;
}

export interface ChangeRecord extends DataRecord {
  a: 'change';
  c: PagePatch[];
  id: string;
}

/** The payload as it arrives: the sender's protocol and what it tells. */
export interface Payload {
  v: number;
  d?: DataRecord;
  /** The window that it comes from, which may hear it too. */
  from?: string;
}

type Check = (value: any) => boolean;

const isText: Check = value => typeof value === 'string';
const isObject: Check = value => typeof value === 'object' && value !== null && !Array.isArray(value);
const isOptional =
  (check: Check): Check =>
  value =>
    value === undefined || check(value);
const isListOf =
  (check: Check): Check =>
  value =>
    Array.isArray(value) && value.every(check);
const isMapOf =
  (check: Check): Check =>
  value =>
    isObject(value) && Object.values(value).every(check);
/** Members that aren't named are left alone. */
const isRecord =
  (members: Record<string, Check>): Check =>
  value =>
    isObject(value) && Object.entries(members).every(([name, check]) => check(value[name]));

const isCellPatch = isRecord({
  i: isOptional(isListOf(isRecord({ id: isText }))),
  r: isOptional(isListOf(isText)),
  u: isOptional(isMapOf(isObject)),
});
const isPageUpdate = isRecord({
  cells: isOptional(isCellPatch),
  view: isOptional(isMapOf(isText)),
  previous: isOptional(isText),
  name: isOptional(isText),
});

/** Whether a value has the form of a difference between documents, so that it can be applied. */
export const isPagePatch: Check = isRecord({
  i: isOptional(isListOf(isRecord({ id: isText, data: isText, previous: isText }))),
  r: isOptional(isListOf(isText)),
  u: isOptional(isMapOf(isPageUpdate)),
});

const isChange = isRecord({ c: isListOf(isPagePatch), id: isText });

/** The sender of a change, and its number. */
export function readChangeId(id: string): [sender: string, number: number] {
  const dot = id.lastIndexOf('.');
  return [id.slice(0, dot), Number(id.slice(dot + 1))];
}

export const readChange = (record: DataRecord): ChangeRecord | null =>
  isChange(record) ? (record as ChangeRecord) : null;
