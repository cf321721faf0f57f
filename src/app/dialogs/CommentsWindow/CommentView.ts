import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../../editor/ui/Editor';
import type { CorvaneComment } from '../../files/CorvaneComment';
import type { CommentsWindow } from './CommentsWindow';

/** Deeper replies aren't moved further to the right. */
const MAX_INDENTED_LEVEL = 4;

type State = 'busy' | 'failed' | null;
type Action = (event: Event, comment: CorvaneComment) => unknown;

const createDiv = (className: string, text = ''): HTMLElement => {
  const div = document.createElement('div');
  div.className = className;
  div.textContent = text;
  return div;
};

/** One comment or reply in the list, with what the user can do with it. */
export class CommentView {
  readonly element = createDiv('geCommentContainer');
  readonly text = createDiv('geCommentTxt');
  readonly actions = document.createElement('ul');
  private readonly date = createDiv('geCommentDate');
  private readonly busyImage = document.createElement('img');
  private resolveLink: HTMLElement | null = null;

  constructor(
    private readonly owner: CommentsWindow,
    readonly comment: CorvaneComment,
    /** The list that holds the comment: those of the file, or the replies of another one. */
    private readonly siblings: CorvaneComment[],
    readonly level: number,
  ) {
    const { element, text, actions, busyImage } = this;
    element.style.setProperty('--level', String(Math.min(level, MAX_INDENTED_LEVEL)));
    text.textContent = comment.content;
    actions.className = 'geCommentActionsList';
    busyImage.className = 'geCommentBusyImg';
    busyImage.alt = '';
    busyImage.src = Editor.spinImage;
    busyImage.hidden = true;
    owner.writeCommentDate(comment, this.date);
    element.append(this.createHeader(), text, actions);
    element.role = 'group';
    element.tabIndex = -1;
    this.updateName();
    this.addActions();
    this.updateResolved();
  }

  private getAuthor(): string {
    return this.comment.user?.displayName ?? qzResources.get('anonymous');
  }

  /** For screen readers: its buttons are called as those of all others. */
  private updateName(): void {
    this.element.ariaLabel = `${this.getAuthor()}: ${this.text.textContent}`;
  }

  private createHeader(): HTMLElement {
    const { user } = this.comment;
    const name = this.getAuthor();
    const header = createDiv('geCommentHeader');
    let picture = createDiv('geCommentUserImg', name.trim().charAt(0).toUpperCase());
    if (user?.pictureUrl) {
      const image = document.createElement('img');
      image.className = 'geCommentUserImg';
      image.alt = '';
      image.referrerPolicy = 'no-referrer';
      image.src = user.pictureUrl;
      const initial = picture;
      image.addEventListener('error', () => image.replaceWith(initial));
      picture = image;
    }
    const names = document.createElement('div');
    names.append(createDiv('geCommentUsername', name), this.date);
    header.append(picture, names, this.busyImage);
    return header;
  }

  private addActions(): void {
    const { comment, level, owner } = this;
    const { editorUi } = owner;
    const isLocked = comment.isResolved;
    if (level === 0 || owner.canReplyToReplies) {
      this.addAction('reply', () => owner.mayEdit() && this.addReply('', true), isLocked);
    }
    const user = editorUi.getCurrentUser();
    if (user && comment.user?.id === user.id) {
      this.addAction('editComment', () => owner.mayEdit() && this.edit(), isLocked);
      this.addAction('delete', () => this.delete(), isLocked);
    }
    if (level === 0) {
      this.resolveLink = this.addAction('resolve', event => owner.mayEdit() && this.toggleResolve(event), false);
    }
  }

  addAction(name: string, run: Action, isHidden = false): HTMLElement {
    const item = document.createElement('li');
    item.className = 'geCommentAction';
    item.hidden = isHidden;
    const link = document.createElement('button');
    link.type = 'button';
    link.className = 'geCommentActionLnk';
    link.textContent = qzResources.get(name);
    link.addEventListener('click', event => {
      qzEvent.consume(event);
      run(event, this.comment);
    });
    item.append(link);
    this.actions.append(item);
    return link;
  }

  setState(state: State): void {
    const isBusy = state === 'busy';
    this.updateName();
    this.busyImage.hidden = !isBusy;
    // Until the storage has answered, it knows nothing of the comment that could be answered or changed.
    this.owner.keepFocus(this.element, () => {
      this.actions.inert = isBusy;
    });
    this.element.toggleAttribute('aria-busy', isBusy);
    this.element.classList.toggle('geCommentFailed', state === 'failed');
  }

  /** The storage has done its work. The list may have been loaded meanwhile, without what came of it. */
  finish(): void {
    this.setState(null);
    if (!this.owner.views.has(this.comment)) this.owner.refresh();
  }

  /** `writeAgain` opens the text again, which gets the keyboard back after the message. */
  fail(error: any, writeAgain?: () => void): void {
    this.setState('failed');
    if (writeAgain) {
      writeAgain();
      this.owner.resumeEdits();
      // The text is there to be saved again: sent by the message as well, it would be stored twice.
      if (error?.retry) error.retry = null;
    }
    const message = qzUtils.htmlEntities(qzResources.get('commentNotFound'));
    const tell = (): void => this.owner.editorUi.handleError(error, null, null, false, message);
    if ((error?.error ?? error)?.code === 404) this.owner.showDeletion(tell);
    else tell();
  }

  /** The views of the comment and of all its replies, as they follow each other in the list. */
  collectReplies(): CommentView[] {
    const replies = this.comment.replies.flatMap(reply => this.owner.views.get(reply)?.collectReplies() ?? []);
    return [this, ...replies];
  }

  // Changes

  edit(typed?: string): void {
    const { comment, owner } = this;
    const save = (_comment: CorvaneComment, writeAgain: () => void): void => {
      this.setState('busy');
      const finish = (): void => {
        comment.modifiedDate = new Date();
        owner.writeCommentDate(comment, this.date);
        this.finish();
      };
      comment.editComment(comment.content, finish, error => this.fail(error, writeAgain));
    };
    owner.editComment(comment, this.element, save, false, (view, text) => view.edit(text), typed);
  }

  /** With `isEdited` the user first writes it. The flags also resolve this comment, or open it again. */
  addReply(
    content: string,
    isEdited: boolean,
    saved?: () => void,
    doResolve = false,
    doReopen = false,
    typed = content,
  ): void {
    const { comment, owner } = this;
    const { editorUi } = owner;
    const reply = editorUi.newComment(content, editorUi.getCurrentUser());
    reply.pCommentId = comment.id;
    comment.replies ??= [];
    const view = owner.addComment(reply, comment.replies, this.collectReplies().at(-1)!.element, this.level + 1);
    const resume = (parent: CommentView, text: string): void =>
      parent.addReply(content, true, saved, doResolve, doReopen, text);
    const write = (): void => owner.editComment(reply, view.element, store, true, resume, typed);
    const store = (_reply: CorvaneComment, writeAgain: () => void): void => {
      view.setState('busy');
      comment.addReply(
        reply,
        id => {
          reply.id = id ?? null;
          comment.replies.push(reply);
          saved?.();
          view.finish();
        },
        error => view.fail(error, writeAgain),
        doResolve,
        doReopen,
      );
    };
    if (isEdited) write();
    else store(reply, write);
  }

  /** The replies go with the comment: nobody's text is deleted that the user hasn't seen. */
  private delete(question = 'areYouSure'): void {
    const { comment, owner } = this;
    const finish = (isOnlyMarked?: unknown): void => {
      if (isOnlyMarked !== true && owner.views.has(comment)) {
        this.removeFromList();
        return;
      }
      this.text.textContent = qzResources.get('msgDeleted');
      this.actions.replaceChildren();
      this.element.classList.add('geCommentDeleted');
      this.finish();
    };
    const fail = (error: any): void => this.fail(error);
    const remove = (): void => {
      this.setState('busy');
      const askAgain = (view: CommentView): void => view.delete('deleteWithNewReplies');
      owner.findNewReplies(comment, () => comment.deleteComment(finish, fail), askAgain, fail);
    };
    owner.editorUi.ask(qzResources.get(question), { ok: remove, isRisky: true });
  }

  private removeFromList(): void {
    const { owner, siblings } = this;
    owner.keepFocus(this.element, () => {
      for (const view of this.collectReplies()) {
        view.element.remove();
        owner.views.delete(view.comment);
      }
    });
    const index = siblings.indexOf(this.comment);
    if (index >= 0) siblings.splice(index, 1);
    if (!owner.views.size) owner.updateNoComments();
  }

  /** Resolves an open comment at once. Whoever opens one again says why. */
  toggleResolve(_event?: Event): void {
    const { comment, owner } = this;
    const { isResolved } = comment;
    const finish = (): void => {
      // The list may have been loaded anew meanwhile.
      const view = owner.findView(comment.id) ?? this;
      view.comment.isResolved = !isResolved;
      owner.keepFocus(view.element, () => view.updateResolved());
      owner.updateNoComments();
    };
    if (isResolved) this.addReply(`${qzResources.get('reOpened')}: `, true, finish, false, true);
    else this.addReply(qzResources.get('markedAsResolved'), false, finish, true);
  }

  /** Shows a comment that starts a conversation as resolved or open, with all that belongs to it. */
  updateResolved(): void {
    if (!this.resolveLink) return;
    const { isResolved } = this.comment;
    this.resolveLink.textContent = qzResources.get(isResolved ? 'reopen' : 'resolve');
    for (const view of this.collectReplies()) {
      view.element.classList.toggle('geCommentResolved', isResolved);
      view.element.hidden = isResolved && !this.owner.isShowingResolved;
      for (const item of view.actions.children) {
        (item as HTMLElement).hidden = isResolved && item !== this.resolveLink.parentElement;
      }
    }
  }
}
