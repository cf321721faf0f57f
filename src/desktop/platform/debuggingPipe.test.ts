/*
 * Node stands in for a browser that ends without answering; the error output of a second start
 * supplies the reason.
 */
import { once } from 'node:events';
import { expect, it } from 'vitest';
import { BrowserProcess } from './debuggingPipe';

it('lets nobody wait for a browser that has ended, and tells why it did', async () => {
  const message = '[1:1:0103/153146.9:ERROR:content/zygote.cc:130] No usable sandbox!';
  const browser = new BrowserProcess(process.execPath, ['--eval', `console.error('${message}')`]);
  await once(browser, 'exit');
  // Sent after the end, so the stored failure rejects it.
  await expect(browser.root.send('Target.createTarget')).rejects.toThrow(/\nNo usable sandbox!$/);
});
