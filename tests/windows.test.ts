/*
 * Compares the real window's place and state with what the program should give it. The browser's
 * debugging protocol moves the window and reads its state, while the page itself reports its
 * place.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { Editor } from './Editor';
import { it } from './programTest';

/**
 * Gives left, top, width and height in this order, in whole pixels.
 */
const getPlace = (page: Page): Promise<number[]> =>
  page.evaluate(() => [screenX, screenY, outerWidth, outerHeight].map(Math.round));

it('opens a window where the last one was closed, and the next one beside it', async ({ program }) => {
  const first = await program.start();
  const session = await first.context().newCDPSession(first);
  const { windowId } = await session.send('Browser.getWindowForTarget');
  await session.send('Browser.setWindowBounds', { windowId, bounds: { left: 60, top: 40, width: 1100, height: 800 } });
  await expect.poll(() => getPlace(first)).toEqual([60, 40, 1100, 800]);
  await new Editor(first).close();
  // The next start has to be a new run that knows the place only from what the last one left
  // behind.
  await program.ended();

  const again = await program.start();
  expect(await getPlace(again)).toEqual([60, 40, 1100, 800]);
  const second = await program.startAgain();
  // The second window keeps the size and moves by 32 both ways: 60 + 32 = 92 and 40 + 32 = 72.
  await expect.poll(() => getPlace(second)).toEqual([92, 72, 1100, 800]);
});

it('shows the window on the whole screen and back, as F11 does', async ({ program }) => {
  const page = await program.start();
  await new Editor(page).createDiagram();
  const session = await page.context().newCDPSession(page);
  const getState = async (): Promise<unknown> => (await session.send('Browser.getWindowForTarget')).bounds.windowState;
  // The same menu item is chosen twice, so the second round has to undo the first.
  for (const state of ['fullscreen', 'normal']) {
    await page.getByRole('button', { name: 'Вид', exact: true }).click();
    await page.getByText('Полный экран').click();
    await expect.poll(getState).toBe(state);
  }
});
