/*
 * Starts a `Program` of its own for each test, takes a screenshot before and after a new diagram
 * is asked for, and prints page errors and the program's output for reading by eye.
 */
import type { Page } from 'playwright';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Program } from './Program';

let program: Program;
beforeEach(() => {
  program = new Program();
});
afterEach(() => program.dispose());

it('scratch', async () => {
  const page = await program.start();
  page.on('pageerror', error => console.log('PAGEERROR', error.stack));
  await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/t0.png' });
  await page.getByText('Создать новую диаграмму').click();
  await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/t1.png' });
  console.log(program.output);
});
