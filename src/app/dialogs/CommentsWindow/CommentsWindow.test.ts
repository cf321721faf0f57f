/*
 * Drives the comments window through its DOM, with a real `LocalFile` whose comment methods are
 * replaced. `beforeEach` rebuilds the file, the stored comments and the window. The stub of
 * `getComments` reads `comments` when it is called, so a test that replaces or changes that array
 * plays the part of other users, and the window notices only when it asks again. `press`, `type`
 * and `shown` act on the list as it is at that moment and find views by id, since each load builds
 * new ones.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { openWindow } from '../../../editor/ui/openWindow.testing';
import { LocalFile } from '../../files';
import type { CorvaneComment } from '../../files/CorvaneComment';
import { CorvaneUser } from '../../files/CorvaneUser';
import '../questions';
import { CommentsWindow } from '.';

const user = new CorvaneUser('me', null, 'Anna');
let file: LocalFile;
let comments: CorvaneComment[];
let list: CommentsWindow;

/**
 * The id doubles as the content, so `shown()` reads as a list of ids. It needs `file`, so it can't
 * run before `beforeEach` has set that.
 */
const comment = (id: string, time: number, ...replies: CorvaneComment[]): CorvaneComment =>
  Object.assign(file.newComment(id, user), { id, modifiedDate: time, replies });
/**
 * A comment that is being edited counts with the text in its area, even an empty one; hidden
 * comments, such as resolved ones, are left out.
 */
const shown = (): string[] =>
  [...list.window.div.querySelectorAll<HTMLElement>('.geCommentContainer')]
    .filter(element => !element.hidden)
    .map(element => element.querySelector('textarea')?.value ?? element.querySelector('.geCommentTxt')!.textContent);
const press = (label: string, of?: string): void => {
  const area = of ? list.findView(of)!.element : list.window.div;
  [...area.querySelectorAll<HTMLElement>('button')]
    .find(button => [button.textContent, button.title].includes(label) && button.offsetParent)!
    .click();
};
const type = (text: string): void => {
  list.curEdited!.area.value = text;
};

beforeEach(() => {
  const { ui } = openWindow();
  file = new LocalFile(ui, '<qzGraphModel><root/></qzGraphModel>', 'plan.kestle', true);
  // Out of order on purpose at both levels. The window sorts this very array in place, so once it
  // has loaded, `comments[0]` is 'a' and `comments[1]` is 'b'.
  comments = [comment('b', 20, comment('b2', 40), comment('b1', 30, comment('b1a', 35))), comment('a', 10)];
  Object.assign(file, {
    getCurrentUser: () => user,
    commentsSupported: () => true,
    getComments: (success: (all: CorvaneComment[]) => void) => success(comments),
  });
  ui.setCurrentFile(file);
  list = new CommentsWindow(ui, 0, 0, 300, 400);
  list.window.setVisible(true);
});

test('lists the oldest first, and puts a new reply behind all others', () => {
  // Times order siblings only: 'b1a' (35) follows its parent 'b1' (30) and comes before 'b2' (40).
  expect(shown()).toEqual(['a', 'b', 'b1', 'b1a', 'b2']);
  press('reply', 'b');
  type('new');
  press('save');
  expect(shown()).toEqual(['a', 'b', 'b1', 'b1a', 'b2', 'new']);
  expect(comments[1].replies.at(-1)!.pCommentId).toBe('b');
});

test('keeps what is being written when the list is loaded anew, and when it can’t be stored', () => {
  press('addComment');
  type('typed');
  press('refresh');
  expect(shown().at(-1)).toBe('typed');
  // `mayEdit()` is false while 'typed' is open, so this text has to go before a reply is begun.
  press('cancel');

  vi.spyOn(comments[0], 'addReply').mockImplementation((_reply, _success, error) => error!({ message: 'no' }));
  press('reply', 'a');
  type('lost?');
  press('save');
  expect(list.curEdited!.area.value).toBe('lost?');
  // The keyboard is for the message first, and for the text again after it.
  expect(document.activeElement!.closest('.geDialog')).not.toBeNull();
  list.editorUi.hideDialog();
  expect(document.activeElement).toBe(list.curEdited!.area);
});

test('an answer to a comment that others have deleted can be saved as a comment', () => {
  const gone = comments[1];
  vi.spyOn(gone, 'addReply').mockImplementation((_reply, _success, error) => error!({ code: 404 }));
  press('reply', 'b');
  type('answer');
  // The window still shows 'b' here; the load that follows the failed save is the first to miss
  // it.
  comments = [comments[0]];
  press('save');
  expect(shown()).toEqual(['a', 'answer']);
  // One message, which has the keyboard.
  expect(list.editorUi.dialogs).toHaveLength(1);
  expect(document.activeElement!.closest('.geDialog')).not.toBeNull();
  list.editorUi.hideDialog();
  press('save');
  // A stored comment is pushed to the array that the window was given, which is this one.
  expect(comments.map(({ content }) => content)).toEqual(['a', 'answer']);
});

test('replies that others wrote meanwhile are shown before they are deleted with their comment', () => {
  const confirm = (): void => {
    const buttons = [...document.querySelectorAll<HTMLElement>('.geDialog button')];
    buttons.find(({ textContent }) => textContent === 'ok')!.click();
  };
  // No refresh follows, so the window still holds the old 'a' without replies. The first
  // confirmation loads the list, finds the unknown id 'a1' and asks again.
  comments = [comment('a', 10, comment('a1', 15))];
  const remove = vi.spyOn(comments[0], 'deleteComment');
  press('delete', 'a');
  confirm();
  expect(shown()).toEqual(['a', 'a1']);
  expect(remove).not.toHaveBeenCalled();
  confirm();
  expect(remove).toHaveBeenCalledOnce();
  expect(shown()).toEqual([]);
});

describe('what is being written stays', () => {
  const answers: (() => void)[] = [];
  // `splice(0)` empties the queue before anything runs, so requests made by these answers wait for
  // the next call.
  const answer = (): void => answers.splice(0).forEach(run => void run());

  beforeEach(() => {
    file.getComments = success => void answers.push(() => success(comments));
    vi.spyOn(list.findView('b')!.comment, 'addReply').mockImplementation((_reply, _success, error) => {
      answers.push(() => error!({ message: 'no' }));
    });
    press('reply', 'b');
    type('typed');
  });

  // In the second case the failed save is answered before the list, so the text reopens while
  // nothing is loaded. In the third, 'b' is gone and its reply goes on as a new comment behind
  // 'a'.
  test.each<[string, () => void, string[]]>([
    ['the list is loaded twice', () => press('refresh'), ['a', 'b', 'b1', 'b1a', 'b2', 'typed']],
    ['it can’t be stored while the list is loaded', () => press('save'), ['a', 'b', 'b1', 'b1a', 'b2', 'typed']],
    ['others have deleted the comment', () => comments.splice(1), ['a', 'typed']],
  ])('when %s', (_case, meanwhile, expected) => {
    meanwhile();
    press('refresh');
    answer();
    expect(shown()).toEqual(expected);
    expect(list.curEdited!.area.value).toBe('typed');
  });

  test('when the list can’t be loaded, and can be saved then', () => {
    // The method is already mocked, so this returns the same spy; `mockClear` drops its calls but
    // keeps the queued failure.
    const save = vi.spyOn(comments[1], 'addReply').mockClear();
    file.getComments = (_success, error) => error!({ message: 'offline' });
    press('refresh');
    expect(shown()).toEqual(['typed']);
    press('save');
    expect(save.mock.lastCall![0].content).toBe('typed');
    answer();
    expect(shown()).toEqual(['typed']);
  });

  test('when another document is opened, until that is left', () => {
    const ui = list.editorUi;
    const other = new LocalFile(ui, file.getData(), 'other.kestle', true);
    other.getHash = () => 'other';
    for (const next of [other, file]) {
      ui.setCurrentFile(next);
      // The window reloads on this event, not on `setCurrentFile` itself.
      ui.editor.fireEvent(new qzEventObject('fileLoaded'));
      answer();
      expect(!!list.curEdited).toBe(next === file);
      expect(list.hasWriting()).toBe(true);
    }
    expect(shown().at(-1)).toBe('typed');
  });
});

test('resolving hides a conversation; opening it again needs words', () => {
  press('resolve', 'b');
  expect(shown()).toEqual(['a']);
  press('showResolved');
  expect(shown()).toEqual(['a', 'b', 'b1', 'b1a', 'b2', 'markedAsResolved']);
  press('reopen', 'b');
  expect(comments[1].isResolved).toBe(true);
  // Blank text is never saved, and nothing is typed here, so reopening must bring its own words.
  press('save');
  expect(comments[1].isResolved).toBe(false);
});

test('who uses keys goes on at the comment, or at the next one, where a button goes with what it has done', () => {
  const find = (label: string, of: string): HTMLButtonElement =>
    [...list.findView(of)!.element.querySelectorAll('button')].find(({ textContent }) => textContent === label)!;
  const pressByKey = (label: string, of: string): string | null => {
    // `keepFocus` moves the keyboard only if the button matches `:focus-visible`, which this
    // option forces.
    find(label, of).focus({ focusVisible: true } as FocusOptions);
    (document.activeElement as HTMLElement).click();
    return document.activeElement!.ariaLabel;
  };
  expect(pressByKey('editComment', 'b')).toBe('comment');
  type('new');
  // Never answers, so the focus is checked while the save is still under way.
  const answer = vi.spyOn(comments[1], 'editComment').mockImplementation(() => {});
  expect(pressByKey('save', 'b')).toBe('Anna: new');
  expect(answer).toHaveBeenCalledOnce();
  // 'a' is hidden once resolved, so the focus goes to the next visible comment, 'b', which now
  // reads 'new'.
  expect(pressByKey('resolve', 'a')).toBe('Anna: new');
});
