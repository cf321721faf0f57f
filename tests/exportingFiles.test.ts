/*
 * Starts the built desktop program as a child process with --export and checks its exit code, the
 * paths it prints and the files it leaves behind. The tests write their inputs into the folder of
 * the program fixture, and exportFiles turns one run into a Result that can be compared with plain
 * values. Settings and plug-ins are put under .data in the same folder, which the child gets as
 * its data folder.
 */
import { execFile } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { expect } from 'vitest';
import { findBrowser } from '../scripts/find-browser.mjs';
import { documentOf } from './documents';
import type { Program } from './Program';
import { it } from './programTest';

const main = path.join(import.meta.dirname, '../dist/desktop/main.js');

interface Result {
  code: number;
  /** The files that were written. */
  written: string[];
  errors: string;
}

function exportFiles({ folder }: Program, ...args: string[]): Promise<Result> {
  // No cwd is passed to the child, so it keeps the working directory of the test run. INIT_CWD
  // names the test's folder, where relative arguments such as plan.kestle have to be found.
  const env = {
    ...process.env,
    INIT_CWD: folder,
    KESTLE_DATA: path.join(folder, '.data'),
    KESTLE_BROWSER: findBrowser()!,
    DISPLAY: '',
  };
  return new Promise(resolve => {
    // An exit code other than zero arrives as an error, but the promise resolves all the same, so
    // that tests can look at the code and the messages together. If the child cannot be started,
    // its code is a word like ENOENT, which becomes NaN and matches no expected number.
    execFile(process.execPath, [main, '--export', ...args], { env }, (error, output, errors) => {
      const written = output.split('\n').filter(Boolean);
      // Paths are made relative to the test's folder, so expectations can say out/a-1.svg wherever
      // that folder lies.
      resolve({ code: Number(error?.code ?? 0), written: written.map(file => path.relative(folder, file)), errors });
    });
  });
}

/**
 * Adds an exclamation mark to what the former getLabel returns, which shows in the exported text
 * whether the plug-in ran: End becomes End!.
 */
const loudPlugin = `Kestle.loadPlugin(({ editor: { graph } }) => {
  const { getLabel } = graph;
  graph.getLabel = cell => getLabel.call(graph, cell) + '!';
});`;

/**
 * Both values go into the XML unescaped, so they must not contain quotes, ampersands or angle
 * brackets.
 */
const page = (name: string, text: string): string =>
  `<diagram name="${name}"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<object id="2" label="${text}" placeholders="1"><qzCell vertex="1" parent="1">` +
  '<qzGeometry x="40" y="40" width="120" height="60" as="geometry"/></qzCell></object></root></qzGraphModel></diagram>';

it('exports folders and chosen pages without a window, and tells what it could not', async ({ program }) => {
  // The configuration of the windows and their plug-ins hold here too.
  const settings = { configuration: '{"globalVars": {"company": "Ромашка"}}', plugins: ['loud.js'] };
  fs.mkdirSync(program.file('.data/plugins'), { recursive: true });
  program.write('.data/window-settings.json', JSON.stringify(settings));
  program.write('.data/plugins/loud.js', loudPlugin);
  fs.mkdirSync(program.file('plans/north'), { recursive: true });
  // The middle page has content that cannot be read, between two good ones.
  program.write(
    'plans/a.kestle',
    `<qzfile>${page('One', 'first')}<diagram name="Lost">7Zbroken==</diagram>${page('Two', '%filename% %company%')}</qzfile>`,
  );
  program.write('plans/north/a.kestle', documentOf('End'));
  // Without its last 40 characters the document lacks its closing tags.
  program.write('broken.kestle', documentOf('Start').slice(0, -40));

  const pages = await exportFiles(program, 'svg', '-r', '--pages', 'all', '-o', 'out', 'broken.kestle', 'plans');
  // A page keeps its number when one before it is left out: Two is the third page and becomes a-3.
  // The folders below plans are repeated under out, which keeps the two files named a.kestle
  // apart. The code is 1 although three files were written.
  expect(pages).toMatchObject({ code: 1, written: ['out/a-1.svg', 'out/a-3.svg', 'out/north/a-1.svg'] });
  expect(pages.errors).toContain('broken.kestle');
  expect(program.read('out/a-3.svg')).toContain('a.kestle Ромашка!');
  expect(program.read('out/north/a-1.svg')).toContain('End!');
});

it('gives pictures the wanted size, and never replaces the document that is in one', async ({ program }) => {
  program.write('plan.kestle', documentOf('Start'));
  const picture = await exportFiles(program, 'png', '--width', '500', '--border', '10', '--embed', 'plan.kestle');
  expect(picture).toEqual({ code: 0, written: ['plan.png'], errors: '' });
  const content = fs.readFileSync(program.file('plan.png'));
  // A PNG has its width as a big-endian number at byte 16, after 8 bytes of signature and 8 of
  // chunk length and type. The border of 10 counts as part of the 500.
  expect(content.readUInt32BE(16)).toBe(500);
  // Exporting plan.png as png would write to the very file that holds the embedded document, so
  // nothing may be written and the bytes must stay as they were.
  expect(await exportFiles(program, 'png', 'plan.png')).toMatchObject({ code: 1, written: [] });
  expect(fs.readFileSync(program.file('plan.png'))).toEqual(content);
});

it('makes several exports at once', async ({ program }) => {
  program.write('plan.kestle', documentOf('Start'));
  const starts = { pdf: '%PDF-', vsdx: 'PK', html: '<!--[if IE]>' };
  // The three processes run at the same time with the same data folder. Promise.all keeps the
  // order of the formats, whichever ends first.
  const results = await Promise.all(Object.keys(starts).map(format => exportFiles(program, format, 'plan.kestle')));
  expect(results.map(({ code }) => code)).toEqual([0, 0, 0]);
  for (const [format, start] of Object.entries(starts)) {
    expect(program.read(`plan.${format}`).slice(0, start.length)).toBe(start);
  }
});
