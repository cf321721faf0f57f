/*
 * Takes a template from saving to use in the running program: a diagram is saved as a template,
 * then a new document is made from it. The template index is written before the start, so the
 * program meets entries that are already there.
 */
import fs from 'node:fs';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('offers diagrams of the user among the templates for new ones', async ({ program }) => {
  // An earlier version had other ones
  const earlier = `<templates>
  <template url="{lang}/abacus.xml" section="business" title="Abacus" />
  <template url="file:///pipe.xml" section="custom" title="pipe" />
</templates>`;
  fs.mkdirSync(program.file('.data/templates'), { recursive: true });
  program.write('.data/templates/index.xml', earlier);
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Pump'))));
  const { page } = editor;
  const run = async (command: string): Promise<void> => {
    await page.getByText('Файл', { exact: true }).click();
    await page.getByText(command, { exact: true }).click();
  };
  await editor.label('Pump').waitFor();
  program.answerDialog(program.file('насос №1.xml'));
  await run('Сохранить как шаблон...');
  // The file is read again until the shape's text is in it, because the click returns before the
  // saving is done.
  await eventually(() => expect(program.read('насос №1.xml')).toContain('Pump'));

  await run('Создать...');
  await page.getByRole('button', { name: 'План помещения', exact: true }).waitFor();
  // The count is the custom entry "pipe" plus the one just saved, 1 + 1 = 2; the business entry
  // isn't counted.
  await page.getByText('Мои шаблоны (2)').click();
  await page.getByRole('button', { name: 'насос №1', exact: true }).click();
  await page.locator('.geTemplate img').waitFor();
  await page.getByRole('textbox', { name: 'Название диаграммы' }).fill('Second');
  // Without the exact match, this name would also fit "Создать...".
  await page.getByRole('button', { name: 'Создать', exact: true }).click();
  await expect.poll(() => page.title()).toContain('Second');
  await editor.label('Pump').waitFor();
});
