/*
 * Turns actions on a comment into requests to Google Drive. Each action builds its address with
 * `getUrl` and goes through `send`, which uses the client of the comment's file. Whether
 * `pCommentId` is set decides if the address is that of a comment or of a reply.
 */
import { CorvaneComment } from '../../files/CorvaneComment';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import type { DriveClient, DriveRequest } from './DriveClient';
import type { DriveFile } from './DriveFile';

/** A comment on a file of Google Drive, or a reply to one. */
export class DriveComment extends CorvaneComment {
  declare file: DriveFile;

  constructor(
    file: DriveFile,
    id: string | null,
    content: string,
    modifiedDate: Date | string | number,
    createdDate: Date | string | number,
    isResolved: boolean,
    user: CorvaneUser | null,
    pCommentId?: string,
  ) {
    super(file, id, content, modifiedDate, createdDate, isResolved, user);
    this.pCommentId = pCommentId;
  }

  private send(request: DriveRequest, success: (answer: any) => void, error?: Failure): void {
    const client: DriveClient = this.file.client;
    client.executeRequest(request, success, error);
  }

  /**
   * For file F, comment c gives /files/F/comments/c, and its reply r gives
   * /files/F/comments/c/replies/r.
   */
  private getUrl(): string {
    const comments = `/files/${this.file.getId()}/comments`;
    return this.pCommentId ? `${comments}/${this.pCommentId}/replies/${this.id}` : `${comments}/${this.id}`;
  }

  addReply(
    reply: CorvaneComment,
    success: (id?: string) => void,
    error?: Failure,
    doResolve?: boolean,
    doReopen?: boolean,
  ): void {
    // Resolving wins if both flags are set. A plain reply has no verb.
    const verb = doResolve ? 'resolve' : doReopen ? 'reopen' : undefined;
    const request = { url: `${this.getUrl()}/replies`, method: 'POST', params: { content: reply.content, verb } };
    this.send(request, ({ replyId }) => success(replyId), error);
  }

  editComment(content: string, success: () => void, error?: Failure): void {
    // The text changes here at once, before the service has answered.
    this.content = content;
    this.send({ url: this.getUrl(), method: 'PATCH', params: { content } }, success, error);
  }

  deleteComment(success: (isOnlyMarked?: boolean) => void, error?: Failure): void {
    this.send({ url: this.getUrl(), method: 'DELETE' }, success, error);
  }
}
