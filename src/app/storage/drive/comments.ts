/*
 * Turns the service's lists of comments into DriveComment objects. `readComments` calls itself for
 * the replies and attaches them to their comment, while `readAuthor` finds the user for each item.
 */
import { CorvaneUser } from '../../files/CorvaneUser';
import { DriveComment } from './DriveComment';
import type { DriveFile } from './DriveFile';

/** What the service tells of a comment or a reply. */
interface CommentItem {
  commentId?: string;
  replyId?: string;
  content: string;
  modifiedDate: string;
  createdDate: string;
  status?: string;
  deleted?: boolean;
  author: {
    isAuthenticatedUser?: boolean;
    permissionId?: string;
    emailAddress?: string;
    displayName?: string;
    picture?: { url: string };
  };
  replies?: CommentItem[];
}

function readAuthor(file: DriveFile, author: CommentItem['author']): CorvaneUser | null {
  const { isAuthenticatedUser, permissionId = '', emailAddress, displayName, picture } = author;
  // For the user's own comments this is the very object that the client holds, not a copy with the
  // same data.
  return isAuthenticatedUser
    ? file.getCurrentUser()
    : new CorvaneUser(permissionId, emailAddress, displayName, picture?.url);
}

/** The comments with their replies, without those that were deleted. */
export function readComments(file: DriveFile, items: CommentItem[] = [], parentId?: string): DriveComment[] {
  return items
    .filter(item => !item.deleted)
    .map(item => {
      const { commentId, replyId, content, modifiedDate, createdDate, status, author, replies } = item;
      // Replies carry their id in another field than comments, and `parentId` tells which of the
      // two is being read.
      const id = (parentId ? replyId : commentId)!;
      const user = readAuthor(file, author);
      const isResolved = status === 'resolved';
      const comment = new DriveComment(file, id, content, modifiedDate, createdDate, isResolved, user, parentId);
      // Reply r of comment c gets c as its parent. Missing replies default to an empty list, which
      // ends the recursion.
      for (const reply of readComments(file, replies, id)) comment.addReplyDirect(reply);
      return comment;
    });
}
