import { extend, feature } from '../../../core/compose';
import type { Failure } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** The stored version that the open pages come from, and collaboration, which only some storages offer. */
const versions = feature<CorvaneFile>()({
  /** What the storage tells of the version; two descriptors are equal when nobody wrote in between. */
  getDescriptor(): unknown {
    return null;
  },

  setDescriptor(_descriptor: unknown): void {},

  getCurrentRevisionId(): string | null {
    return null;
  },

  getLastModifiedDate(): Date {
    return this.lastSaved ?? new Date();
  },

  /** Reads the stored version as a file of its own; null when the storage has none to give. */
  getLatestVersion(success: (file: CorvaneFile | null) => void, _error?: Failure): void {
    success(null);
  },

  /**
   * Reads the stored version for a merge. What was written or merged meanwhile is newer than a late answer, which would
   * take it back: then it asks again.
   */
  getVersionToMerge(success: (file: CorvaneFile | null) => void, error?: Failure): void {
    const [descriptor, revision] = [this.getDescriptor(), this.getCurrentRevisionId()];
    const use = (latest: CorvaneFile | null): void => {
      if (this.getDescriptor() === descriptor && this.getCurrentRevisionId() === revision) success(latest);
      else this.getVersionToMerge(success, error);
    };
    this.getLatestVersion(use, error);
  },

  isSyncSupported(): boolean {
    return false;
  },

  /** The own pages are kept apart from those that the window shows. */
  isRealtime(): boolean {
    return this.ownPages !== null;
  },

  /** Whether others shall see changes before they are saved. */
  isRealtimeEnabled(): boolean {
    return false;
  },

  isRealtimeSupported(): boolean {
    return false;
  },

  /** 1 while connected; above 1 when that failed. */
  getRealtimeState(): number {
    return this.sync?.p2pCollab?.getState() ?? 0;
  },

  getRealtimeError(): { message?: string } | null {
    return null;
  },

  /** A write is complete without waiting for the others to be told. */
  isOptimisticSync(): boolean {
    return false;
  },
});

type Versions = typeof versions;
declare module './CorvaneFile' {
  interface CorvaneFile extends Versions {}
}
extend(CorvaneFile, versions);
