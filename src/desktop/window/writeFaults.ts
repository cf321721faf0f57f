import { qzResources } from '../../core/util/qzResources';

/** Why files are not written most often, by the system's codes. */
const faults: Record<string, string> = {
  ENOSPC: 'diskFull',
  EDQUOT: 'diskFull',
  EACCES: 'noWriteAccess',
  EPERM: 'noWriteAccess',
  EROFS: 'noWriteAccess',
  ENOENT: 'folderMissing',
  ENAMETOOLONG: 'nameTooLong',
};

/** An error of the main process in words for users; others as they are. */
export function explainWriteFault(error: unknown): unknown {
  const code = (error as { code?: string } | null)?.code ?? '';
  return Object.hasOwn(faults, code) ? { code, message: qzResources.get(faults[code]) } : error;
}
