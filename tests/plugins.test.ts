/*
 * Chooses a plug-in that comes with the program and adds one from a file, then checks in a second
 * start that both work. The first program has to be closed and ended in between, because the
 * choice takes effect with the next start. The added plug-in shows a message by way of its own
 * menu item, and the other one fills a text dialog from the document.
 */
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { it } from './programTest';

/** Written as plug-ins were before there were classes. It derives from a shape that windows load late. */
const ownPlugin = `Kestle.loadPlugin(function(ui) {
  function Cross() { qzShapeMockupButton.call(this); }
  qzUtils.extend(Cross, qzShapeMockupButton);
  qzResources.parse('sayHello=Say Hello');
  ui.actions.addAction('sayHello', function() { ui.alert(new Cross() instanceof qzShape ? 'Hello' : 'No shape'); });
  var menu = ui.menus.get('extras');
  var funct = menu.funct;
  menu.funct = function(popup, parent) {
    funct.apply(this, arguments);
    ui.menus.addMenuItems(popup, ['-', 'sayHello'], parent);
  };
});`;

it('runs the plug-ins that the user has chosen or brought along from the next start on', async ({ program }) => {
  const file = program.write('plan.kestle', documentOf('Pump'));
  const editor = new Editor(await program.start(file));
  const { page } = editor;
  await page.getByText('Дополнительно', { exact: true }).click();
  await page.getByText('Плагины...').click();
  await page.getByLabel('Извлечение текста').check();
  // Writes the plug-in and sets it as the answer before the click that opens the dialog.
  program.answerDialog(program.write('hello.js', ownPlugin));
  await page.getByText('Добавить файл…').click();
  await page.getByText('hello.js').waitFor();
  await page.getByRole('button', { name: 'Применить' }).click();
  await page.getByRole('button', { name: 'ОК', exact: true }).click();
  await editor.close();
  await program.ended();

  const next = await program.start(file);
  await next.getByText('Дополнительно', { exact: true }).click();
  await next.getByText('Say Hello').click();
  // The match is exact because Say Hello contains the word too. The plug-in would show No shape if
  // its class did not derive from qzShape.
  await next.getByText('Hello', { exact: true }).waitFor();
  await next.getByRole('button', { name: 'ОК', exact: true }).click();
  await next.getByText('Дополнительно', { exact: true }).click();
  await next.getByText('Извлечь текст...').click();
  // The text can arrive after the dialog has opened, so the value is read until it is that of the
  // one shape.
  await expect.poll(() => next.locator('.geTextareaDialog textarea').inputValue()).toBe('Pump');
});
