import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { AppPage } from './AppPage';
import { browserFlags } from './browserFlags';
import { BrowserProcess, type Session } from './debuggingPipe';
import { type Intercept, servePages } from './pageServer';

/** A rendering browser needs hundreds of megabytes, so it ends when no export has come for a while. */
const idleTime = 30_000;

interface HiddenBrowserOptions {
  program: string;
  pages: string;
  userAgent: () => Promise<string>;
  intercept?: Intercept;
  onRequest: (request: any, page: AppPage) => unknown;
}

/** Renders pages that nobody sees: a second browser process that prints PDF documents and takes pictures. */
export class HiddenBrowser {
  private browser: Promise<BrowserProcess> | null = null;
  private process: BrowserProcess | null = null;
  private openPages = 0;
  private idle: NodeJS.Timeout | undefined;

  constructor(private readonly options: HiddenBrowserOptions) {}

  async openPage(address: string): Promise<AppPage> {
    this.openPages++;
    clearTimeout(this.idle);
    try {
      const page = await this.createPage();
      page.once('closed', () => this.release());
      await page.open(address);
      return page;
    } catch (error) {
      this.release();
      throw error;
    }
  }

  close(): void {
    clearTimeout(this.idle);
    this.process?.root.post('Browser.close');
    this.process = null;
    this.browser = null;
  }

  private release(): void {
    this.openPages--;
    if (this.openPages === 0) this.idle = setTimeout(() => this.close(), idleTime).unref();
  }

  private async createPage(): Promise<AppPage> {
    this.browser ??= this.start();
    const browser = await this.browser;
    const { targetId } = await browser.root.send('Target.createTarget', { url: 'about:blank' });
    const session = await new Promise<Session>(resolve => {
      const take = (one: Session): void => {
        if (one.info?.targetId !== targetId) return;
        browser.off('attached', take);
        resolve(one);
      };
      const known = this.attached.get(targetId);
      if (known) resolve(known);
      else browser.on('attached', take);
    });
    this.attached.delete(targetId);
    return new AppPage(session, this.options.onRequest);
  }

  private readonly attached = new Map<string, Session>();

  private async start(): Promise<BrowserProcess> {
    const { program, pages, userAgent, intercept } = this.options;
    const profile = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-export-'));
    const browser = new BrowserProcess(program, [
      ...browserFlags,
      '--headless=new',
      `--user-agent=${await userAgent()}`,
      `--user-data-dir=${profile}`,
    ]);
    this.process = browser;
    browser.on('exit', () => {
      this.browser = null;
      fs.rm(profile, { recursive: true, force: true, maxRetries: 5 }, () => {});
    });
    browser.on('attached', (session: Session) => {
      if (session.info?.type === 'page') this.attached.set(session.info.targetId, session);
      else session.post('Runtime.runIfWaitingForDebugger');
    });
    await servePages(browser.root, pages, intercept);
    await browser.root.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
    return browser;
  }
}
