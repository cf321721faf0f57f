/*
 * Plays out conflicts over one file, either between two running programs or between an editor and
 * content that the test writes itself. The tests follow the status texts of the editor and read
 * the file afterwards, to see that neither side's changes are lost. File times are set by hand
 * where the editor must tell a foreign write from its own save.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('keeps the changes of two people who save at the same moment', async ({ program, colleague }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const mine = new Editor(await program.start(file));
  const theirs = new Editor(await colleague.start(file));
  await mine.relabel('One', 'Mine');
  await theirs.relabel('Two', 'Theirs');
  const pages = [mine.page, theirs.page];
  // Both saves start without waiting for each other, and which program comes second is left open.
  await Promise.all(pages.map(page => page.keyboard.press('Control+s')));
  // One of them learns of the other.
  await Promise.any(pages.map(page => page.getByRole('button', { name: 'Объединить' }).click()));
  // After the merge the file must have both changes, whoever had to merge.
  await eventually(() => expect(program.read('plan.kestle')).toMatch(/Mine.*Theirs/s));
});

it('leaves the unsaved work of a colleague to him', async ({ program, colleague }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'Half done');
  // The first draft must lie beside the file before the colleague starts, so that his program
  // meets it.
  await eventually(() => expect(program.read('.$plan.kestle.dtmp')).toContain('Half done'));
  const theirs = new Editor(await colleague.start(file));
  await theirs.relabel('Old', 'New');
  // His draft gets a name of its own with _1, and the first one stays untouched.
  await eventually(() => expect(program.read('.$plan.kestle_1.dtmp')).toContain('New'));
  expect(program.read('.$plan.kestle.dtmp')).toContain('Half done');
});

it('says that a file which was renamed has been written anew, and saves it elsewhere', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Old'))));
  await editor.relabel('Old', 'New');
  fs.renameSync(program.file('plan.kestle'), program.file('renamed.kestle'));
  // The dialog leads to the renamed file, which still has the old content and is to be replaced.
  program.answerDialog(program.file('renamed.kestle'));
  await editor.page.keyboard.press('Control+s');
  await editor.page.getByRole('button', { name: 'Сохранить как' }).click();
  await eventually(() => expect(program.read('renamed.kestle')).toContain('New'));
  await editor.page.getByText('Все изменения сохранены').waitFor();
});

it('merges what somebody has written over a save that he never saw', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('One', 'Mine');
  await editor.save();
  const savedAt = fs.statSync(file).mtimeMs / 1000;
  // This version comes from the first document and lacks Mine, as if its writer had not seen the
  // save.
  program.write('plan.kestle', documentOf('One', 'Theirs'));
  // The time is a tenth of a second after the save, so a foreign write this close to it must still
  // be noticed. The first number is the time of access, the second that of the change.
  fs.utimesSync(file, savedAt, savedAt + 0.1);
  await editor.page.getByText('Файл изменён в другом месте').click();
  for (const text of ['Mine', 'Theirs']) await editor.label(text).waitFor();
  // The merged document is in the editor but not in the file yet.
  await editor.page.getByText('Изменения не сохранены').waitFor();
});

it('asks nothing about a save by somebody who has changed nothing', async ({ program, colleague }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const mine = new Editor(await program.start(file));
  const theirs = new Editor(await colleague.start(file));
  await theirs.page.keyboard.press('Control+s');
  // Saving without a change still alters the text of the file, which shows here that the save has
  // happened.
  await eventually(() => expect(program.read('plan.kestle')).not.toBe(documentOf('One', 'Two')));
  const savedAt = fs.statSync(file).mtimeMs;
  // Waits until the first editor knows the new time of the file. Otherwise its own save could come
  // before it has taken note of the colleague's.
  await mine.page.waitForFunction(time => {
    const { Kestle } = window as any;
    let known = 0;
    // The variable is read right after this call, so it depends on loadPlugin calling back at
    // once. Until then it is 0, which equals no real time, and the check is repeated.
    Kestle.loadPlugin((ui: any) => (known = ui.getCurrentFile().stat.mtimeMs));
    return known === time;
  }, savedAt);
  await mine.relabel('One', 'Mine');
  await mine.save();
});

it('keeps what was saved while the disk of the file was gone', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('One', 'Mine');
  // With the file gone, the save below finds nothing at its path and asks first. The button OK
  // lets it write there anew.
  fs.renameSync(file, program.file('elsewhere'));
  await editor.page.keyboard.press('Control+s');
  await editor.page.getByRole('button', { name: 'ОК', exact: true }).click();
  await editor.page.getByText('Все изменения сохранены').waitFor();
  // Puts the old file over the one that was just saved, as when the disk comes back with its
  // former content. What was saved meanwhile is then in the editor alone.
  fs.renameSync(program.file('elsewhere'), file);
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('Изменения не сохранены').waitFor();
  await editor.label('Mine').waitFor();
});

it('merges what a colleague was saving when his program failed', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('One', 'Mine');
  // The full copy is written first, so that it is there when the editor notices the broken
  // document.
  program.write('.$plan.kestle.save', documentOf('One', 'Theirs'));
  // Stops after 200 characters, like a write that was interrupted.
  program.write('plan.kestle', documentOf('One', 'Theirs').slice(0, 200));
  await editor.page.getByText('Файл изменён в другом месте').click();
  for (const text of ['Mine', 'Theirs']) await editor.label(text).waitFor();
  await editor.page.keyboard.press('Control+s');
  await eventually(() => expect(program.read('plan.kestle')).toMatch(/Mine.*Theirs/s));
  // The leftover copy has to go once the merged document is in the file.
  await eventually(() => expect(fs.existsSync(program.file('.$plan.kestle.save'))).toBe(false));
});

it('keeps what was drawn on a new page while a colleague merged the save that brought it', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const editor = new Editor(await program.start(file));
  await editor.page.getByTitle('Добавить страницу').first().click();
  await editor.drawShape('Прямоугольник', [200, 200], 'Saved');
  await editor.save();
  // Drawn after the save, so the file does not have it. The other position keeps it clear of the
  // first shape.
  await editor.drawShape('Прямоугольник', [500, 200], 'Since then');
  const savedAt = fs.statSync(file).mtimeMs / 1000;
  // Changes the label on the first page and leaves the new page as it was saved. The quotes
  // restrict the match to a complete attribute value.
  program.write('plan.kestle', program.read('plan.kestle').replace('"Old"', '"Theirs"'));
  fs.utimesSync(file, savedAt, savedAt + 0.1);
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('Изменения не сохранены').waitFor();
  for (const text of ['Saved', 'Since then']) await editor.label(text).waitFor();
});
