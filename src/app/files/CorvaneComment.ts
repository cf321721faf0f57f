import type { CorvaneFile } from './CorvaneFile/CorvaneFile';
import type { CorvaneUser } from './CorvaneUser';
import type { Failure } from './fileTypes';

/** A comment on a file, or a reply to one. This base stores nothing: the kinds of storage replace the operations. */
export class CorvaneComment {
  /** The comment that this one replies to. */
  pCommentId?: string | null;
  replies: CorvaneComment[] = [];

  constructor(
    public file: CorvaneFile,
    /** Null until the storage has given one. */
    public id: string | null,
    public content: string,
    public modifiedDate: Date | string | number,
    public createdDate: Date | string | number,
    public isResolved: boolean,
    public user: CorvaneUser | null,
  ) {}

  /** For building what the storage holds; nothing is written. */
  addReplyDirect(reply?: CorvaneComment | null): void {
    if (reply) this.replies.push(reply);
  }

  /** `success` gets the id of the stored reply. The flags also mark this comment as resolved, or as open again. */
  addReply(
    _reply: CorvaneComment,
    success: (id?: string) => void,
    _error?: Failure,
    _doResolve?: boolean,
    _doReopen?: boolean,
  ): void {
    success();
  }

  editComment(_content: string, success: () => void, _error?: Failure): void {
    success();
  }

  /** `success` gets true when the storage keeps the comment and only marks it as deleted. */
  deleteComment(success: (isOnlyMarked?: boolean) => void, _error?: Failure): void {
    success();
  }
}
