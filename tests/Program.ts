import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import { rm } from 'node:fs/promises';
import os from 'node:os';
import path from 'node:path';
import { type Browser, chromium, type Page } from 'playwright';
import { findBrowser } from '../scripts/find-browser.mjs';
import { Display } from './Display';

const root = path.join(import.meta.dirname, '..');

/** A window stands after two seconds, but after half a minute where other tests and builds keep all cores busy. */
const longestStart = 120_000;

function writeProgram(file: string, lines: string[]): void {
  fs.writeFileSync(file, ['#!/bin/sh', ...lines, ''].join('\n'), { mode: 0o755 });
}

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

/**
 * The built program with its real windows, files and processes. Only two things stand in for the user's desktop: the
 * system's file dialogs answer at once with what `answerDialog` says, and the windows can be watched through a port.
 */
export class Program {
  /** Where the user's documents lie. */
  readonly folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-program-'));
  private readonly tools = path.join(this.folder, '.tools');
  private display: Display | null = null;
  private main: ChildProcess | null = null;
  private browser: Browser | null = null;
  output = '';

  constructor(private readonly program = path.join(root, 'dist/desktop/main.js')) {
    fs.mkdirSync(this.tools);
    writeProgram(path.join(this.tools, 'zenity'), [
      `echo $$ > '${this.tools}/process'`,
      `echo "$@" >> '${this.tools}/asked'`,
      `. '${this.tools}/answer'`,
    ]);
    writeProgram(path.join(this.tools, 'browser'), [
      `exec '${findBrowser()}' "$@" --remote-debugging-port=0 2>> '${this.tools}/messages'`,
    ]);
    this.answerDialog('', false);
  }

  /** The process that all others belong to. */
  get pid(): number | undefined {
    return this.main?.pid;
  }

  file(name: string): string {
    return path.join(this.folder, name);
  }

  read(name: string): string {
    return fs.readFileSync(this.file(name), 'utf8');
  }

  write(name: string, content: string): string {
    fs.writeFileSync(this.file(name), content);
    return this.file(name);
  }

  /** Whether unsaved work lies beside a document. An empty draft only keeps its name from others. */
  hasDraft(): boolean {
    const drafts = fs.readdirSync(this.folder).filter(name => name.endsWith('.dtmp'));
    return drafts.some(name => fs.statSync(this.file(name)).size > 0);
  }

  /**
   * What the system's next dialogs answer: a path or the label of a button, and whether the user agreed. With `when`, they
   * wait until that file is there.
   */
  answerDialog(answer: string, isAccepted = true, when = '/'): void {
    const wait = `until [ -e '${when}' ]; do sleep 0.1; done`;
    fs.writeFileSync(path.join(this.tools, 'answer'), `${wait}\nprintf '%s' '${answer}'\nexit ${isAccepted ? 0 : 1}\n`);
    fs.writeFileSync(path.join(this.tools, 'asked'), '');
  }

  /** Lets the system's own dialogs come. */
  showRealDialogs(): void {
    fs.writeFileSync(path.join(this.tools, 'answer'), `PATH="\${PATH#*:}" exec zenity "$@"\n`);
  }

  /** The name of the display on which the windows are, in X's form. */
  get displayName(): string | undefined {
    return this.display?.environment.DISPLAY;
  }

  /**
   * The dialogs that the system has shown since the last answer was given. None may be open any more: until the program
   * has its answer, whatever asks again only brings that dialog to the front.
   */
  get askedDialogs(): string {
    const asked = fs.readFileSync(path.join(this.tools, 'asked'), 'utf8');
    if (asked && isRunning(Number(fs.readFileSync(path.join(this.tools, 'process'), 'utf8')))) {
      throw new Error(`A dialog is still open: ${asked}`);
    }
    return asked;
  }

  private run(files: string[]): ChildProcess {
    const process_ = spawn(process.execPath, [this.program, ...files], {
      env: {
        ...process.env,
        ...this.display?.environment,
        INIT_CWD: this.folder,
        KESTLE_DATA: path.join(this.folder, '.data'),
        KESTLE_BROWSER: path.join(this.tools, 'browser'),
        PATH: `${this.tools}:${process.env.PATH}`,
      },
    });
    for (const stream of [process_.stdout, process_.stderr]) stream.on('data', text => (this.output += text));
    return process_;
  }

  /** Starts the program and returns its first window, ready for the user. */
  async start(...files: string[]): Promise<Page> {
    this.display ??= await Display.open();
    fs.writeFileSync(path.join(this.tools, 'messages'), '');
    this.main = this.run(files);
    this.browser = await chromium.connectOverCDP(await this.findBrowserAddress());
    return this.nextWindow([]);
  }

  /** The browser chooses a port that is free, and tells it. */
  private async findBrowserAddress(): Promise<string> {
    const deadline = Date.now() + longestStart;
    for (;;) {
      const messages = fs.readFileSync(path.join(this.tools, 'messages'), 'utf8');
      const [, address] = /^DevTools listening on (\S+)$/m.exec(messages) ?? [];
      if (address) return address;
      if (Date.now() > deadline) throw new Error(`The program didn't start: ${this.output}${messages}`);
      await new Promise(resolve => setTimeout(resolve, 50));
    }
  }

  /** Starts the program once more while it runs, as a double-click on a file does; returns the new window. */
  async startAgain(...files: string[]): Promise<Page> {
    const before = this.windows();
    this.run(files);
    return this.nextWindow(before);
  }

  windows(): Page[] {
    const pages = this.browser?.contexts().flatMap(context => context.pages()) ?? [];
    return pages.filter(page => page.url().includes('/index.html'));
  }

  async nextWindow(before: Page[]): Promise<Page> {
    const deadline = Date.now() + longestStart;
    for (;;) {
      const page = this.windows().find(page => !before.includes(page));
      if (page) {
        page.setDefaultTimeout(30_000);
        // Whoever listens keeps questions of the page from being answered by the port.
        page.on('dialog', () => {});
        // Until the start has come to a document or a question, what comes then closes the menus.
        await page.locator('.geTab:visible, .geDialog:visible').first().waitFor({ timeout: longestStart });
        return page;
      }
      if (Date.now() > deadline) throw new Error(`No window opened: ${this.output}`);
      await new Promise(resolve => setTimeout(resolve, 50));
    }
  }

  /** Lets the page of the only window die, and loads it anew as the browser's button does; returns its new page. */
  async reloadDeadWindow(): Promise<Page> {
    const session = await this.browser!.newBrowserCDPSession();
    const { targetInfos } = await session.send('Target.getTargets');
    const { targetId } = targetInfos.find(({ url }) => url.includes('/index.html'))!;
    const { sessionId } = await session.send('Target.attachToTarget', { targetId, flatten: false });
    const run = (method: string): Promise<unknown> =>
      session.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id: 1, method }) });
    const nextEvent = (event: string): Promise<void> =>
      new Promise(resolve => {
        session.on('Target.receivedMessageFromTarget', ({ message }) => {
          if (JSON.parse(message).method === event) resolve();
        });
      });
    const [hasDied, isBack] = ['Inspector.targetCrashed', 'Inspector.targetReloadedAfterCrash'].map(nextEvent);
    await run('Inspector.enable');
    await run('Page.crash');
    await hasDied;
    await run('Page.reload');
    await isBack;
    // The old connection takes the page for dead for good.
    this.browser = await chromium.connectOverCDP(await this.findBrowserAddress());
    return this.nextWindow([]);
  }

  /** Ends the program without a chance to save anything. */
  async kill(): Promise<void> {
    this.main?.kill('SIGKILL');
    await this.ended();
  }

  /** Resolves when all processes of the program have ended. */
  async ended(): Promise<void> {
    const { main, browser } = this;
    this.main = null;
    this.browser = null;
    if (main && main.exitCode === null && main.signalCode === null) await once(main, 'exit');
    if (browser?.isConnected()) await new Promise<void>(resolve => browser.once('disconnected', () => resolve()));
  }

  async dispose(): Promise<void> {
    await this.kill();
    this.display?.close();
    // The browser is still putting its files away.
    await rm(this.folder, { recursive: true, force: true, maxRetries: 20, retryDelay: 100 });
  }
}
