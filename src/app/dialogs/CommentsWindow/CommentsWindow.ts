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
import type { CorvaneFile } from '../../files/CorvaneFile';
import { CommentView } from './CommentView';

/** A comment that is being written. */
interface Edit {
  comment: CorvaneComment;
  element: HTMLElement;
  area: HTMLTextAreaElement;
  save: Save;
  deleteOnCancel: boolean;
  cancel: () => void;
  resume: Resume | null;
}

/** Stores what was written. `writeAgain` opens the text again, as it was typed. */
type Save = (comment: CorvaneComment, writeAgain: () => void) => void;

/** Goes on with a text in a list that was loaded anew, at the comment that it changes or answers. */
type Resume = (view: CommentView, text: string) => void;

/** Whether a text would be lost with its text area. */
const hasText = ({ area, comment }: Edit): boolean => area.value.trim() !== comment.content.trim();

const getTime = (comment: CorvaneComment): number => new Date(comment.modifiedDate).getTime();

/** The oldest first, also among the replies. */
function sortComments(comments: CorvaneComment[]): void {
  comments.sort((a, b) => getTime(a) - getTime(b));
  for (const { replies } of comments) if (replies) sortComments(replies);
}

const withReplies = (comments: CorvaneComment[] = []): CorvaneComment[] =>
  comments.flatMap(comment => [comment, ...withReplies(comment.replies)]);

/** Lists the comments on the open document with their replies. */
export class CommentsWindow extends ToolWindow {
  declare readonly editorUi: EditorUi;
  comments: CorvaneComment[] = [];
  readonly views = new Map<CorvaneComment, CommentView>();
  /** All that is being written, the newest last, also for files that aren't open any more. */
  private readonly edits = new Set<Edit>();
  isShowingResolved = false;
  canReplyToReplies = false;
  hasError = false;

  private readonly list = document.createElement('div');
  private readonly noComments = document.createElement('div');
  private readonly addButton: HTMLButtonElement;
  private readonly resolvedButton: HTMLButtonElement;
  /** The newest refresh: older answers are no longer wanted. */
  private request: object | null = null;
  /** The list shows the comments, not that they are on their way or why there are none. */
  private isLoaded = false;
  private file: CorvaneFile | null = null;
  private readonly fileListener = (): void => {
    if (this.editorUi.getCurrentFile() !== this.file && this.window.isVisible()) this.refresh();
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
    this.addButton = createIconButton(plusIcon, text('addComment'), () => this.mayEdit() && this.writeComment());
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
    this.request = null;
    this.file = editorUi.getCurrentFile();
    this.hasError = this.isLoaded = false;
    const loading = document.createElement('div');
    loading.className = 'geCommentsLoading';
    const image = document.createElement('img');
    image.alt = '';
    image.src = Editor.spinImage;
    loading.append(image, `${qzResources.get('loading')}...`);
    list.replaceChildren(loading);
    this.views.clear();
    this.canReplyToReplies = editorUi.canReplyToReplies();
    this.addButton.disabled = true;
    if (!editorUi.commentsSupported()) {
      list.textContent = qzResources.get('error');
      return;
    }
    const fail = (error: any): void => {
      const message = error?.message;
      list.textContent = qzResources.get('error') + (message ? `: ${message}` : '');
      this.hasError = true;
      // What the user is writing needs no list: it can be saved from here.
      for (const edit of this.edits) if (this.isOpen(edit)) list.append(edit.element);
    };
    this.load(() => void this.resumeEdits(), fail);
  }

  /**
   * Others have deleted what the user wanted to change. The list stays until the newer one is there, and `tell` runs
   * after that, as texts that go on elsewhere take the keyboard from messages.
   */
  showDeletion(tell: () => void): void {
    if (!this.isLoaded) {
      tell();
      return;
    }
    const show = (): void => {
      if (!this.resumeEdits()) tell();
    };
    this.load(show, tell);
  }

  /**
   * Others may have replied since the list was loaded. Then it shows what they wrote, and `replied` gets the new view of
   * the comment.
   */
  findNewReplies(
    comment: CorvaneComment,
    none: () => void,
    replied: (view: CommentView) => void,
    failed: (error: any) => void,
  ): void {
    const find = (comments: CorvaneComment[]): void => {
      const stored = withReplies(comments).find(({ id }) => id === comment.id);
      const known = new Set(withReplies([comment]).map(({ id }) => id));
      if (withReplies(stored?.replies).every(({ id }) => known.has(id))) {
        none();
        return;
      }
      // Another document may have been opened meanwhile.
      if (comment.file.getHash() !== this.file?.getHash()) return;
      this.request = null;
      this.showComments(comments);
      this.resumeEdits();
      const view = this.findView(comment.id);
      if (view) replied(view);
    };
    this.editorUi.getComments(find, failed);
  }

  private load(loaded: () => void, failed: (error: any) => void): void {
    const request = {};
    this.request = request;
    this.editorUi.getComments(
      comments => {
        if (this.request !== request) return;
        this.showComments(comments);
        loaded();
      },
      error => {
        if (this.request === request) failed(error);
      },
    );
  }

  private showComments(comments: CorvaneComment[]): void {
    sortComments(comments);
    this.comments = comments;
    this.isLoaded = true;
    this.addButton.disabled = false;
    this.views.clear();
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

  /**
   * A change may take away what had the keyboard. Who uses keys goes on at the comment, or at the one that stands in its
   * place.
   */
  keepFocus(element: HTMLElement, change: () => void): void {
    const focused = document.activeElement;
    const isByKeys = element.contains(focused) && focused!.matches(':focus-visible');
    const all = [...this.list.children] as HTMLElement[];
    const index = all.indexOf(element);
    change();
    if (!isByKeys || (focused!.checkVisibility() && !focused!.closest('[inert]'))) return;
    const places = [...all.slice(index), ...all.slice(0, index).reverse(), this.addButton];
    places.find(place => place.isConnected && !place.hidden && place !== this.noComments)?.focus();
  }

  // Writing

  private isOpen({ comment }: Edit): boolean {
    return comment.file.getHash() === this.file?.getHash();
  }

  get curEdited(): Edit | null {
    return [...this.edits].filter(edit => this.isOpen(edit)).at(-1) ?? null;
  }

  hasWriting(): boolean {
    return [...this.edits].some(hasText);
  }

  forgetWriting(): void {
    this.edits.clear();
  }

  /** False while the user is writing another comment, which gets the keyboard then. */
  mayEdit(): boolean {
    const edited = this.curEdited;
    if (!edited) return true;
    if (!hasText(edited)) {
      edited.cancel();
      return true;
    }
    edited.area.focus();
    return false;
  }

  /**
   * Goes on with texts whose places are gone, since the list was loaded anew. True when a message says that others have
   * deleted what a text is about.
   */
  resumeEdits(): boolean {
    if (!this.isLoaded) return false;
    let isTold = false;
    for (const edit of [...this.edits]) {
      const { comment, area, resume } = edit;
      if (this.views.has(comment) || !this.isOpen(edit)) continue;
      this.edits.delete(edit);
      const view = this.findView(comment.id ?? comment.pCommentId);
      if (view?.element.hidden) this.toggleResolved();
      if (!resume) this.writeComment(area.value);
      else if (view) resume(view, area.value);
      else if (hasText(edit)) {
        this.writeComment(area.value);
        this.editorUi.handleError({ message: qzResources.get('commentMoved') });
        isTold = true;
      }
    }
    return isTold;
  }

  private writeComment(typed = ''): void {
    const { editorUi, comments } = this;
    const comment = editorUi.newComment('', editorUi.getCurrentUser());
    const view = this.addComment(comment, comments, null, 0);
    const store: Save = (_comment, writeAgain) => {
      view.setState('busy');
      editorUi.addComment(
        comment,
        id => {
          comment.id = id ?? null;
          comments.push(comment);
          view.finish();
        },
        error => view.fail(error, writeAgain),
      );
    };
    this.editComment(comment, view.element, store, true, null, typed);
  }

  /** Puts a text area in the place of the comment's text. */
  editComment(
    comment: CorvaneComment,
    element: HTMLElement,
    save: Save,
    deleteOnCancel: boolean,
    resume: Resume | null,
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

    const end = (isRemoved = false): void => {
      this.keepFocus(element, () => {
        area.remove();
        buttons.remove();
        text.hidden = actions.hidden = false;
        if (isRemoved) element.remove();
      });
      this.edits.delete(edit);
    };
    const cancel = (): void => {
      end(deleteOnCancel);
      if (!deleteOnCancel) return;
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
      const previous = comment.content;
      const written = area.value;
      comment.content = text.textContent = written;
      end();
      save(comment, () => {
        comment.content = text.textContent = previous;
        this.editComment(comment, element, save, deleteOnCancel, resume, written);
      });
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
    const edit: Edit = { comment, element, area, save, deleteOnCancel, cancel, resume };
    this.edits.add(edit);
    // The buttons stand below the text: with them, all of it is in view.
    saveButton.focus();
    area.focus();
  }
}
