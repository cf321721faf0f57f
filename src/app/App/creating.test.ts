import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

it.each([true, false])(
  'waits for a save before another document takes the place, if that succeeds: %s',
  async works => {
    const file = new LocalFile(app, app.emptyDiagramXml, 'plan.kestle');
    app.fileLoaded(file);
    let end = (): void => {};
    vi.spyOn(file, 'writeContent').mockReturnValue(
      new Promise((resolve, reject) => {
        end = works ? resolve : reject;
      }),
    );
    app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
    const [proceed, ask] = [vi.fn(), vi.fn()];
    const saved = new Promise<void>(resolve => file.save(true, resolve, () => resolve()));
    app.whenDiscardable(proceed, ask);
    expect(proceed).not.toHaveBeenCalled();
    end();
    await saved;
    await new Promise(resolve => setTimeout(resolve));
    expect([proceed.mock.calls.length, ask.mock.calls.length]).toEqual([works ? 1 : 0, 0]);
  },
);

it('gives a new window its own document, after the user has wanted none for another', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  app.openInOwnWindow('first', null, true, () => {});
  app.hideDialog(true);
  open.mockReturnValue(window);
  app.openInOwnWindow('second', null, true, () => {});
  const take = vi.fn();
  openFile!.setConsumer(take);
  expect(take).toHaveBeenCalledWith('second', null, true);
});
