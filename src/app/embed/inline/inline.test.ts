/*
 * Checks where the inline canvas and its windows are placed and what the host hears of it, with
 * messages collected in `sent` instead of posted. Each test starts from the default place and then
 * calls `placeInline` as a request of the host would. Filling the page takes two steps: asking the
 * host, then applying its answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Editor } from '../../../editor/ui/Editor';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { hostChannel } from '../hostChannel';
import '../../themes';
import '.';

let app: App;
let sent: any[];
beforeEach(() => {
  sent = [];
  vi.spyOn(hostChannel, 'post').mockImplementation(message => void sent.push(JSON.parse(message)));
  Editor.currentTheme = 'sketch';
  app = openApplication();
  Object.assign(app.diagramContainer.style, { position: 'absolute', overflow: 'auto' });
  app.initializeInlineEmbedMode();
  app.editor.graph.insertVertex(null, null, '', 0, 0, 80, 40);
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

const getPlace = (): string => {
  const { left, top, width, height } = app.diagramContainer.style;
  return [left, top, width, height].join(' ');
};

test('a canvas that has filled the page goes back to its place, and is not larger than the page', () => {
  app.placeInline({ rect: { x: 100, y: 90, width: 200, height: 150 }, point: 7 });
  const before = getPlace();
  app.setInlineFullscreen(true);
  expect(sent).toMatchObject([{ event: 'resize', fullscreen: true, rect: { x: 100, y: 90 } }]);
  // Stands for the host's answer. Only now does `Editor.inlineFullscreen` change, so asking again
  // returns early and `sent` keeps its one message.
  app.applyInlineFullscreen(true);
  app.setInlineFullscreen(true);
  expect([sent.length, getPlace()]).toEqual([1, '0px 0px  ']);
  app.minInlineWidth = 240;
  app.applyInlineFullscreen(false);
  // The stored size passes through the limits again on the way back: max(240, 200) gives 240.
  expect([before, getPlace()]).toEqual(['100px 90px 200px 150px', '100px 90px 240px 150px']);
  expect(app.limitInlineSize(9999, 0).width).toBe(`${document.documentElement.clientWidth - 80}px`);
});

test('leaving without changes gives back only what the host has sent along', () => {
  app.placeInline({ point: 7 });
  app.editor.setModified(false);
  app.sendEmbeddedSvgExport();
  expect(sent).toEqual([{ event: 'exit', point: 7 }]);
});

test('windows open where the host lets the editor be seen', () => {
  // Visible are 60 to 360 across and 50 to 310 down, less than the default canvas of 600 by 400
  // takes up.
  app.placeInline({ viewport: { x: 60, y: 50, width: 300, height: 260 } });
  app.actions.get('outline')!.funct();
  const { left, top, right, bottom } = app.actions.outlineWindow.window.div.getBoundingClientRect();
  expect([left >= 60, top >= 50, right <= 360, bottom <= 310]).toEqual([true, true, true, true]);
});
