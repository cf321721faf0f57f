import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { it } from './programTest';

it('offers diagrams of the user among the templates for new ones', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Pump'))));
  const { page } = editor;
  const run = async (command: string): Promise<void> => {
    await page.getByText('Файл', { exact: true }).click();
    await page.getByText(command, { exact: true }).click();
  };
  await editor.label('Pump').waitFor();
  program.answerDialog(program.file('насос №1.xml'));
  await run('Сохранить как шаблон...');
  await expect.poll(() => program.askedDialogs, { timeout: 30_000 }).not.toBe('');

  await run('Создать...');
  await page.getByText('Мои шаблоны (1)').click();
  await page.getByRole('button', { name: 'насос №1' }).click();
  await page.locator('.geTemplate img').waitFor();
  await page.getByRole('textbox', { name: 'Название диаграммы' }).fill('Second');
  await page.getByRole('button', { name: 'Создать', exact: true }).click();
  await expect.poll(() => page.title(), { timeout: 30_000 }).toContain('Second');
  await editor.label('Pump').waitFor();
});
