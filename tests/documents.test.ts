/*
 * Follows documents through their ordinary life: drawn, saved, merged, copied, printed and opened
 * again. Edits go through the page as a user would make them, and results are read from the labels
 * on screen or from the text on disk. Another program is played by writing to the open file behind
 * the window's back. Since the window and the disk react in their own time, such checks are
 * repeated with `eventually` or wait for a text to appear.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('draws a first diagram, saves it as a new file and finds it again', async ({ program }) => {
  const editor = new Editor(await program.start());
  const { keyboard } = editor.page;
  await editor.createDiagram();
  await editor.drawShape('Прямоугольник', [300, 150], 'Start');
  await editor.drawShape('Ромб', [300, 350], 'Ready?');
  await editor.connect('Start', 'Ready?');
  // Undo goes backwards, so the first step takes back the connection and the second reaches the
  // "Ready?" shape. Two redo steps must restore both, which the edge in the saved file proves
  // later.
  await keyboard.press('Control+z');
  await keyboard.press('Control+z');
  await editor.label('Ready?').waitFor({ state: 'hidden' });
  await keyboard.press('Control+Shift+z');
  await keyboard.press('Control+Shift+z');
  await editor.page.getByTitle('Добавить страницу').first().click();

  program.answerDialog(program.file('plan.kestle'));
  await keyboard.press('Control+s');
  await eventually(() => expect(fs.existsSync(program.file('plan.kestle'))).toBe(true));
  await editor.page.waitForFunction(() => document.title.startsWith('plan.kestle'));
  const text = program.read('plan.kestle');
  expect(text.match(/<diagram/g)).toHaveLength(2);
  // The ids are made by the editor, so they are looked up by label. `[^>]*` keeps a match within
  // one tag, and the question mark is escaped because the label becomes part of a pattern.
  const [start, ready] = ['Start', 'Ready\\?'].map(label => text.match(`id="([^"]+)"[^>]*value="${label}"`)?.[1]);
  expect(text).toMatch(new RegExp(`edge="1"[^>]*source="${start}" target="${ready}"`));

  await editor.close();
  await program.ended();
  const next = new Editor(await program.start());
  // This start names no file, so the document has to be offered by name among those opened before.
  await next.page.getByRole('button', { name: 'plan.kestle' }).click();
  await next.label('Ready?').waitFor();
});

it('merges what another program writes into the open file', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('One', 'Two'))));
  await editor.relabel('One', 'Mine');
  // Both texts come from `documentOf`, so their boxes share the ids box-0 and box-1. This side
  // changes box-0 and the other one box-1, which lets the merge keep both.
  program.write('plan.kestle', documentOf('One', 'Theirs'));
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.label('Theirs').waitFor();
  await editor.label('Mine').waitFor();
  await editor.page.keyboard.press('Control+s');
  await eventually(() => expect(program.read('plan.kestle')).toMatch(/Mine.*Theirs/s));
});

it('saves what is still being merged, and asks nothing more', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('One', 'Two'))));
  await editor.relabel('One', 'Mine');
  program.write('plan.kestle', documentOf('One', 'Theirs'));
  // Click and shortcut are sent in one script, so the merge has no time to finish before the save
  // is asked for. Two separate calls from the test could let it end in between.
  await editor.page.getByText('Файл изменён в другом месте').evaluate((status: HTMLElement) => {
    status.click();
    const key = { key: 's', code: 'KeyS', keyCode: 83, ctrlKey: true, bubbles: true };
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', key));
  });
  await eventually(() => expect(program.read('plan.kestle')).toMatch(/Mine.*Theirs/s));
});

it('keeps the diagram when another program has left a picture without one in its file', async ({ program }) => {
  const picture = (content: string): string => `<svg xmlns="http://www.w3.org/2000/svg"${content}><rect/></svg>`;
  // The ampersand has to be replaced first. In the other order a quote would become `&quot;` and
  // then `&amp;quot;`, and the attribute would no longer give back the document.
  const content = documentOf('Mine').replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');
  const editor = new Editor(await program.start(program.write('plan.svg', picture(` content="${content}"`))));
  await editor.label('Mine').waitFor();
  program.write('plan.svg', picture(''));
  await editor.page.getByText('Файл изменён в другом месте').waitFor();
  program.answerDialog('', false);
  // Without the diagram in the file, the window holds the only copy, so closing has to ask even
  // though nothing was edited.
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('несохранённые изменения'));
  // Taking over the file's new content must fail with a message and leave the diagram on screen as
  // it was.
  await editor.page.getByText('Файл изменён в другом месте').click();
  await editor.page.getByText('В файле нет диаграммы').waitFor();
  await editor.label('Mine').waitFor();
});

it('copies between windows, asks before it closes unsaved work, and ends with its last window', async ({ program }) => {
  const first = new Editor(await program.start(program.write('one.kestle', documentOf('Copied'))));
  const second = new Editor(await program.startAgain(program.write('two.kestle', documentOf('Other'))));
  await first.label('Copied').click();
  await first.page.keyboard.press('Control+c');
  await second.takeFocus();
  // The clipboard follows a moment after the focus.
  await eventually(async () => {
    await second.page.keyboard.press('Control+v');
    await second.label('Copied').first().waitFor({ timeout: 500 });
  });

  // Refused first, the close leaves both windows open. Accepted afterwards, it writes the pasted
  // shape to the file and closes only the second window.
  program.answerDialog('', false);
  await second.close();
  await eventually(() => expect(program.askedDialogs).toContain('несохранённые изменения: two.kestle'));
  expect(program.windows()).toHaveLength(2);
  program.answerDialog('');
  await second.close();
  await eventually(() => expect(program.windows()).toHaveLength(1));
  expect(program.read('two.kestle')).toContain('Copied');
  // Copying has changed nothing in the first document, so its window closes without a question and
  // the program ends with it.
  await first.close();
  await program.ended();
});

it('tells in words why a chosen file can’t be opened', async ({ program }) => {
  const page = await program.start();
  program.answerDialog(program.file('gone.kestle'));
  await page.getByText('Открыть существующую').click();
  await page.getByText('Файл не найден').waitFor();
  // Enter dismisses the message, so that the start dialog can be used for the second file.
  await page.keyboard.press('Enter');
  // Neither the program nor the disk has damaged a photo
  program.answerDialog(program.write('photo.jpg', `\xff\xd8\xff${'\0'.repeat(40)}`));
  await page.getByText('Открыть существующую').click();
  await page.getByText('не умеет читать файлы этого формата').waitFor();
});

it('opens no new document in place of one whose name is in an old encoding', async ({ program }) => {
  // U+FFFD is what decoding puts in the place of bytes it can't read, so this path can't name the
  // file that was meant. Taking it for a new document would create a second file beside that one.
  const page = await program.start(program.file('\uFFFD\uFFFD.kestle'));
  await page.getByText('Имя файла записано в старой кодировке').waitFor();
  expect(fs.existsSync(program.file('\uFFFD\uFFFD.kestle'))).toBe(false);
});

it('opens a file also while the dialog of a printout keeps the only window waiting', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Printed'))));
  await editor.label('Printed').waitFor();
  // The wait is set up before the click, as a page that opens earlier than the listener would be
  // missed.
  const printout = editor.page.context().waitForEvent('page');
  await editor.page.keyboard.press('Control+p');
  await editor.page.locator('.gePrintDialog .gePrimaryBtn').click();
  await printout;
  await new Promise(resolve => setTimeout(resolve, 2000));
  // The start is left pending, since the waiting window may not answer before the printout is
  // closed. The pauses let the print dialog come up and the request arrive while it is still open.
  const next = program.startAgain(program.write('other.kestle', documentOf('Other')));
  await new Promise(resolve => setTimeout(resolve, 1000));
  await (await printout).close();
  await new Editor(await next).label('Other').waitFor();
});

it('ends with its last document although a preview of the printout is open', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Printed'))));
  await editor.label('Printed').waitFor();
  const preview = editor.page.context().waitForEvent('page');
  await editor.page.keyboard.press('Control+p');
  await editor.page.getByRole('button', { name: 'Просмотр' }).click();
  await preview;
  // Only the editor is closed here. The preview stays open, and it must not count as a window that
  // keeps the program running.
  await editor.close();
  await program.ended();
});

it('asks before it replaces a file whose name it completes', async ({ program }) => {
  program.write('plan.kestle', documentOf('Precious'));
  const editor = new Editor(await program.start(program.write('copy.kestle', documentOf('Copy'))));
  await editor.label('Copy').waitFor();
  // The chosen name has no ending, so it is "plan" that the dialog returns but "plan.kestle" that
  // would be overwritten. The page has to ask about the completed name itself.
  program.answerDialog(program.file('plan'));
  await editor.page.keyboard.press('Control+Shift+s');
  await editor.page.getByRole('button', { name: 'Отмена' }).click();
  expect(program.read('plan.kestle')).toContain('Precious');
});
