/** How long the whole window of the built program takes for the same. It runs in that window. */
import type { LocalFile } from '../../src/app/files/LocalFile';
import type { EditorUi } from '../../src/editor/ui/EditorUi';
import { compareWithFloor } from './floor';
import { type Benchmark, createPage, pause } from './measuring';

/** In milliseconds. A window that starts fills its panels for a while, and opens a blank diagram at the end. */
const START = 3000;

/** What the window offers to plug-ins. */
const page = globalThis as unknown as {
  Kestle: { loadPlugin(plugin: (ui: EditorUi) => void): void };
  LocalFile: typeof LocalFile;
};

export const run: Benchmark = async (count = 10_000) => {
  const ui = await new Promise<EditorUi>(resolve => page.Kestle.loadPlugin(resolve));
  await pause(START);
  // Each load takes its text along: one that the benchmark keeps would count as memory of the program
  const texts = Array.from({ length: 3 }, () => createPage({ count }));
  const show = (text: string): void => void ui.fileLoaded(new page.LocalFile(ui, text, null, true));
  const load = () => {
    show(texts.pop()!);
    return ui.editor.graph;
  };
  const close = (): void => show(createPage({ count: 0 }));
  return [await compareWithFloor(`The whole window with ${count} vertices and as many edges`, load, close)];
};
