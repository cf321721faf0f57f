/*
 * Exports diagrams as PDF, SVG, VSDX, HTML and PNG, and checks both the files and what happens
 * when an export is interrupted. The target is prepared with `answerDialog` before the export asks
 * for it, and an answer stays in force until the next one replaces it. Several tests open the
 * result again, which shows that it still carries the diagram and not just its picture. To hold an
 * export at a chosen moment, tests replace functions inside the page and let them go on later.
 */
import fs from 'node:fs';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright';
import { expect } from 'vitest';
import { findBrowser } from '../scripts/find-browser.mjs';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('exports a PDF file, which opens again as the diagram', async ({ program }) => {
  // Parentheses delimit strings in PDF, so a label that contains them shows that the text gets
  // through unharmed.
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start (1)', 'End'))));
  const { page } = editor;
  await editor.label('Start (1)').waitFor();
  const pdf = program.file('plan.pdf');
  program.answerDialog(pdf);
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Экспорт', { exact: true }).hover();
  await page.getByText(/PDF/).click();
  await page.getByLabel(/копию/).check();
  await page.locator('.gePrintDialog .gePrimaryBtn').click();
  await eventually(() => expect(fs.existsSync(pdf)).toBe(true));

  await new Editor(await program.startAgain(pdf)).label('Start (1)').waitFor();

  // The browser that has drawn the pages takes megabytes, which a crash leaves on the disk.
  await program.kill();
  // The crash gave the program no chance to tidy up, so the next start has to remove the folder.
  await program.start();
  await eventually(() => expect(fs.existsSync(program.file('.data/kestle-temporary'))).toBe(false));
});

it('saves an export elsewhere when its folder has gone', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  program.answerDialog(program.file('gone/plan.svg'));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Экспорт', { exact: true }).hover();
  await page.getByText(/^SVG/).click();
  await page.locator('.geDialog .gePrimaryBtn').click();
  await page.getByText('Папки этого файла больше нет').waitFor();
  // The new place has to be prepared before the click, because trying again asks for one at once.
  program.answerDialog(program.file('plan.svg'));
  await page.getByText('Повторить', { exact: true }).click();
  await eventually(() => expect(program.read('plan.svg')).toContain('Start'));
});

it('leaves nothing behind when the user cancels the writing of a large export', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  const svg = program.file('plan.svg');
  program.answerDialog(svg);
  // Hands the page a text of 4 million characters and 11 more for the tags, as both `<g/>` and
  // `<a/>` have four. The plugin hook is used to get hold of the `ui` object that saves it.
  const write = (text: string): Promise<void> =>
    page.evaluate(text => {
      const content = `<svg>${text.repeat(1_000_000)}</svg>`;
      (globalThis as any).Kestle.loadPlugin((ui: any) => ui.saveData('plan.svg', 'svg', content, 'image/svg+xml'));
    }, text);
  // The window is so busy that it never comes to the rest.
  await page.evaluate(() => {
    // Tasks given to the scheduler are swallowed from here on, so writing that waits for them
    // stands still and the cancel button can be reached. `goOn` puts the original function back.
    const { scheduler } = globalThis as any;
    const { postTask } = scheduler;
    scheduler.postTask = () => {};
    (globalThis as any).goOn = () => Object.assign(scheduler, { postTask });
  });
  await write('<g/>');
  await page.getByRole('button', { name: 'Отмена' }).click();
  await page.evaluate(() => (globalThis as any).goOn());
  // The second export goes to the same file. Its different filling tells the two apart, so a late
  // remainder of the cancelled one would show.
  await write('<a/>');
  await eventually(() => expect(program.read('plan.svg')).toMatch(/<a\/><\/svg>$/));
  expect(program.read('plan.svg')).not.toContain('<g/>');
});

it('drops an export that is not written yet only when the user says so', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  await page.evaluate(() => {
    const page = globalThis as any;
    page.Kestle.loadPlugin((ui: any) => {
      // The step keeps its callback instead of calling it, so the export stays unfinished until
      // the test calls `endExport`.
      ui.replaceAlternateContent = (_root: unknown, _theme: unknown, done: () => void) => {
        page.endExport = done;
      };
    });
  });
  const beginExport = async (): Promise<void> => {
    await page.getByText('Файл', { exact: true }).click();
    await page.getByText('Экспорт', { exact: true }).hover();
    await page.getByText(/^SVG/).click();
    await page.locator('.geDialog .gePrimaryBtn').click();
    await page.waitForFunction(() => (globalThis as any).endExport);
  };
  await beginExport();
  program.answerDialog('', false);
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('Экспорт ещё не закончен'));
  // The answer changes from a refusal to a path before the export goes on, since its next question
  // is where to write.
  program.answerDialog(program.file('plan.svg'));
  await page.evaluate(() => (globalThis as any).endExport());
  await eventually(() => expect(program.read('plan.svg')).toContain('Start'));

  await beginExport();
  // Now the close is accepted, and the program has to end although the export was never finished.
  program.answerDialog('');
  await editor.close();
  await program.ended();
});

it('opens a file that is chosen during an export once that is over', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  await page.evaluate(() => {
    const page = globalThis as any;
    page.Kestle.loadPlugin(({ spinner }: any) => {
      // The running spinner stands for an export at work, without the need to start one.
      spinner.spin(document.body, 'Export');
      page.endExport = () => spinner.stop();
    });
  });
  program.answerDialog(program.write('other.kestle', documentOf('Other')));
  await page.keyboard.press('Control+o');
  // The file must have been chosen while the spinner still turns, or the test would show nothing
  // about the waiting.
  await eventually(() => expect(program.askedDialogs).not.toBe(''));
  await page.evaluate(() => (globalThis as any).endExport());
  await editor.label('Other').waitFor();
});

it('exports a VSDX package, which opens again as the diagram', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start', 'End'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  const vsdx = program.file('plan.vsdx');
  // The answer has no ending, so the export has to add ".vsdx" by itself.
  program.answerDialog(program.file('plan'));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Экспорт', { exact: true }).hover();
  await page.getByText('VSDX...', { exact: true }).click();
  await eventually(() => expect(fs.existsSync(vsdx)).toBe(true));

  await new Editor(await program.startAgain(vsdx)).label('End').waitFor();
});

it('exports a web page that works without the program, and opens again as the diagram', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Start', 'End'))));
  const { page } = editor;
  await editor.label('Start').waitFor();
  const html = program.file('plan.html');
  program.answerDialog(html);
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Экспорт', { exact: true }).hover();
  await page.getByText(/^HTML/).click();
  await page.locator('.geDialog .gePrimaryBtn').click();
  await eventually(() => expect(fs.existsSync(html)).toBe(true));
  await new Editor(await program.startAgain(html)).label('End').waitFor();

  // The text around a diagram is not the editor's to write.
  const article = program.write('article.html', program.read('plan.html').replace('<body>', '<body><p>Read this</p>'));
  // Nor would it write a web page under this ending.
  const short = program.write('plan.htm', program.read('plan.html'));
  // Both files open as diagrams, but saving has to ask for another place instead of writing over
  // them.
  for (const file of [article, short]) {
    const reader = new Editor(await program.startAgain(file));
    await reader.label('End').waitFor();
    program.answerDialog('', false);
    await reader.page.keyboard.press('Control+s');
    await eventually(() => expect(program.askedDialogs).toContain('--save'));
  }

  // A separate browser shows the page without the program around it. The pointer has to be over
  // the diagram before its zoom button is clicked.
  const browser = await chromium.launch({ executablePath: findBrowser()! });
  try {
    const page = await browser.newPage();
    await page.goto(pathToFileURL(html).href);
    await page.locator('.qzViewerDiagram').getByText('End').hover();
    await page.getByTitle('Увеличить').click();
  } finally {
    await browser.close();
  }
});

it('never puts a mere picture in the place of the open document', async ({ program }) => {
  const { page } = new Editor(await program.start(program.write('plan.kestle', documentOf('Start'))));
  // This answer serves twice: it makes plan.png the open document, and it is then given again as
  // the target of the PNG export.
  program.answerDialog(program.file('plan.png'));
  await page.keyboard.press('Control+Shift+s');
  await page.waitForFunction(() => document.title.startsWith('plan.png'));
  const before = program.read('plan.png');
  for (const name of ['Файл', 'Экспорт', 'PNG...']) await page.getByText(name, { exact: true }).click();
  await page.locator('.geDialog .gePrimaryBtn').click();
  await page.getByText('хранится открытый документ').waitFor();
  // The file has to be unchanged to the last character, as a plain picture in its place would lose
  // the diagram.
  expect(program.read('plan.png')).toBe(before);
});
