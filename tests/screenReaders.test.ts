/*
 * Runs the axe accessibility checks inside the page on the window, on each menu of the menu bar,
 * on a list of dialogs and on the floating windows. The script of axe is injected once, and check
 * then uses it for one part of the page at a time. Findings are collected by the name of the part
 * and compared at the end, so one failure does not hide the others.
 */
import axe, { type AxeResults, type RunOptions } from 'axe-core';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { it } from './programTest';

/** Commands whose dialogs are used most, for a selected shape. */
const dialogs = [
  ...['fillColor', 'customZoom', 'rotation', 'insertLink', 'insertImage', 'editData', 'editLink', 'editTooltip'],
  ...['editStyle', 'editGeometry', 'pageSetup', 'editDiagram', 'print', 'new', 'insertTemplate', 'shapes'],
  ...['exportPng', 'exportJpg', 'exportSvg', 'exportPdf', 'exportXml', 'exportHtml', 'embedHtml', 'newLibrary'],
  ...['fromText', 'properties', 'configuration', 'plugins', 'keyboardShortcuts', 'about'],
];
const floatingWindows = ['outline', 'layers', 'tags', 'findReplace', 'comments', 'insertFreehand'];

/** Menus float above the page, which the rule for the parts of a page doesn't know. */
const options: RunOptions = { resultTypes: ['violations'], rules: { region: { enabled: false } } };

/**
 * Needs axe in the page already, and part is a selector that axe resolves there. It gives one line
 * for each element that breaks a rule, cut to 200 characters of its HTML to keep the report
 * readable.
 */
async function check(page: Page, part: string): Promise<string[]> {
  const { violations } = await page.evaluate<AxeResults, [string, RunOptions]>(
    ([part, options]) => (globalThis as any).axe.run(part, options),
    [part, options],
  );
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`));
}

it('tells screen readers what its window, menus and dialogs are', async ({ program }) => {
  const editor = new Editor(await program.start(program.write('plan.kestle', documentOf('Pump'))));
  const { page } = editor;
  await editor.label('Pump').waitFor();
  await page.evaluate(axe.source);
  const found: Record<string, string[]> = { window: await check(page, 'html') };

  for (const menu of await page.locator('.geMenubar [aria-haspopup]').all()) {
    await menu.press('Enter');
    // The menu has opened when the focus is inside it. Checking earlier could miss the menu.
    await expect.poll(() => page.evaluate(() => document.activeElement?.closest('[role="menu"]') !== null)).toBe(true);
    found[await menu.innerText()] = await check(page, '.qzPopupMenu');
    await page.keyboard.press('Escape');
  }

  await page.evaluate(() => {
    const { Kestle } = globalThis as any;
    // A plug-in is the way to get hold of the ui object. It is stored globally because later
    // evaluate calls run as separate functions and share nothing else, and the promise settles
    // after that.
    return new Promise<void>(resolve => {
      Kestle.loadPlugin((ui: any) => {
        Object.assign(globalThis, { ui });
        resolve();
      });
    });
  });
  const run = (name: string): Promise<void> =>
    page.evaluate(name => {
      const { ui } = globalThis as any;
      // Many of the commands work on a selection, so the shape is selected again before each one.
      ui.editor.graph.selectAll();
      ui.actions.get(name).funct();
    }, name);
  for (const name of dialogs) {
    await run(name);
    await page.locator('.geDialog').waitFor();
    found[name] = await check(page, '.geDialog');
    await page.evaluate(() => (globalThis as any).ui.hideDialog(true));
    // The old dialog must be gone first, or the next waitFor would find it and check the wrong
    // one.
    await page.locator('.geDialog').waitFor({ state: 'detached' });
  }
  // These stay open side by side and are checked together with the whole window.
  for (const name of floatingWindows) await run(name);
  found['floating windows'] = await check(page, 'html');
  // Leaves the parts with findings, so a failure shows their names and what was found.
  expect(Object.entries(found).filter(([, violations]) => violations.length > 0)).toEqual([]);
});
