import { beforeEach, expect, test, vi } from 'vitest';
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

const comment = (id: string, time: number, ...replies: CorvaneComment[]): CorvaneComment =>
  Object.assign(file.newComment(id, user), { id, modifiedDate: time, replies });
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

test('resolving hides a conversation; opening it again needs words', () => {
  press('resolve', 'b');
  expect(shown()).toEqual(['a']);
  press('showResolved');
  expect(shown()).toEqual(['a', 'b', 'b1', 'b1a', 'b2', 'markedAsResolved']);
  press('reopen', 'b');
  expect(comments[1].isResolved).toBe(true);
  press('save');
  expect(comments[1].isResolved).toBe(false);
});
