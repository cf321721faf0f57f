/*
 * Drives the sidebar's shape libraries through the real window and checks the library file
 * parts.xml on disk. The helpers build on each other: openWithNewLibrary creates the file,
 * addToLibrary drags a shape into the sidebar, and save writes the library out. Adding a shape
 * does not count as saving it, which is why the tests can end a program or open another window
 * between the two steps.
 */
import fs from 'node:fs';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import type { Program } from './Program';
import { eventually, it } from './programTest';

/**
 * Resolves once the save button was clicked, which can be before the library appears. Callers wait
 * for .geLibrary before they go on, as addToLibrary does.
 */
async function openWithNewLibrary(program: Program, label: string): Promise<Page> {
  const page = await program.start(program.write('plan.kestle', documentOf(label)));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Новая библиотека').click();
  // The answer has to be there before the click that makes the program ask for a place.
  program.answerDialog(program.file('parts.xml'));
  await page.getByRole('button', { name: 'Сохранить', exact: true }).click();
  return page;
}

/**
 * Drags with single mouse events, because the shape is on the canvas and the target in the
 * sidebar. It expects one library in the page, since a locator that matches several elements
 * fails.
 */
async function addToLibrary(page: Page, label: string): Promise<void> {
  const library = page.locator('.geLibrary');
  await library.waitFor();
  await new Editor(page).label(label).hover();
  await page.mouse.down();
  const { x, y } = (await library.boundingBox())!;
  // The eight steps give the page a series of moves, as a hand would, instead of one jump to the
  // target.
  await page.mouse.move(x + 60, y + 20, { steps: 8 });
  await page.mouse.up();
  // The entry need not be visible, it is enough that the sidebar has it.
  await library.getByText(label).waitFor({ state: 'attached' });
}

const save = (page: Page): Promise<void> => page.getByTitle('parts.xml').getByTitle('Сохранить').click();

it('keeps shapes in a library of its own, which the next start opens again with those that were not saved yet', async ({
  program,
}) => {
  await addToLibrary(await openWithNewLibrary(program, 'Pump'), 'Pump');
  process.kill(program.pid!, 'SIGTERM');
  // The next start has to find what the ended program left behind, so its end is awaited first.
  await program.ended();
  await save(await program.start(program.file('plan.kestle')));
  await eventually(() => expect(program.read('parts.xml')).toContain('Pump'));
});

it('saves what two windows have added to the same library, and shows it in both', async ({ program }) => {
  const first = await openWithNewLibrary(program, 'Pump');
  await addToLibrary(first, 'Pump');
  const second = await program.startAgain(program.write('other.kestle', documentOf('Valve')));
  await addToLibrary(second, 'Valve');
  await save(second);
  await eventually(() => expect(program.read('parts.xml')).toContain('Valve'));
  await first.bringToFront();
  await save(first);
  // The flag s lets the dot match line breaks too. The file must have both shapes, with that of
  // the second window in front, although the first window saved last.
  await eventually(() => expect(program.read('parts.xml')).toMatch(/Valve.*Pump/s));
  // The second window was not touched since the first one saved. The event makes it look at the
  // file again.
  await second.evaluate(() => window.dispatchEvent(new Event('focus')));
  await second.locator('.geLibrary').getByText('Pump').waitFor({ state: 'attached' });
});

it('keeps the place of a library whose disk is away, until that is there again', async ({ program }) => {
  // Its file comes first, its place in the sidebar only after that.
  await (await openWithNewLibrary(program, 'Pump')).locator('.geLibrary').waitFor();
  await program.kill();
  // Renaming the file while no program runs makes the next start meet a library that is missing.
  fs.renameSync(program.file('parts.xml'), program.file('away.xml'));
  const editor = new Editor(await program.start(program.file('plan.kestle')));
  const library = editor.page.locator('.geLibrary');
  await library.getByText('Файл не найден').waitFor();
  fs.renameSync(program.file('away.xml'), program.file('parts.xml'));
  // The file is back by now, and the focus gives the window the occasion to notice it.
  await editor.takeFocus();
  await library.getByText('Перетащите сюда фигуры').waitFor();
});
