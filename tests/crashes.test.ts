/*
 * Ends the program or its page abruptly and checks that the latest work can be had again. Three
 * sources come into play: drafts of unsaved work, backup copies beside a file, and the file itself
 * when its reading was cut short. Where a test relies on a draft, it waits for `hasDraft` before
 * the crash; the shutdown test leaves that wait out on purpose, as the draft must then be written
 * on the way down.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('offers unsaved work again after a crash', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  await eventually(() => expect(program.hasDraft()).toBe(true));
  await program.kill();
  expect(program.read('plan.kestle')).toContain('Old');

  const editor = new Editor(await program.start(file));
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('New').waitFor();

  program.answerDialog(program.file('plan.png'));
  await editor.page.keyboard.press('Control+Shift+s');
  await editor.page.waitForFunction(() => document.title.startsWith('plan.png'));

  // A save that the crash has interrupted leaves the file newer than its backup copy.
  program.write('.$cut.kestle.bkp', documentOf('New'));
  // A backup is named after its file, with ".$" in front and ".bkp" behind. The picture saved
  // above already carries the diagram, so its copy can serve as the backup of a PNG file.
  fs.copyFileSync(program.file('plan.png'), program.file('.$cut.png.bkp'));
  // A disk or another program can damage any part of it.
  program.write('.$changed.kestle.bkp', documentOf('New'));
  // One file breaks off after its opening tags, one is empty, and one has a closing tag that no
  // longer matches its `<root>`. The loop writes them after their backups, which makes them the
  // newer ones.
  const damaged = {
    'cut.kestle': '<qzfile><diagram id="first">\n',
    'cut.png': '',
    'changed.kestle': documentOf('New').replace('</root>', '</r>'),
  };
  for (const [name, rest] of Object.entries(damaged)) {
    const other = new Editor(await program.startAgain(program.write(name, rest)));
    await other.page.getByRole('button', { name: 'Восстановить' }).click();
    await other.label('New').waitFor();
  }
});

it('brings the document back when its page has died and is loaded anew', async ({ program }) => {
  let editor = new Editor(await program.start());
  await editor.createDiagram();
  await editor.drawShape('Прямоугольник', [300, 150], 'Drawn');
  await eventually(async () => expect(await editor.hasDraft()).toBe(true));
  // The old page is gone, so the editor has to be built anew on the page that is returned. A
  // document without a file comes back by itself, while the one saved below is offered for
  // recovery.
  editor = new Editor(await program.reloadDeadWindow());
  await editor.label('Drawn').waitFor();

  program.answerDialog(program.file('plan.kestle'));
  await editor.page.keyboard.press('Control+s');
  await eventually(() => expect(program.read('plan.kestle')).toContain('Drawn'));
  await editor.relabel('Drawn', 'Changed');
  await eventually(() => expect(program.hasDraft()).toBe(true));
  editor = new Editor(await program.reloadDeadWindow());
  await editor.page.getByRole('button', { name: 'Восстановить' }).click();
  await editor.label('Changed').waitFor();
});

it('goes on with a file that was still being read when its page was loaded anew', async ({ program }) => {
  await program.start(program.write('plan.kestle', documentOf('Old')));
  // Somebody else is writing it
  const lock = program.write('.$large.kestle.lock', 'another program');
  // This start is not awaited, because the lock keeps the document from loading. Awaiting it here
  // would keep the test from ever reaching the line that removes the lock.
  const opening = program.startAgain(program.write('large.kestle', documentOf('Large')));
  await eventually(() => expect(program.windows()).toHaveLength(2));
  const page = program.windows().at(-1)!;
  await page.getByText('Загрузка').waitFor();
  await page.evaluate(() => location.reload());
  fs.rmSync(lock);
  await new Editor(await opening).label('Large').waitFor();
});

it('keeps the latest work when the system shuts down, also on a file that is gone', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Old'));
  await new Editor(await program.start(file)).relabel('Old', 'New');
  fs.rmSync(file);
  // The signal follows the edit without a wait for a draft, so the shutdown itself has to store
  // the change.
  process.kill(program.pid!, 'SIGTERM');
  await program.ended();
  await new Editor(await program.start()).label('New').waitFor();
  // The work has come back without its file, and no helper file with the ".$" prefix may stay
  // behind in the folder.
  expect(fs.readdirSync(program.folder).filter(name => name.startsWith('.$'))).toEqual([]);
});
