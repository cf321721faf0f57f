import { defaults, extend, feature } from '../../../core/compose';
import { isNoticeServiceAvailable } from '../../sync/services';
import type { Failure } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/**
 * What a storage that several people write to tells of its versions. The kinds replace at least `isSyncSupported`,
 * `loadDescriptor`, `getDescriptorRevisionId` and `getLatestVersion`: that is enough for following what others write.
 * Those that also keep a channel id with the file can be told of writes at once, where a service for this is set up.
 */
const channel = feature<CorvaneFile>()({
  /** Whether the storage itself is asked for changes from time to time. Needed wherever nobody announces them. */
  isPolling(): boolean {
    return !isNoticeServiceAvailable() || !this.getChannelId();
  },

  /** Milliseconds between two questions. */
  getPollingInterval(): number {
    return 10_000;
  },

  /** Names the file among those that the services know; everybody who can read the file knows it. */
  getChannelId(): string | null {
    return null;
  },

  /** Enciphers what windows tell each other: 32 characters. Without one, the services can read the messages. */
  getChannelKey(): string | null {
    return null;
  },

  /** Gives the revision id of the stored version, -1 when it can't be told. */
  getLatestVersionId(success: (id: string | -1) => void, error?: Failure): void {
    this.loadPatchDescriptor(
      descriptor => success((descriptor ? this.getDescriptorRevisionId(descriptor) : null) ?? -1),
      error,
    );
  },

  loadDescriptor(success: (descriptor: unknown) => void, _error?: Failure): void {
    success(null);
  },

  /** Gives a descriptor that may tell only the version; storages replace it where that is cheaper. */
  loadPatchDescriptor(success: (descriptor: unknown) => void, error?: Failure): void {
    this.loadDescriptor(success, error);
  },

  /** Takes what the new descriptor tells of the version into the present one. */
  patchDescriptor(_descriptor: unknown, patch: unknown): void {
    this.setDescriptor(patch);
  },

  getDescriptorRevisionId(_descriptor: unknown): string | null {
    return null;
  },

  setDescriptorRevisionId(_descriptor: unknown, _id: string | null): void {},

  getDescriptorEtag(_descriptor: unknown): string | null {
    return null;
  },

  getCurrentEtag(): string | null {
    return this.getDescriptorEtag(this.getDescriptor());
  },

  /** The secret of the write that made the version. */
  getDescriptorSecret(_descriptor: unknown): string | null {
    return null;
  },

  /** The checksum of the pages, unless it comes from another write than the secret. */
  getDescriptorChecksum(_descriptor: unknown): string | null {
    return null;
  },
});

type Channel = typeof channel;
declare module './CorvaneFile' {
  interface CorvaneFile extends Channel {
    /** Milliseconds by which looking for a version that was announced before it was written waits longer each time. */
    optimisticSyncDelay: number;
  }
}
extend(CorvaneFile, channel);
defaults(CorvaneFile, { optimisticSyncDelay: 1000 });
