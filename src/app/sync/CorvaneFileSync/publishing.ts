import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import type { DiagramPage } from '../../../editor/pages';
import { Editor } from '../../../editor/ui/Editor';
import { ERROR_TIMEOUT } from '../../../editor/ui/errorCodes';
import type { Failure, Success } from '../../files/fileTypes';
import type { DataRecord, Envelope } from '../messages';
import { CorvaneFileSync } from './CorvaneFileSync';

const isSuccess = (status: number): boolean => status >= 200 && status <= 299;

/** Tells the other windows what this one has written. */
const publishing = feature<CorvaneFileSync>()({
  /** Gets the right to publish the write that the secret belongs to. */
  createToken(secret: string, success: (token: string) => void, error: Failure): void {
    if (!this.channelId) {
      error?.();
      return;
    }
    const read = (request: qzXmlRequest): void => {
      const status = request.getStatus() ?? 0;
      if (isSuccess(status)) success(request.getText());
      else error?.({ code: status, message: `Token Error ${status}` });
    };
    this.getFromCache(`${this.getIdParameters()}&secret=${encodeURIComponent(secret)}`, read, error);
  },

  /** A write of the file begins. Others that can't be told of its end look for it from now on. */
  fileSaving(): void {
    this.writtenChanges = this.syncChangeCounter;
    if (!this.file.isOptimisticSync()) return;
    this.notify(this.createNotice({ type: 'optimistic' }));
  },

  fileSaved(
    pages: DiagramPage[],
    previousDescriptor: unknown,
    success: Success,
    error: Failure,
    token?: string | null,
    checksum?: number | null,
  ): void {
    const { file } = this;
    this.lastModified = file.getLastModifiedDate();
    this.resetUpdateStatusThread();
    this.catchupRetryCount = 0;
    const isReachable = !this.isWindowOffline() && !file.inConflictState && !file.redirectDialogShowing;
    // The write may have given the file its channel.
    if (isReachable) this.start();
    const secret = file.getDescriptorSecret(file.getDescriptor());
    let finish = (): void => success?.();
    if (isReachable && this.channelId) {
      const id = `${this.clientId}.${this.writtenChanges - 1}`;
      const notice = this.createNotice({ m: this.lastModified.getTime(), id });
      if (secret && token && urlParams.lockdown !== '1' && Editor.enableRealtimeCache) {
        // Before the shadow pages change: the entry leads from them to what was written.
        const entry = this.createSaveEntry(pages, previousDescriptor, secret, token, checksum);
        finish = () => this.postSaveEntry(entry, notice, success, error);
      } else {
        this.notify(notice);
      }
    }
    file.setShadowPages(pages);
    this.scheduleCleanup();
    finish();
  },

  createSaveEntry(
    pages: DiagramPage[],
    previousDescriptor: unknown,
    secret: string,
    token: string,
    checksum?: number | null,
  ): Record<string, string | null> {
    const { file, ui } = this;
    const record = {
      patch: ui.diffPages(file.getShadowPages(), pages),
      checksum: checksum ?? ui.getHashValueForPages(pages),
    };
    const data = this.objectToString(this.createMessage(record as DataRecord));
    const lastSecret = file.getDescriptorSecret(previousDescriptor);
    file.stats.bytesSent += data.length;
    file.stats.msgSent++;
    return {
      from: file.getDescriptorRevisionId(previousDescriptor),
      to: file.getCurrentRevisionId(),
      secret,
      ...(lastSecret && { 'last-secret': lastSecret }),
      ...(data.length < this.maxCacheEntrySize && { data }),
      token,
    };
  },

  postSaveEntry(entry: Record<string, string | null>, notice: Envelope, success: Success, error: Failure): void {
    const { from, to, ...rest } = entry;
    const fields = { from, to, ...(!Editor.p2pSyncNotify && { msg: this.objectToString(notice) }), ...rest };
    this.ui.createTimeout(
      null,
      answer => {
        const finish = (status: number): void => {
          if (!answer.clear()) return;
          if (isSuccess(status)) {
            if (Editor.p2pSyncNotify) this.notify(notice);
            success?.();
          } else {
            error?.({ message: qzResources.get('realtimeCollaboration') + (status ? `: ${status}` : '') });
          }
        };
        this.postToCache(fields, finish, () => finish(0));
      },
      error,
    );
  },

  /** Tells the others of another name or state of the file; `from` is the revision before that. */
  descriptorChanged(from: string | null): void {
    const { file } = this;
    this.lastModified = file.getLastModifiedDate();
    if (this.channelId && !file.isPolling()) {
      const notice = this.createNotice({ a: 'desc', m: this.lastModified.getTime() });
      if (Editor.enableRealtimeCache) {
        const data = this.objectToString({});
        file.stats.bytesSent += data.length;
        file.stats.msgSent++;
        this.postToCache({ from, to: file.getCurrentRevisionId(), msg: this.objectToString(notice), data });
      } else {
        this.notify(notice);
      }
    }
    this.updateStatus();
  },

  /** Others have changed the name or state of the file. */
  reloadDescriptor(): void {
    const { file } = this;
    const fail = (error?: unknown): void => {
      file.inConflictState = true;
      file.handleFileError(error);
    };
    file.loadDescriptor(descriptor => {
      if (!descriptor) {
        fail();
        return;
      }
      // The open pages are still those of the version before: the check finds the difference.
      file.setDescriptorRevisionId(descriptor, file.getCurrentRevisionId());
      this.updateDescriptor(descriptor);
      this.fileChangedNotify();
    }, fail);
  },

  updateDescriptor(descriptor: unknown): void {
    this.file.setDescriptor(descriptor);
    this.file.descriptorChanged();
    this.updateRealtime();
    this.updateOnlineState();
  },

  /** Others wrote first. `success` runs once their changes are in the open document, so that the write can go on. */
  fileConflict(descriptor: unknown, success: Success, error: Failure): void {
    const { stats } = this.file;
    this.catchupRetryCount++;
    if (this.catchupRetryCount >= this.maxCatchupRetries) {
      stats.timeouts++;
      this.catchupRetryCount = 0;
      error?.({ code: ERROR_TIMEOUT, message: qzResources.get('timeout') });
      return;
    }
    stats.conflicts++;
    if (descriptor) this.catchup(descriptor, success, error);
    else this.fileChanged(success, error);
  },
});

type Publishing = typeof publishing;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Publishing {}
}
extend(CorvaneFileSync, publishing);
