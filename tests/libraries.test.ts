import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

it('keeps shapes in a library of its own, which the next start opens again with those that were not saved yet', async ({
  program,
}) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Pump'))));
  const { page } = editor;
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Новая библиотека').click();
  program.answerDialog(program.file('parts.xml'));
  await page.getByRole('button', { name: 'Сохранить', exact: true }).click();
  const library = page.locator('.geLibrary');
  await library.waitFor();

  await editor.label('Pump').hover();
  await page.mouse.down();
  const { x, y } = (await library.boundingBox())!;
  await page.mouse.move(x + 60, y + 20, { steps: 8 });
  await page.mouse.up();
  await library.getByText('Pump').waitFor({ state: 'attached' });

  process.kill(program.pid!, 'SIGTERM');
  await program.ended();
  const next = await program.start(program.file('plan.kestle'));
  await next.getByTitle('parts.xml').getByTitle('Сохранить').click();
  await eventually(() => expect(program.read('parts.xml')).toContain('Pump'));
});
