import type { PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import type { Failure, Success } from '../fileTypes';

/** Keeps a file in step with other windows that have it open. */
export interface FileSync {
  lastModified: Date | null;
  /** A change was announced while the file was being written. */
  remoteFileChanged?: unknown;
  /** The pages as the window showed them after the last merge. */
  snapshot?: DiagramPage[] | null;

  start(): void;
  stop(): void;
  destroy(): void;
  localFileChanged(): void;
  sendLocalChanges(): void;
  fileChangedNotify(data?: unknown): void;
  fileChanged(success: Success, error: Failure, isAborted?: () => boolean): unknown;
  cleanup(success: Success, error: Failure, isPatched?: boolean): void;
  scheduleCleanup(lazy?: boolean): void;
  patchRealtime(
    patches: PagePatch[],
    backup: PagePatch | null,
    own: PagePatch | null,
    immediate?: boolean,
  ): PagePatch | null;
  fileSaved(
    pages: DiagramPage[],
    previousDescriptor: unknown,
    success: Success,
    error: Failure,
    token?: string | null,
    checksum?: number | null,
  ): void;
  createToken(secret: string, success: (token: string) => void, error: Failure): void;
  resetUpdateStatusThread(): void;
  updateOnlineState(): void;
  /** A write is about to start. */
  fileSaving(): void;
  /** Others wrote first: merges what they wrote, so that the write can be tried again. */
  fileConflict(descriptor: unknown, success: Success, error: Failure): void;
  /** Takes over a descriptor that was just loaded. */
  updateDescriptor(descriptor: unknown): void;
  /** Tells the others of another name or state; `revisionId` is that of the version before. */
  descriptorChanged(revisionId: string | null): void;
}
