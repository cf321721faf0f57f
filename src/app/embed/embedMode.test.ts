import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { hostChannel } from './hostChannel';
import '.';

let app: App;
beforeEach(() => {
  app = openApplication();
  vi.spyOn(hostChannel, 'post').mockImplementation(() => {});
  vi.spyOn(hostChannel, 'accept').mockReturnValue(true);
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

test('nothing can be drawn or saved in place of a diagram that cannot be read', () => {
  const report = vi.spyOn(app, 'handleError').mockImplementation(() => {});
  const load = (xml: string): unknown[] => {
    window.dispatchEvent(new MessageEvent('message', { data: xml }));
    return [app.getCurrentFile() !== null, app.editor.graph.isEnabled(), report.mock.calls.length];
  };
  app.initializeEmbedMode();
  expect(load('<qzfile><diagram id="a"><qzGraphModel><root>')).toEqual([false, false, 1]);
  expect(load('<qzGraphModel><root><qzCell id="0"/></root></qzGraphModel>')).toEqual([true, true, 1]);
});
