import { once } from 'node:events';
import { expect, it } from 'vitest';
import { BrowserProcess } from './debuggingPipe';

it('lets nobody wait for a browser that has ended', async () => {
  const browser = new BrowserProcess(process.execPath, ['--eval', '']);
  await once(browser, 'exit');
  await expect(browser.root.send('Target.createTarget')).rejects.toThrow('ended');
});
