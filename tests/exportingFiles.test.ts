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
  const env = {
    ...process.env,
    INIT_CWD: folder,
    KESTLE_DATA: path.join(folder, '.data'),
    KESTLE_BROWSER: findBrowser()!,
    DISPLAY: '',
  };
  return new Promise(resolve => {
    execFile(process.execPath, [main, '--export', ...args], { env }, (error, output, errors) => {
      const written = output.split('\n').filter(Boolean);
      resolve({ code: Number(error?.code ?? 0), written: written.map(file => path.relative(folder, file)), errors });
    });
  });
}

const page = (name: string, text: string): string =>
  `<diagram name="${name}"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<object id="2" label="${text}" placeholders="1"><qzCell vertex="1" parent="1">` +
  '<qzGeometry x="40" y="40" width="120" height="60" as="geometry"/></qzCell></object></root></qzGraphModel></diagram>';

it('exports folders and single pages without a window, and tells what it could not', async ({ program }) => {
  fs.mkdirSync(program.file('plans/north'), { recursive: true });
  program.write('plans/a.kestle', documentOf('Start'));
  program.write('plans/north/a.kestle', documentOf('End'));
  program.write('two.kestle', `<qzfile>${page('One', 'first')}${page('Two', '%filename% %company%')}</qzfile>`);
  program.write('broken.kestle', documentOf('Start').slice(0, -40));

  const folders = await exportFiles(program, 'svg', '--recursive', '--output', 'out', 'plans');
  expect(folders).toEqual({ code: 0, written: ['out/a.svg', 'out/north/a.svg'], errors: '' });
  expect(program.read('out/north/a.svg')).toContain('End');

  // The configuration of the windows holds here too.
  program.write('.data/configuration.json', '{"globalVars": {"company": "Ромашка"}}');
  const pages = await exportFiles(program, 'svg', '--pages', 'all', 'broken.kestle', 'two.kestle');
  expect(pages).toMatchObject({ code: 1, written: ['two-1.svg', 'two-2.svg'] });
  expect(pages.errors).toContain('broken.kestle');
  expect(program.read('two-2.svg')).toContain('two.kestle Ромашка');

  const picture = await exportFiles(program, 'png', '--width', '500', '--border', '10', '--embed', 'two.kestle');
  expect(picture).toEqual({ code: 0, written: ['two.png'], errors: '' });
  expect(fs.readFileSync(program.file('two.png')).readUInt32BE(16)).toBe(500);
  // What was a document before must not become a mere picture.
  expect(await exportFiles(program, 'png', 'two.png')).toMatchObject({ code: 1, written: [] });
});

it.for([
  ['pdf', '%PDF-'],
  ['vsdx', 'PK'],
  ['html', '<!--[if IE]>'],
])('writes %s files', async ([format, start], { program }) => {
  program.write('plan.kestle', documentOf('Start'));
  expect(await exportFiles(program, format, 'plan.kestle')).toMatchObject({ code: 0, written: [`plan.${format}`] });
  expect(program.read(`plan.${format}`).startsWith(start)).toBe(true);
});
