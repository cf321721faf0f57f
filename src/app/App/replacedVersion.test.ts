/*
 * Fires the bundler's load failure event at a running application with prepared answers of the
 * server, and checks that only a 404 brings up the alert, and only once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

test('who lacks a part of a version that the server has no longer is told so once', async () => {
  const alerts = vi.spyOn(app, 'showAlert');
  const answers = vi.spyOn(window, 'fetch');
  const miss = async (answer: Promise<Response>): Promise<void> => {
    // Holds for one call, which the listener makes while the event is being dispatched.
    answers.mockReturnValueOnce(answer);
    const payload = new TypeError('Failed to fetch dynamically imported module: http://editor.example/js/a.js');
    window.dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload }));
    await answer.catch(() => {});
    await Promise.resolve();
  };
  await miss(Promise.reject(new TypeError('Failed to fetch')));
  await miss(Promise.resolve(new Response(null, { status: 503 })));
  expect(alerts).not.toHaveBeenCalled();
  // The second 404 finds the user already told, so the count stays at one.
  for (let part = 0; part < 2; part++) await miss(Promise.resolve(new Response(null, { status: 404 })));
  await vi.waitFor(() => expect(alerts).toHaveBeenCalledOnce());
  // The address is cut from the end of the error's message.
  expect(answers).toHaveBeenLastCalledWith('http://editor.example/js/a.js', { method: 'HEAD' });
});
