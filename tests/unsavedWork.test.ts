import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

/** Whether the database holds the unsaved state of a document that has no file yet. */
const hasDraft = (): Promise<boolean> =>
  new Promise(resolve => {
    indexedDB.open('kestle').onsuccess = ({ target }) => {
      const database = (target as IDBOpenDBRequest).result;
      database.transaction('objects').objectStore('objects').count().onsuccess = event => {
        database.close();
        resolve((event.target as IDBRequest<number>).result > 0);
      };
    };
  });

it('leaves unsaved work to its window, and drops it only when the user says so', async ({ program }) => {
  const editor = new Editor(await program.start());
  await editor.createDiagram();
  await editor.drawShape('rectangle', [300, 150], 'Mine');
  await eventually(async () => expect(await editor.page.evaluate(hasDraft)).toBe(true));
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
  await new Editor(await program.start()).createDiagram();
});

it('counts what is being typed as unsaved when another document takes its place', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Old'))));
  const { page } = editor;
  program.answerDialog(program.write('other.kestle', documentOf('Other')));
  const waysToReplace: [command: string, ...next: string[]][] = [
    ['Открыть...'],
    ['Закрыть'],
    ['Создать...', 'Пустая страница', 'Создать'],
  ];
  for (const commands of waysToReplace) {
    await page.keyboard.press('Control+s');
    await page.getByText('Все изменения сохранены').waitFor();
    await editor.canvas.getByText('Old').dblclick();
    await page.keyboard.press('End');
    await page.keyboard.type('!');
    for (const name of ['Файл', ...commands]) await page.getByText(name, { exact: true }).last().click();
    await page.getByText('Несохранённые изменения пропадут').waitFor();
    await page.getByRole('button', { name: 'Отмена' }).last().click();
  }
  await editor.label('Old!!!').waitFor();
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
  program.write('one.kestle', documentOf('One', 'Theirs'));
  program.answerDialog('');
  for (const name of ['Файл', 'Выход']) await first.page.getByText(name, { exact: true }).last().click();
  await first.page.getByRole('button', { name: 'Отмена' }).click();
  await first.close();
  await first.page.getByRole('button', { name: 'Объединить' }).click();
  await eventually(() => expect(program.windows()).toHaveLength(1));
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

it('offers no draft that holds what the file holds', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const hasFileDraft = (): boolean => fs.readdirSync(program.folder).some(name => name.endsWith('.dtmp'));
  const first = new Editor(await program.start(file));
  await first.relabel('Old', 'New');
  await first.page.keyboard.press('Control+z');
  await eventually(() => expect(hasFileDraft()).toBe(true));
  await program.kill();
  const second = new Editor(await program.start(file));
  await second.label('Old').waitFor();
  await eventually(() => expect(hasFileDraft()).toBe(false));
});

it('offers a picture whose size alone was changed', async ({ program }) => {
  const page = await program.start(program.write('plan.kestle', documentOf('Old')));
  program.answerDialog(program.file('plan.png'));
  await page.keyboard.press('Control+Shift+s');
  await page.waitForFunction(() => document.title.startsWith('plan.png'));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Свойства').click();
  await page.getByRole('spinbutton', { name: 'Масштаб' }).fill('200');
  await page.getByRole('button', { name: 'Применить' }).click();
  await eventually(() => expect(fs.existsSync(program.file('.$plan.png.dtmp'))).toBe(true));
  await program.kill();
  const next = await program.start(program.file('plan.png'));
  await next.getByRole('button', { name: 'Восстановить' }).click();
  await next.getByText('Изменения не сохранены').waitFor();
});

it('counts a document as unsaved when its file has been emptied', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Mine'))));
  await editor.label('Mine').waitFor();
  program.write('plan.kestle', '');
  await editor.page.getByText('Файл изменён в другом месте').waitFor();
  program.answerDialog('', false);
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('несохранённые изменения'));
});

it('merges what others write before and after a document is restored from a draft', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Two', 'Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  await eventually(() => expect(fs.readdirSync(program.folder).some(name => name.endsWith('.dtmp'))).toBe(true));
  await program.kill();
  // They have removed what the user was working on.
  program.write('plan.kestle', documentOf('Before'));
  const editor = new Editor(await program.start(file));
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  for (const text of ['Before', 'After']) {
    program.write('plan.kestle', documentOf(text));
    await editor.page.getByText('Файл изменён в другом месте').click();
    await editor.label(text).waitFor();
    await editor.label('New').waitFor();
  }
});

it('offers the unsaved work on a recent file that has been moved away', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  await eventually(() => expect(fs.existsSync(program.file('.$plan.kestle.dtmp'))).toBe(true));
  await program.kill();
  fs.renameSync(file, program.file('moved.kestle'));
  const editor = new Editor(await program.start());
  await editor.page.getByRole('button', { name: 'plan.kestle' }).click();
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('New').waitFor();
});

it('brings the document back when its page has died and is loaded anew', async ({ program }) => {
  let editor = new Editor(await program.start());
  await editor.createDiagram();
  await editor.drawShape('rectangle', [300, 150], 'Drawn');
  await eventually(async () => expect(await editor.page.evaluate(hasDraft)).toBe(true));
  editor = new Editor(await program.reloadDeadWindow());
  await editor.label('Drawn').waitFor();

  program.answerDialog(program.file('plan.kestle'));
  await editor.page.keyboard.press('Control+s');
  await eventually(() => expect(program.read('plan.kestle')).toContain('Drawn'));
  await editor.relabel('Drawn', 'Changed');
  await eventually(() => expect(fs.readdirSync(program.folder).some(name => name.endsWith('.dtmp'))).toBe(true));
  editor = new Editor(await program.reloadDeadWindow());
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('Changed').waitFor();
});

it('keeps unsaved work also where nothing can be written beside the file', async ({ program }) => {
  const file = program.write(`${'x'.repeat(245)}.kestle`, documentOf('Old'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('Old', 'New');
  await eventually(async () => expect(await editor.page.evaluate(hasDraft)).toBe(true));
  await program.kill();
  const next = new Editor(await program.start(file));
  await next.page.getByRole('button', { name: 'Восстановить' }).click();
  await next.label('New').waitFor();
});

it('keeps the latest work when the system shuts down, also on a file that is gone', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  fs.rmSync(file);
  process.kill(program.pid!, 'SIGTERM');
  await program.ended();
  await new Editor(await program.start()).label('New').waitFor();
  expect(fs.readdirSync(program.folder).filter(name => name.startsWith('.$'))).toEqual([]);
});

it('offers copies that can be read after a crash, and clears away those that hold nothing newer', async ({
  program,
}) => {
  const file = program.write('plan.html', documentOf('Stored'));
  const inAnHour = new Date(Date.now() + 3_600_000);
  const anHourAgo = new Date(Date.now() - 3_600_000);
  const copies: [string, string, Date][] = [
    ['.$plan.html.dtmp', documentOf('Older'), anHourAgo],
    ['.$plan.html.save', documentOf('Stored'), inAnHour],
    ['.$plan.html_2.dtmp', documentOf('Cut').slice(0, -30), inAnHour],
    ['.$plan.html_3.dtmp', documentOf('Newer'), inAnHour],
  ];
  for (const [name, text, time] of copies) fs.utimesSync(program.write(name, text), time, time);
  const editor = new Editor(await program.start(file));
  await editor.page.getByRole('button', { name: 'Восстановить' }).waitFor();
  expect(await editor.page.locator('.geDraftList li').count()).toBe(1);
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('Newer').waitFor();
  await editor.page.getByText('Изменения не сохранены').waitFor();
  const left = fs.readdirSync(program.folder).filter(name => name.startsWith('.$'));
  expect(left.sort()).toEqual(['.$plan.html_2.dtmp', '.$plan.html_3.dtmp']);
});

it('asks before it replaces a file whose name it completes', async ({ program }) => {
  program.write('plan.kestle', documentOf('Precious'));
  const editor = new Editor(await program.start(program.write('copy.kestle', documentOf('Copy'))));
  await editor.label('Copy').waitFor();
  program.answerDialog(program.file('plan'));
  await editor.page.keyboard.press('Control+Shift+s');
  await editor.page.getByRole('button', { name: 'Отмена' }).click();
  expect(program.read('plan.kestle')).toContain('Precious');
});
