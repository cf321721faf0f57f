/*
 * Takes files, folders or the program away at awkward moments and checks that unsaved work can
 * still be reached. Most cases edit a document, wait until a draft exists, kill the program and
 * look for the offer to restore after another start. The others move the file under a running
 * editor and follow its status text or save to a new place.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('offers the unsaved work on a recent file that has been moved away', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  // A killed program can write nothing more, so the draft must exist before the kill.
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  fs.renameSync(file, program.file('moved.kestle'));
  const editor = new Editor(await program.start());
  await editor.page.getByRole('button', { name: 'plan.kestle' }).click();
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('New').waitFor();
});

it('says that the file of a document is gone, until it is there again', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  const editor = new Editor(await program.start(file));
  // Moves the file away and back again, and expects the status named by present before and after.
  // It leaves the file where it was, so it can be called again for the next state.
  const tellsOfAbsence = async (present: string): Promise<void> => {
    await editor.page.getByText(present).waitFor();
    fs.renameSync(file, program.file('moved.kestle'));
    await editor.page.getByText(/файла больше нет на месте/i).waitFor();
    fs.renameSync(program.file('moved.kestle'), file);
    await editor.page.getByText(present).waitFor();
    // The message about the absence must go as well, not just stand beside the old status.
    await editor.page.getByText(/файла больше нет на месте/i).waitFor({ state: 'hidden' });
  };
  await tellsOfAbsence('Все изменения сохранены');
  await editor.relabel('Old', 'New');
  await tellsOfAbsence('Изменения не сохранены');
  // The editor has an unsaved change at this point, so the new content makes a conflict. That
  // status has to survive an absence like the two before.
  program.write('plan.kestle', documentOf('Theirs'));
  await tellsOfAbsence('Файл изменён в другом месте');
});

it('offers another place for a document whose folder has gone', async ({ program }) => {
  fs.mkdirSync(program.file('project'));
  const editor = new Editor(await program.start(program.write('project/plan.kestle', documentOf('Old'))));
  const { page } = editor;
  await editor.relabel('Old', 'New');
  // The whole folder is renamed, so the old path has no folder left to save into. The dialog is
  // answered with the same file name in the renamed folder.
  fs.renameSync(program.file('project'), program.file('renamed'));
  program.answerDialog(program.file('renamed/plan.kestle'));
  await page.keyboard.press('Control+s');
  await page.getByText('Сохранить как...', { exact: true }).click();
  await eventually(() => expect(program.read('renamed/plan.kestle')).toContain('New'));
});

it('keeps unsaved work also where nothing can be written beside the file', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  // A folder with this name is in the way of the file that would be written there, so the draft
  // cannot be kept beside the document.
  fs.mkdirSync(program.file('.$plan.kestle.dtmp.new'));
  const editor = new Editor(await program.start(file));
  await editor.relabel('Old', 'New');
  // Asks the editor for the draft, because there can be none next to the file in this case.
  await eventually(async () => expect(await editor.hasDraft()).toBe(true));
  await program.kill();
  const next = new Editor(await program.start(file));
  await next.page.getByRole('button', { name: 'Восстановить' }).click();
  await next.label('New').waitFor();
});

it('offers copies that can be read after a crash, and clears away those that hold nothing newer', async ({
  program,
}) => {
  const file = program.write('plan.html', documentOf('Stored'));
  const inAnHour = new Date(Date.now() + 3_600_000);
  const anHourAgo = new Date(Date.now() - 3_600_000);
  // Four leftovers for one document: an older one, a later one with the same content as the file,
  // a later one that is cut off and a later one with new content. Just the last is worth offering.
  const copies: [string, string, Date][] = [
    ['.$plan.html.dtmp', documentOf('Older'), anHourAgo],
    ['.$plan.html.save', documentOf('Stored'), inAnHour],
    ['.$plan.html_2.dtmp', documentOf('Cut').slice(0, -30), inAnHour],
    ['.$plan.html_3.dtmp', documentOf('Newer'), inAnHour],
  ];
  // Writing sets the time of a file to now, so the times are changed after that.
  for (const [name, text, time] of copies) fs.utimesSync(program.write(name, text), time, time);
  const editor = new Editor(await program.start(file));
  await editor.page.getByRole('button', { name: 'Восстановить' }).waitFor();
  // One entry, although three of the four copies are later than the file: a late time alone is not
  // enough for an offer.
  expect(await editor.page.locator('.geDraftList li').count()).toBe(1);
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('Newer').waitFor();
  await editor.page.getByText('Изменения не сохранены').waitFor();
  const left = fs.readdirSync(program.folder).filter(name => name.startsWith('.$'));
  // The older copy and the equal one are gone. The one that cannot be read stays, and so does
  // Newer, whose content is not saved in the document yet. Sorting makes the comparison
  // independent of the order in which the folder is listed.
  expect(left.sort()).toEqual(['.$plan.html_2.dtmp', '.$plan.html_3.dtmp']);
});
