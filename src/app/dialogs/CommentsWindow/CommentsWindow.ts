import checkIcon from '@tabler/icons/outline/checks.svg?raw';
import plusIcon from '@tabler/icons/outline/plus.svg?raw';
import refreshIcon from '@tabler/icons/outline/refresh.svg?raw';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { createIconButton } from '../../../editor/dialogs/iconButton';
import { ToolWindow } from '../../../editor/dialogs/ToolWindow';
import { createDialogButton } from '../../../editor/ui/dialogParts';
import { Editor } from '../../../editor/ui/Editor';
import type { EditorUi } from '../../../editor/ui/EditorUi';
import type { CorvaneComment } from '../../files/CorvaneComment';
import { CommentView } from './CommentView';

/** A comment that is being written. */
interface Edit {
  comment: CorvaneComment;
  element: HTMLElement;
  area: HTMLTextAreaElement;
  save: (comment: CorvaneComment) => void;
  deleteOnCancel: boolean;
  cancel: () => void;
  /** Goes on with the text after the list was loaded anew. */
  resume: (text: string) => void;
}

const getTime = (comment: CorvaneComment): number => new Date(comment.modifiedDate).getTime();

/** The oldest first, also among the replies. */
function sortComments(comments: CorvaneComment[]): void {
  comments.sort((a, b) => getTime(a) - getTime(b));
  for (const { replies } of comments) if (replies) sortComments(replies);
}

/** Lists the comments on the open document with their replies. */
export class CommentsWindow extends ToolWindow {
  declare readonly editorUi: EditorUi;
  comments: CorvaneComment[] = [];
  readonly views = new Map<CorvaneComment, CommentView>();
  curEdited: Edit | null = null;
  isShowingResolved = false;
  canReplyToReplies = false;
  hasError = false;

  private readonly list = document.createElement('div');
  private readonly noComments = document.createElement('div');
  private readonly addButton: HTMLButtonElement;
  private readonly resolvedButton: HTMLButtonElement;
  /** The newest refresh: older answers are no longer wanted. */
  private request: object | null = null;
  private file: unknown = null;
  private readonly fileListener = (): void => {
    if (this.editorUi.getCurrentFile() === this.file) return;
    this.curEdited = null;
    if (this.window.isVisible()) this.refresh();
  };

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('comments'), x, y, width, height, {
      minimumSize: [240, 160],
      onDestroy: () => editorUi.editor?.removeListener(this.fileListener),
    });
    const { list, noComments, content } = this;
    content.classList.add('geCommentsWindow');
    list.className = 'geCommentsList';
    noComments.className = 'geNoComments';
    noComments.textContent = qzResources.get('noComments');

    const text = (key: string): string => qzResources.get(key);
    this.addButton = createIconButton(plusIcon, text('addComment'), () => this.addNewComment());
    this.resolvedButton = createIconButton(checkIcon, text('showResolved'), () => this.toggleResolved());
    this.resolvedButton.ariaPressed = 'false';
    const toolbar = document.createElement('div');
    toolbar.className = 'geCommentsToolbar';
    toolbar.append(
      this.addButton,
      this.resolvedButton,
      createIconButton(refreshIcon, text('refresh'), () => this.refresh()),
    );
    content.append(list, toolbar);
    editorUi.editor.addListener('fileLoaded', this.fileListener);
    this.window.addListener(qzEvent.SHOW, () => this.refresh());
  }

  /** Loads the comments anew. What the user is writing stays. */
  refresh(): void {
    const { editorUi, list } = this;
    const request = {};
    this.request = request;
    this.file = editorUi.getCurrentFile();
    this.hasError = false;
    const edited = this.curEdited;
    const typed = edited?.area.value;
    const loading = document.createElement('div');
    loading.className = 'geCommentsLoading';
    const image = document.createElement('img');
    image.alt = '';
    image.src = Editor.spinImage;
    loading.append(image, `${qzResources.get('loading')}...`);
    list.replaceChildren(loading);
    this.views.clear();
    this.curEdited = null;
    this.canReplyToReplies = editorUi.canReplyToReplies();
    this.addButton.disabled = true;
    if (!editorUi.commentsSupported()) {
      list.textContent = qzResources.get('error');
      return;
    }
    editorUi.getComments(
      comments => {
        if (this.request !== request) return;
        this.showComments(comments);
        edited?.resume(typed!);
      },
      error => {
        if (this.request !== request) return;
        const message = error?.message;
        list.textContent = qzResources.get('error') + (message ? `: ${message}` : '');
        this.hasError = true;
        // The next attempt may succeed: what was typed is still needed.
        this.curEdited = edited;
      },
    );
  }

  private showComments(comments: CorvaneComment[]): void {
    sortComments(comments);
    this.comments = comments;
    this.addButton.disabled = false;
    this.list.replaceChildren(this.noComments);
    for (const comment of comments) this.addComment(comment, comments, null, 0);
    this.updateNoComments();
  }

  /** Adds a comment with its replies behind `previous`, or at the end. */
  addComment(
    comment: CorvaneComment,
    siblings: CorvaneComment[],
    previous: HTMLElement | null,
    level: number,
  ): CommentView {
    const view = new CommentView(this, comment, siblings, level);
    this.views.set(comment, view);
    if (previous) previous.after(view.element);
    else this.list.append(view.element);
    let last = view.element;
    for (const reply of comment.replies ?? []) {
      const added = this.addComment(reply, comment.replies, last, level + 1);
      last = added.collectReplies().at(-1)!.element;
    }
    view.updateResolved();
    this.updateNoComments();
    return view;
  }

  findView(id?: string | null): CommentView | undefined {
    return id ? [...this.views.values()].find(view => view.comment.id === id) : undefined;
  }

  /** Shown when the list looks empty. */
  updateNoComments(): void {
    this.noComments.hidden = [...this.views.values()].some(({ element }) => !element.hidden);
  }

  writeCommentDate(comment: CorvaneComment, element: HTMLElement): void {
    const date = new Date(comment.modifiedDate);
    const age = this.editorUi.timeSince(date) ?? qzResources.get('lessThanAMinute');
    element.textContent = qzResources.get('timeAgo', [age]);
    element.title = `${date.toLocaleDateString(qzLanguage)} ${date.toLocaleTimeString(qzLanguage)}`;
  }

  private toggleResolved(): void {
    this.isShowingResolved = !this.isShowingResolved;
    this.resolvedButton.ariaPressed = String(this.isShowingResolved);
    for (const view of this.views.values()) view.updateResolved();
    this.updateNoComments();
  }

  // Writing

  /** False while the user is writing another comment, which gets the keyboard then. */
  mayEdit(): boolean {
    const edited = this.curEdited;
    if (!edited) return true;
    if (edited.area.value.trim() === edited.comment.content.trim()) {
      edited.cancel();
      return true;
    }
    edited.area.focus();
    return false;
  }

  private addNewComment(text = ''): void {
    if (!this.mayEdit()) return;
    const { editorUi, comments } = this;
    const comment = editorUi.newComment(text, editorUi.getCurrentUser());
    const view = this.addComment(comment, comments, null, 0);
    const write = (): void => this.editComment(comment, view.element, store, true, typed => this.addNewComment(typed));
    const store = (): void => {
      view.setState('busy');
      editorUi.addComment(
        comment,
        id => {
          comment.id = id ?? null;
          comments.push(comment);
          view.setState(null);
        },
        error => view.fail(error, write),
      );
    };
    write();
  }

  /**
   * Puts a text area in the place of the comment's text. `resume` goes on with what is typed after the list was loaded
   * anew.
   */
  editComment(
    comment: CorvaneComment,
    element: HTMLElement,
    save: (comment: CorvaneComment) => void,
    deleteOnCancel: boolean,
    resume: (text: string) => void,
    typed = comment.content,
  ): void {
    const text = element.querySelector<HTMLElement>('.geCommentTxt')!;
    const actions = element.querySelector<HTMLElement>('.geCommentActionsList')!;
    const area = document.createElement('textarea');
    area.className = 'geCommentEditTxtArea';
    area.value = typed;
    area.ariaLabel = qzResources.get('comment');
    area.style.minHeight = `${text.offsetHeight}px`;
    const buttons = document.createElement('div');
    buttons.className = 'geCommentEditBtns';

    const end = (): void => {
      area.remove();
      buttons.remove();
      text.hidden = actions.hidden = false;
      this.curEdited = null;
    };
    const cancel = (): void => {
      end();
      if (!deleteOnCancel) return;
      element.remove();
      this.views.delete(comment);
      this.updateNoComments();
    };
    const createButton = (key: string, run: () => void): HTMLButtonElement => {
      const button = createDialogButton(qzResources.get(key), run);
      button.classList.add('geCommentEditBtn');
      return button;
    };
    const cancelButton = createButton('cancel', cancel);
    const saveButton = createButton('save', () => {
      if (!area.value.trim()) {
        area.focus();
        return;
      }
      comment.content = text.textContent = area.value;
      end();
      save(comment);
    });
    saveButton.classList.add('gePrimaryBtn');
    area.addEventListener('keydown', event => {
      if (event.defaultPrevented) return;
      const isSaving = event.key === 'Enter' && (event.ctrlKey || event.metaKey);
      if (!isSaving && event.key !== 'Escape') return;
      qzEvent.consume(event);
      (isSaving ? saveButton : cancelButton).click();
    });

    buttons.append(cancelButton, saveButton);
    text.before(area, buttons);
    text.hidden = actions.hidden = true;
    this.curEdited = { comment, element, area, save, deleteOnCancel, cancel, resume };
    // The buttons stand below the text: with them, all of it is in view.
    saveButton.focus();
    area.focus();
  }
}
