/*
 * Drops files and folders onto a window and checks where they end up. `drop` sends the drag events
 * through the browser's debugging protocol, as a script in the page can't hand over paths on the
 * disk. The point of the drop matters: at y 20 a document is opened, while at 500, 500 it goes
 * into the diagram.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

/** Drops files from the user's desktop, as the system does. */
async function drop(page: Page, files: string[], x: number, y: number): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const data = { items: [], files, dragOperationsMask: 1 };
  // The three events have to come in this order, as the page must first accept the drag before a
  // drop counts.
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    await session.send('Input.dispatchDragEvent', { type, x, y, data });
  }
}

it('opens a dropped document where it lies, and inserts one that is dropped on the diagram', async ({ program }) => {
  const page = await program.start(program.write('plan.kestle', documentOf('One')));
  const editor = new Editor(page);
  await editor.label('One').waitFor();
  await drop(page, [program.write('other.kestle', documentOf('Two'))], 600, 20);
  await editor.label('Two').waitFor();
  await drop(page, [program.write('third.kestle', documentOf('Three'))], 500, 500);
  await editor.label('Three').waitFor();
  // Saving shows which document is open now: the inserted shape lands in other.kestle, next to
  // what that file already held.
  await page.keyboard.press('Control+s');
  await eventually(() => expect(program.read('other.kestle')).toMatch(/Two.*Three/s));
  expect(program.askedDialogs).toBe('');
});

it('opens each of several dropped documents in a window of its own', async ({ program }) => {
  const page = await program.start();
  await page.getByText('Создать новую диаграмму').waitFor();
  // The windows are noted before the drop, so that the one it adds can be told from those already
  // there.
  const before = program.windows();
  const files = ['One', 'Two'].map(label => program.write(`${label}.kestle`, documentOf(label)));
  await drop(page, files, 600, 20);
  await new Editor(page).label('One').waitFor();
  await new Editor(await program.nextWindow(before)).label('Two').waitFor();
});

it('says that a dropped folder is no document, and offers the start again', async ({ program }) => {
  const page = await program.start();
  await page.getByText('Создать новую диаграмму').waitFor();
  // The failure must not leave an empty window: once the message is confirmed, the start dialog
  // has to be back.
  await drop(page, [program.folder], 600, 20);
  await page.getByText('Не удаётся открыть файл').waitFor();
  await page.getByText('ОК', { exact: true }).click();
  await page.getByText('Создать новую диаграмму').waitFor();
});
