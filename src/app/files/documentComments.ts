/*
 * Gives `EditorUi` methods for comments, revisions and the current user that pass each call on to
 * the file open at that moment. The file is looked up anew on every call, so nothing here goes
 * stale when another document is opened.
 */
import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { CorvaneComment } from './CorvaneComment';
import type { CorvaneFile, RestoreRevision, Revision } from './CorvaneFile';
import type { CorvaneUser } from './CorvaneUser';
import type { Failure } from './fileTypes';

const getFile = (ui: EditorUi): CorvaneFile | null => ui.getCurrentFile();

/** Comments and earlier versions of the open document. Pages that hold the editor and plug-ins replace these. */
const documentComments = feature<EditorUi>()({
  /** Who works in this window, as far as the storage of the document knows. */
  getCurrentUser(): CorvaneUser | null {
    return getFile(this)?.getCurrentUser() ?? null;
  },

  commentsSupported(): boolean {
    return getFile(this)?.commentsSupported() ?? false;
  },

  canReplyToReplies(): boolean {
    return getFile(this)?.canReplyToReplies() ?? false;
  },

  // Without an open file this succeeds with an empty list, whereas `getRevisions` reports an error
  // without a cause.
  getComments(success: (comments: CorvaneComment[]) => void, error?: Failure): void {
    const file = getFile(this);
    if (file) file.getComments(success, error);
    else success([]);
  },

  // Needs an open file, as does `addComment`: the `!` checks nothing at run time, so the call
  // throws where there is none.
  newComment(content: string, user: CorvaneUser | null): CorvaneComment {
    return getFile(this)!.newComment(content, user);
  },

  addComment(comment: CorvaneComment, success: (id?: string) => void, error?: Failure): void {
    getFile(this)!.addComment(comment, success, error);
  },

  getRevisions(success: (revisions: Revision[], restore?: RestoreRevision) => void, error?: Failure): void {
    const file = getFile(this);
    if (file) file.getRevisions(success, error);
    else error?.();
  },
});

/**
 * Derived from the object, so a method added there is declared on `EditorUi` too.
 */
type DocumentComments = typeof documentComments;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DocumentComments {}
}
extend(EditorUi, documentComments);
