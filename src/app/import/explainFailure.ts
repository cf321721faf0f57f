import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import { qzResources } from '../../core/util/qzResources';
import { DamagedFileError } from '../../editor/ui/DamagedFileError';
import { explainError } from '../../editor/ui/explainError';
import { isVisioDrawing, mayHoldDiagram, toPlainContent, UnreadableFileError } from './fileContents';

/** How files that are no text begin and end. */
const frames = [
  { names: /\.png$/i, start: '\x89PNG\r\n\x1a\n', end: 'IEND' },
  { names: /\.pdf$/i, start: '%PDF-', end: '%%EOF' },
  { names: /\.vs[dst][xm]$/i, start: 'PK\x03\x04', end: 'PK\x05\x06' },
];
const findFrame = (name: string): (typeof frames)[number] | undefined => frames.find(({ names }) => names.test(name));

/** Files that are known by their content, also where that was read as text. Diagrams may have the name of any text. */
const otherKinds = [
  { extension: 'png', start: /^[\x89\ufffd]PNG\r?\n/ },
  { extension: 'pdf', start: /^%PDF-/ },
  { extension: 'kestle', start: /^\s*(<\?xml[^>]*>\s*)?<(qzfile|qzGraphModel)[\s>]/, isText: true },
];

/** What a sound file needs that has the name of another kind; null for all others. */
function findRightName(name: string, content: string, cause: unknown): Error | null {
  const kind = otherKinds.find(({ start }) => start.test(content));
  if (!kind || name.toLowerCase().endsWith(`.${kind.extension}`) || (kind.isText && !findFrame(name))) return null;
  return new Error(qzResources.get('fileHasWrongName', [kind.extension]), { cause });
}

/** Systems fill with zeros what had not reached the disk. */
const zeros = '\0'.repeat(16);
export const isErased = (text: string): boolean => text.includes(zeros);

/** The text about a damage that shows in how a file begins and ends; null where that is as it should be. */
function findDamage(content: string, hasZeros: boolean, start: string, isWhole: boolean): string | null {
  if (!content) return 'fileIsEmpty';
  if (hasZeros) return 'fileIsErased';
  if (!content.startsWith(start)) return 'fileStartIsLost';
  return isWhole ? null : 'fileIsCutShort';
}

/** What the browser and unpacking say about data means nothing to users, except for faults in JSON. */
const isTechnical = (error: unknown): boolean =>
  error instanceof Error &&
  !(error instanceof SyntaxError) &&
  (error.constructor !== Error || typeof (error as { code?: unknown }).code === 'number');

const createError = (key: string, cause: unknown): Error => new DamagedFileError(qzResources.get(key), { cause });

/** Where the parser gave up says something only about XML, not about notes and other texts. */
function leaveOutPlace(text: string, error: unknown): unknown {
  const noDiagram = qzResources.get('notADiagramFile');
  const hasPlace = (error as Error | null)?.message?.startsWith(`${noDiagram} (`);
  return hasPlace && !/^[\s\ufeff]*</.test(text) ? new Error(noDiagram, { cause: error }) : error;
}

/** Why the text of a document can't be opened: it is damaged, or `error` says it. */
export function explainTextFailure(name: string, text: string, error: unknown): unknown {
  if (error instanceof DamagedFileError) return error;
  const misnamed = findRightName(name, text, error);
  if (misnamed) return misnamed;
  if (!/\.kestle$/i.test(name) && !mayHoldDiagram(text)) return leaveOutPlace(text, error);
  const content = text.replace(/^[\s\ufeff]+/, '');
  // The text inside a picture says nothing about how the file ends.
  const damage = findFrame(name) ? null : findDamage(content, isErased(text), '<', isWholeMarkup(content));
  if (damage) return createError(damage, error);
  const { cause } = error as Error;
  // Parsers know the place.
  const detail = cause && !isTechnical(cause) ? cause : error;
  if (isTechnical(detail)) return createError('fileIsUnreadable', error);
  return new DamagedFileError(explainError(detail) ?? qzResources.get('fileIsUnreadable'), { cause: error });
}

/** The same for a text that is no diagram, or not all of one. */
export const explainUnreadable = (name: string, text: string): unknown =>
  explainTextFailure(name, text, new Error(qzResources.get('fileIsUnreadable')));

/** The same for a file as it is on the disk. Those that are no text have one character per byte. */
export function explainFailure(name: string, content: string, error: unknown): unknown {
  const frame = findFrame(name);
  if (error instanceof UnreadableFileError) return error;
  if (!content) return createError('fileIsEmpty', error);
  // A sound document of another kind is not damaged
  if (isVisioDrawing(content) && !content.startsWith(frame?.start ?? 'PK')) return error;
  const misnamed = findRightName(name, content, error);
  if (misnamed) return misnamed;
  if (error instanceof DamagedFileError || !frame) return explainTextFailure(name, content, error);
  const hasZeros = content.startsWith(zeros) || content.endsWith(zeros);
  const damage = findDamage(content, hasZeros, frame.start, content.includes(frame.end));
  if (damage) return createError(damage, error);
  // A sound picture may just hold no diagram.
  return [error, (error as Error).cause].some(isTechnical) ? createError('fileIsUnreadable', error) : error;
}

/** The same for one of several files, as `readContent` gives it. */
export const explainFileFailure = (name: string, data: string, error: unknown): Error =>
  new Error(`${name}: ${explainError(explainFailure(name, toPlainContent(data), error))}`);
