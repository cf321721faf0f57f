import { extend, feature } from '../../../core/compose';
import { CorvaneComment } from '../CorvaneComment';
import type { CorvaneUser } from '../CorvaneUser';
import type { Failure } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** Comments and earlier versions, which only some storages keep. */
const comments = feature<CorvaneFile>()({
  commentsSupported(): boolean {
    return false;
  },

  /** Whether the storage keeps replies to replies. */
  canReplyToReplies(): boolean {
    return false;
  },

  /** Gives the comments with their replies, in any order. */
  getComments(success: (comments: CorvaneComment[]) => void, _error?: Failure): void {
    success([]);
  },

  /** A comment that isn't stored yet: `addComment` or `addReply` of another comment does that. */
  newComment(content: string, user: CorvaneUser | null): CorvaneComment {
    const now = new Date();
    return new CorvaneComment(this, null, content, now, now, false, user);
  },

  /** Stores a new comment; `success` gets its id. */
  addComment(_comment: CorvaneComment, success: (id?: string) => void, _error?: Failure): void {
    success();
  },

  /** Gives the stored versions, the current one last, and, where the storage restores them itself, how. */
  getRevisions(success: (revisions: Revision[], restore?: RestoreRevision) => void, _error?: Failure): void {
    success([]);
  },
});

export interface Revision {
  modifiedDate: Date | string | number;
  fileSize?: number | string;
  lastModifyingUserName?: string;
  getXml(success: (xml: string) => void, error: (cause?: any) => void): void;
  /** The address of a page that shows the version. */
  getUrl?(page?: number): string;
}

export type RestoreRevision = (xml: string) => void;

type Comments = typeof comments;
declare module './CorvaneFile' {
  interface CorvaneFile extends Comments {}
}
extend(CorvaneFile, comments);
