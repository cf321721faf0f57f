/*
 * Checks the real dialogs of the system on Linux by talking to the X server directly.
 * WindowManager opens a second connection to the display of the program, lists its titled windows
 * and reads their properties. Listing also publishes the windows on the root, as a manager of
 * windows would, so the tests repeat it while they wait for a dialog. Several tests then compare
 * the window a dialog belongs to with that of the editor.
 */
import { afterEach, expect, vi } from 'vitest';
import { words, XConnection } from '../src/desktop/platform/windowSystem/XConnection';
import { documentOf } from './documents';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

/**
 * Codes of requests in the X protocol, as far as WINDOW_TYPE, which is different.
 */
const INTERN_ATOM = 16;
const QUERY_TREE = 15;
const GET_GEOMETRY = 14;
const CHANGE_PROPERTY = 18;
const GET_PROPERTY = 20;
/**
 * The predefined atom for values that are windows, given as the type of the property in
 * listWindows.
 */
const WINDOW_TYPE = 33;

/** Does what the program needs of a manager of windows: it tells which ones there are. */
class WindowManager {
  private constructor(private readonly connection: XConnection) {}

  static async start(display: string): Promise<WindowManager> {
    // The connection is opened after this, so that it goes to the display of the program under
    // test. The value stays until afterEach removes it.
    vi.stubEnv('DISPLAY', display);
    return new WindowManager(await XConnection.open());
  }

  private async getAtom(name: string): Promise<number> {
    // Requests are made of units of four bytes, so the name is filled up with zeros. The 19
    // characters of _NET_WM_WINDOW_TYPE take (19 + 3) & ~3 = 20 bytes.
    const text = Buffer.alloc((name.length + 3) & ~3);
    text.write(name);
    const reply = await this.connection.ask(INTERN_ATOM, 0, Buffer.concat([words(name.length), text]));
    return reply!.readUInt32LE(8);
  }

  async getProperty(window: number, name: string): Promise<Buffer> {
    const reply = await this.connection.ask(GET_PROPERTY, 0, words(window, await this.getAtom(name), 0, 0, 1000));
    // The value starts at byte 32. Byte 1 has the size of an item in bits and byte 16 their
    // number, so one window of 32 bits gives 1 * (32 / 8) = 4 bytes. A property that is not set
    // has no items and gives an empty buffer.
    return reply ? reply.subarray(32, 32 + reply.readUInt32LE(16) * (reply[1] / 8)) : Buffer.alloc(0);
  }

  async getWidth(window: number): Promise<number> {
    return (await this.connection.ask(GET_GEOMETRY, 0, words(window)))!.readUInt16LE(16);
  }

  /** The windows that have a title, by that. */
  async listWindows(): Promise<Map<string, number>> {
    const { connection } = this;
    const tree = (await connection.ask(QUERY_TREE, 0, words(connection.root)))!;
    const windows = new Map<string, number>();
    // The reply has the number of children at byte 16 and their identifiers from byte 32 on, four
    // bytes each. With three children the loop reads at 32, 36 and 40.
    for (let at = 32; at < 32 + tree.readUInt16LE(16) * 4; at += 4) {
      const window = tree.readUInt32LE(at);
      const title = `${await this.getProperty(window, '_NET_WM_NAME')}`;
      const isShown = (await this.getProperty(window, '_NET_WM_WINDOW_TYPE')).length > 0;
      // Windows without a title or a type are left out. Of two with the same title, the later one
      // remains.
      if (title && isShown) windows.set(title, window);
    }
    const list = words(await this.getAtom('_NET_CLIENT_LIST'), WINDOW_TYPE, 32, windows.size, ...windows.values());
    // Replaces the former list, so windows that have closed since the last call drop out of it.
    connection.send(CHANGE_PROPERTY, 0, Buffer.concat([words(connection.root), list]));
    return windows;
  }
}

afterEach(() => {
  // Without this, the display or the locale of one test would still hold in the next.
  vi.unstubAllEnvs();
});

it.runIf(process.platform === 'linux')('shows file dialogs above the window that asks', async ({ program }) => {
  const page = await program.start();
  await new Editor(page).createDiagram();
  const manager = await WindowManager.start(program.displayName!);
  // Taken before the dialog opens, while the first window listed is that of the editor.
  const [editor] = (await manager.listWindows()).values();
  program.showRealDialogs();
  await page.keyboard.press('Control+s');
  await eventually(async () => {
    const dialog = (await manager.listWindows()).get('Сохранить как');
    expect(dialog).toBeDefined();
    // The property has the identifier of the window that the dialog stays above, in the same four
    // bytes that words makes of the editor's.
    expect(await manager.getProperty(dialog!, 'WM_TRANSIENT_FOR')).toEqual(words(editor));
  });
});

it.runIf(process.platform === 'linux')('shows dialogs where no locale for their texts is set', async ({ program }) => {
  // Comes before the start, so that the program can inherit it.
  vi.stubEnv('LC_ALL', 'C');
  const page = await program.start();
  await new Editor(page).createDiagram();
  const manager = await WindowManager.start(program.displayName!);
  program.showRealDialogs();
  await page.keyboard.press('Control+s');
  await eventually(async () => expect([...(await manager.listWindows()).keys()]).toContain('Сохранить как'));
});

it.runIf(process.platform === 'linux')('keeps a printout in sight, for which the editor waits', async ({ program }) => {
  const page = await program.start(program.write('plan.kestle', documentOf('One')));
  const manager = await WindowManager.start(program.displayName!);
  const [editor] = (await manager.listWindows()).values();
  await page.keyboard.press('Control+p');
  await page.getByRole('button', { name: 'Печать' }).click();
  await eventually(async () => {
    // The printout is found by the name of the document without its ending.
    const printout = (await manager.listWindows()).get('plan');
    expect(printout).toBeDefined();
    expect(await manager.getProperty(printout!, 'WM_TRANSIENT_FOR')).toEqual(words(editor));
  });
});

it.runIf(process.platform === 'linux')('asks about files with long names in dialogs that fit', async ({ program }) => {
  // The name has 207 characters with its ending, which file systems with a limit of 255 bytes
  // still accept.
  const editor = new Editor(await program.start(program.write(`${'w'.repeat(200)}.kestle`, documentOf('Old'))));
  // The unsaved change is what makes closing ask a question.
  await editor.relabel('Old', 'New');
  const manager = await WindowManager.start(program.displayName!);
  program.showRealDialogs();
  await editor.close();
  await eventually(async () => {
    const question = (await manager.listWindows()).get('Закрыть');
    expect(question).toBeDefined();
    expect(await manager.getWidth(question!)).toBeLessThan(1000);
  });
});

it.runIf(process.platform === 'linux')('inserts the files that are chosen to be imported', async ({ program }) => {
  const page = await program.start(program.write('plan.kestle', documentOf('One')));
  const files = ['Two', 'Three'].map(label => program.write(`${label}.kestle`, documentOf(label)));
  // Several chosen files are given as one answer, with a path on each line.
  program.answerDialog(files.join('\n'));
  await page.getByText('Файл', { exact: true }).click();
  await page.getByText('Импортировать...').click();
  // One must still be there: the imported documents are added to the open one and do not replace
  // it.
  for (const label of ['One', 'Two', 'Three']) await new Editor(page).label(label).waitFor();
});
