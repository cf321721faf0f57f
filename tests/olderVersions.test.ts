/*
 * Replaces the file on disk behind an open editor and checks how it names the change and that undo
 * brings the user's version back. Each test loads a document, writes other content to the same
 * path and clicks the notice that the file has changed. The message after that depends on the
 * content: an older version, a copy that lacks the last changes, or a different document.
 */
import fs from 'node:fs';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { it } from './programTest';

// The number is added to the time that the file had at first, in milliseconds. With 0 the copy
// looks older than the save, as when copying keeps the time; with 60000 it looks a minute newer.
// Both must be recognised as the older version, so the time cannot decide it.
it.for([
  ['its own time', 0],
  ['the time of the copying', 60_000],
] as const)('brings back by undo what a copy of the older file with %s has replaced', async ([, age], { program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const editor = new Editor(await program.start(file));
  // Has to be read before the save below, which gives the file a new time.
  const mtime = new Date(fs.statSync(file).mtimeMs + age);
  await editor.relabel('Old', 'New');
  await editor.save();
  program.write('plan.kestle', documentOf('Old'));
  fs.utimesSync(file, mtime, mtime);
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('Показана более старая версия').waitFor();
  await editor.label('Old').waitFor();
  // Taking over the file is a step that can be undone, and afterwards the document differs from
  // the file, so it counts as unsaved.
  await editor.page.keyboard.press('Control+z');
  await editor.label('New').waitFor();
  await editor.page.getByText('Изменения не сохранены').waitFor();
});

it('knows an older copy of the file after a colleague has saved it, too', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const editor = new Editor(await program.start(file));
  // Lets somebody else's content arrive and accepts it. Waiting for the label makes sure that one
  // version is shown before the next is written.
  const takeOver = async (label: string): Promise<void> => {
    program.write('plan.kestle', documentOf(label));
    await editor.page.getByText('Файл изменён в другом месте').click();
    await editor.label(label).waitFor();
  };
  await takeOver('Theirs');
  await editor.page.getByText('Все изменения сохранены').waitFor();
  // This is what the editor loaded at first. It was never saved from here, yet it has to be known
  // as older than Theirs.
  await takeOver('Old');
  await editor.page.getByText('Показана более старая версия').waitFor();
  await editor.page.keyboard.press('Control+z');
  await editor.label('Theirs').waitFor();
});

it('brings back by undo what an edited copy has replaced, and leaves what is new in it', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('One', 'Two'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('One', 'Mine');
  await editor.save();
  // utimes takes seconds while mtimeMs has milliseconds, hence the division. The 60 puts the copy
  // a minute after the save.
  const later = fs.statSync(file).mtimeMs / 1000 + 60;
  // The copy has One again, where Mine was saved, but also Theirs, which is new.
  program.write('plan.kestle', documentOf('One', 'Theirs'));
  fs.utimesSync(file, later, later);
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('В файле больше нет ваших последних изменений').waitFor();
  await editor.label('Theirs').waitFor();
  await editor.page.keyboard.press('Control+z');
  // Undo returns Mine in place of One and keeps Theirs, so it must not simply go back to the whole
  // former document.
  for (const text of ['Mine', 'Theirs']) await editor.label(text).waitFor();
});

it('brings back by undo what another document under the same name has replaced', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Mine'))));
  await editor.label('Mine').waitFor();
  // Changes identifiers as well as the label, so the text no longer passes for another version of
  // the same document. With a string as pattern, replace changes the first match alone.
  program.write('plan.kestle', documentOf('Other').replace('box-0', 'other').replace('first', 'another'));
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('В файле теперь другой документ').waitFor();
  await editor.label('Other').waitFor();
  await editor.page.keyboard.press('Control+z');
  await editor.label('Mine').waitFor();
});
