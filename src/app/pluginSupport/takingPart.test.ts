/*
 * Each case puts a spy in the place of one method on the app object, does through `use` what leads
 * to that method, and expects the spy to be called, as a plug-in's replacement would be.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

const use: Record<string, () => void> = {
  showDialog: () => void app.actions.get('editDiagram')!.funct(),
  getFileData: () => app.getCurrentFile()!.updateFileData(),
  importFiles: () => {
    const data = new DataTransfer();
    data.items.add(new File(['x'], 'plan.own'));
    app.editor.graph.container!.dispatchEvent(new DragEvent('drop', { dataTransfer: data, bubbles: true }));
  },
};

test.each(['showDialog', 'getFileData', 'importFiles'] as const)(
  'what the program does itself passes plug-ins that replace %s',
  async name => {
    const replaced = vi.spyOn(app, name).mockImplementation(() => '');
    use[name]();
    // Asks again until a time limit, as the call need not come before the action returns.
    await vi.waitFor(() => expect(replaced).toHaveBeenCalled());
  },
);
