/*
 * Closes, reloads or refills windows that hold unsaved work, and checks what is asked and what
 * survives. The reply to a dialog is prepared with `answerDialog` before the action that raises
 * it, because the question comes while that action is still running. Afterwards `askedDialogs` is
 * searched as text for the question, and the windows, the end of the program and the files on disk
 * show the outcome. Questions inside the page are answered by clicking their buttons instead.
 */
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('leaves unsaved work to its window, and drops it only when the user says so', async ({ program }) => {
  const editor = new Editor(await program.start());
  await editor.createDiagram();
  await editor.drawShape('Прямоугольник', [300, 150], 'Mine');
  // The draft has to exist before the second start, so that the new window comes up beside unsaved
  // work that belongs to another one.
  await eventually(async () => expect(await editor.hasDraft()).toBe(true));
  const second = new Editor(await program.startAgain());
  await second.createDiagram();

  // To save it, but then in no place.
  program.answerDialog('');
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('--save'));
  expect(program.windows()).toHaveLength(2);
  program.answerDialog('Не сохранять', false);
  await editor.close();
  await eventually(() => expect(program.windows()).toHaveLength(1));

  await second.close();
  await program.ended();
  // Creating a diagram right after the restart shows that the dropped work does not come back in
  // place of the start.
  await new Editor(await program.start()).createDiagram();
});

it('counts what is being typed as unsaved when another document takes its place', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Old'))));
  const { page } = editor;
  program.answerDialog(program.write('other.kestle', documentOf('Other')));
  // Each entry lists the clicks that follow the menu Файл, up to the one that would replace the
  // document.
  const waysToReplace: [command: string, ...next: string[]][] = [
    ['Открыть...'],
    ['Закрыть'],
    ['Создать...', 'Пустая страница', 'Создать'],
  ];
  await editor.label('Old').dblclick();
  await page.keyboard.press('End');
  await page.keyboard.type('?');
  // Every round saves first, so only the character typed after it is unsaved, and that is still in
  // the open label editor. Cancelling has to keep the text: "Old?" gains one mark in each of the
  // three rounds and ends as "Old?!!!".
  for (const commands of waysToReplace) {
    await page.keyboard.press('Control+s');
    await page.getByText('Все изменения сохранены').waitFor();
    await page.keyboard.type('!');
    for (const name of ['Файл', ...commands]) await page.getByText(name, { exact: true }).last().click();
    await page.getByText('Несохранённые изменения пропадут').waitFor();
    await page.getByRole('button', { name: 'Отмена' }).last().click();
  }
  await editor.label('Old?!!!').last().waitFor();
  // The warning belongs to the page and is cancelled before a file is chosen, so the prepared
  // answer stays unused.
  expect(program.askedDialogs).toBe('');
});

it('ends with one window after the other, until the user keeps one', async ({ program }) => {
  const names = ['one.kestle', 'two.kestle'];
  for (const name of names) program.write(name, documentOf('Old'));
  const first = new Editor(await program.start(program.file(names[0])));
  const second = new Editor(await program.startAgain(program.file(names[1])));
  const exit = async (): Promise<void> => {
    for (const name of ['Файл', 'Выход']) await first.page.getByText(name, { exact: true }).last().click();
  };
  await first.relabel('Old', 'New');
  // A refusal in the first window has to stop the exit there. The second window can still be
  // edited afterwards, and the next exit has two documents to save.
  program.answerDialog('', false);
  await exit();
  await eventually(() => expect(program.askedDialogs).toContain('one.kestle'));
  await second.relabel('Old', 'New');
  program.answerDialog('');
  await exit();
  await program.ended();
  for (const name of names) expect(program.read(name)).toContain('New');
});

it('forgets about ending when the user keeps a window while it is saved', async ({ program }) => {
  const first = new Editor(await program.start(program.write('one.kestle', documentOf('One', 'Two'))));
  await program.startAgain(program.write('two.kestle', documentOf('Other')));
  await first.relabel('One', 'Mine');
  // The other program changes the second box while this window has changed the first, so the save
  // during the exit meets a conflict and the page asks what to do.
  program.write('one.kestle', documentOf('One', 'Theirs'));
  program.answerDialog('');
  for (const name of ['Файл', 'Выход']) await first.page.getByText(name, { exact: true }).last().click();
  // Cancelling gives up the whole exit, not just this save. The close that follows concerns the
  // first window alone, so merging may close that one but not the other.
  await first.page.getByRole('button', { name: 'Отмена' }).click();
  await first.close();
  await first.page.getByRole('button', { name: 'Объединить' }).click();
  await eventually(() => expect(program.windows()).toHaveLength(1));
  // Reaching one window proves too little: an exit that is still remembered would close the second
  // a moment later, and the pause gives it time to show.
  await new Promise(resolve => setTimeout(resolve, 1000));
  expect(program.windows()).toHaveLength(1);
});

it('closes a window whose document is saved after merging what others wrote', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('One', 'Two'))));
  await editor.relabel('One', 'Mine');
  program.write('plan.kestle', documentOf('One', 'Theirs'));
  program.answerDialog('');
  await editor.close();
  await editor.page.getByRole('button', { name: 'Объединить' }).click();
  await program.ended();
  expect(program.read('plan.kestle')).toMatch(/Mine.*Theirs/s);
});

it('asks nothing about changes that are saved by themselves', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Old'))));
  await editor.page.getByText('Автосохранение').click();
  await editor.relabel('Old', 'New');
  // Nothing waits for the automatic save between the edit and the close, so closing has to see to
  // it that the change reaches the file.
  await editor.close();
  await program.ended();
  expect(program.askedDialogs).toBe('');
  expect(program.read('plan.kestle')).toContain('New');
});

it('counts a document as unsaved when its file has been emptied', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Mine'))));
  await editor.label('Mine').waitFor();
  // Nobody has edited the diagram here. It counts as unsaved because the file no longer holds what
  // the window shows.
  program.write('plan.kestle', '');
  await editor.page.getByText('Файл изменён в другом месте').waitFor();
  program.answerDialog('', false);
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('несохранённые изменения'));
});

it('asks about a picture that is still on its way into the diagram', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Old'))));
  await editor.click([20, 20]);
  program.answerDialog('', false);
  // The picture is encoded first, so that paste and reload follow each other in one script without
  // a pause and the reload finds the insertion unfinished.
  await editor.page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 2500, height: 2500 });
    const picture = await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!)));
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File([picture], 'photo.png', { type: 'image/png' }));
    const init = { clipboardData, bubbles: true, cancelable: true };
    document.activeElement!.dispatchEvent(new ClipboardEvent('paste', init));
    location.reload();
  });
  await eventually(() => expect(program.askedDialogs).toContain('Файлы ещё не вставлены'));
});
