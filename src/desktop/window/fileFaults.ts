import { qzResources } from '../../core/util/qzResources';

/** Texts for what systems say about files, by their codes. */
type Faults = Record<string, string>;

/** What is said about disks and network folders that don't answer. */
const silence =
  'EIO ENXIO ENODEV ESTALE ENOTCONN ETIMEDOUT ECONNABORTED ECONNRESET EHOSTDOWN EHOSTUNREACH ENETDOWN ENETUNREACH';

const faultsOfPlaces: Faults = {
  ...Object.fromEntries(silence.split(' ').map(code => [code, 'diskSilent'])),
  EBUSY: 'fileInUse',
};

const writeFaults: Faults = {
  ...faultsOfPlaces,
  ENOSPC: 'diskFull',
  EDQUOT: 'diskFull',
  EACCES: 'noWriteAccess',
  EPERM: 'noWriteAccess',
  EROFS: 'noWriteAccess',
  ENOENT: 'folderMissing',
  ENOTDIR: 'folderMissing',
  ENAMETOOLONG: 'nameTooLong',
  EISDIR: 'folderHasName',
};

const readFaults: Faults = {
  ...faultsOfPlaces,
  EACCES: 'noReadAccess',
  EPERM: 'noReadAccess',
  ENOENT: 'fileNotFound',
  EILSEQ: 'nameInOldEncoding',
};

/**
 * Names that aren't written in UTF-8, as from old archives, lose letters on their way here. Nothing is found by such a name,
 * though the file is there.
 */
export const hasLostLetters = (path: string): boolean => path.includes('\uFFFD');

const find = (faults: Faults, code: string): string | null =>
  Object.hasOwn(faults, code) ? qzResources.get(faults[code]) : null;

const codeOf = (error: unknown): string => (error as { code?: string } | null)?.code ?? '';

/** An error of the main process in words for users; others as they are. The system's own texts are in English. */
export function explainWriteFault(error: unknown): unknown {
  const code = codeOf(error);
  return code ? { code, message: find(writeFaults, code) ?? `${qzResources.get('unknownError')} (${code})` } : error;
}

/** Why the system doesn't let a file be read; null where it says nothing that users would understand. */
export const explainReadFault = (error: unknown): string | null => find(readFaults, codeOf(error));
