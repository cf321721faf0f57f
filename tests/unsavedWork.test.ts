/*
 * Checks what becomes of unsaved changes when the program is killed, when files change on disk and
 * when another document is opened. Tests that need a draft wait for one before they kill the
 * program, since a kill that came sooner could leave nothing to restore. The next start then works
 * on the same data and shows whether the draft is offered, dropped or merged.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('offers no draft that holds what the file holds', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const first = new Editor(await program.start(file));
  await first.relabel('Old', 'New');
  // Nothing was saved, so the file still says "Old", and undoing the relabelling brings the
  // document back to just that.
  await first.page.keyboard.press('Control+z');
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  const second = new Editor(await program.start(file));
  await second.label('Old').waitFor();
  // The draft goes without any answer from the user, as it has nothing to add to the file.
  await eventually(() => expect(program.hasDraft()).toBe(false));
});

it('opens its copy of an earlier version as a new document: the next save of the other one replaces the copy', async ({
  program,
}) => {
  const copy = program.write('.$plan.kestle.bkp', documentOf('Old'));
  const editor = new Editor(await program.start(copy));
  await editor.relabel('Old', 'New');
  // Saving asks for a file here, although the document was opened from one. The copy must still
  // hold "Old" afterwards, with "New" only in the chosen file.
  program.answerDialog(program.file('back.kestle'));
  await editor.page.keyboard.press('Control+s');
  await editor.page.waitForFunction(() => document.title.startsWith('back.kestle'));
  expect(program.read('back.kestle')).toContain('New');
  expect(fs.readFileSync(copy, 'utf8')).toContain('Old');
});

it('offers a picture whose size alone was changed', async ({ program }) => {
  const page = await program.start(program.write('plan.kestle', documentOf('Old')));
  program.answerDialog(program.file('plan.png'));
  await page.keyboard.press('Control+Shift+s');
  await page.waitForFunction(() => document.title.startsWith('plan.png'));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Свойства').click();
  // Only the scale changes and no shape is touched, so a comparison of the shapes alone would find
  // nothing to keep.
  await page.getByRole('spinbutton', { name: 'Масштаб' }).fill('200');
  await page.getByRole('button', { name: 'Применить' }).click();
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  const next = await program.start(program.file('plan.png'));
  await next.getByRole('button', { name: 'Восстановить' }).click();
  await next.getByText('Изменения не сохранены').waitFor();
});

it('merges what others write before and after a document is restored from a draft', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Two', 'Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  // They have removed what the user was working on.
  program.write('plan.kestle', documentOf('Before'));
  const editor = new Editor(await program.start(file));
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  // The first round writes again what the file has held since before the start, the second brings
  // new text. "New" is in neither version, so it stays visible only if each merge keeps the
  // restored change.
  for (const text of ['Before', 'After']) {
    program.write('plan.kestle', documentOf(text));
    await editor.page.getByText('Файл изменён в другом месте').click();
    await editor.label(text).waitFor();
    await editor.label('New').waitFor();
  }
});

it('asks nobody who saves and opens another document at once about what is being saved', async ({ program }) => {
  // Each document comes in its own qzfile element. Both lose it here, so that one element can hold
  // the two pages, and the second page gets an id of its own because both would be "first".
  const [first, second] = ['One', 'Two'].map(label => documentOf(label).replace(/<\/?qzfile>/g, ''));
  const text = `<qzfile>${first}${second!.replace('"first"', '"second"')}</qzfile>`;
  const editor = new Editor(await program.start(program.write('plan.kestle', text)));
  await editor.relabel('One', 'Mine');
  program.answerDialog(program.write('other.kestle', documentOf('Other')));
  // On a busy page, the second key comes before the first one's work has gone on
  await editor.page.evaluate(() => {
    // Both events are sent within one task of the page, s before o, so no promise or timer of the
    // page's own can finish between them. Separate key presses from the test would leave such a
    // gap.
    for (const [key, keyCode] of Object.entries({ s: 83, o: 79 }))
      document.activeElement!.dispatchEvent(
        new KeyboardEvent('keydown', { key, keyCode, code: `Key${key.toUpperCase()}`, ctrlKey: true, bubbles: true }),
      );
  });
  await editor.label('Other').waitFor();
  expect(program.read('plan.kestle')).toContain('Mine');
});

it('offers a draft again after the user has kept what he had drawn while he chose the file', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  const editor = new Editor(await program.start(program.write('other.kestle', documentOf('Other'))));
  const { keyboard } = editor.page;
  const restore = editor.page.getByRole('button', { name: 'Восстановить' });
  program.answerDialog(file, true, program.file('drawn'));
  await keyboard.press('Control+o');
  await editor.relabel('Other', 'Mine');
  // This file appears only after "Mine" has been drawn, which holds the choice of the file open
  // until there is unsaved work to lose.
  program.write('drawn', '');
  await restore.click();
  await editor.page.getByText('Несохранённые изменения пропадут').waitFor();
  // Enter at this warning keeps the current document: "Mine" is still there. Once it is saved,
  // opening the same file must offer the draft anew.
  await keyboard.press('Enter');
  await editor.label('Mine').waitFor();
  await keyboard.press('Control+s');
  await keyboard.press('Control+o');
  await restore.click();
  await editor.label('New').waitFor();
});
