import { once } from 'node:events';
import fs from 'node:fs';
import path from 'node:path';
import { AppPage } from './AppPage';
import { browserFlags } from './browserFlags';
import { BrowserProcess, type Session } from './debuggingPipe';
import { getAppDataFolder } from './folders';
import { serveUserFiles, type UserFiles } from './pageServer';
import { readUserAgent } from './userAgent';

/** A rendering browser needs hundreds of megabytes, so it ends when no export has come for a while. */
const idleTime = 30_000;

/** Only this program writes here, so that it finds what a crash has left behind: tens of megabytes for each browser. */
const getUsualProfiles = (): string => path.join(getAppDataFolder(), 'kestle-temporary');

interface HiddenBrowserOptions {
  program: string;
  /** Lead a browser to the program's pages. */
  flags: string[];
  /** Where its browsers keep what they need while they run; what others have left there goes. */
  profiles?: string;
  userFiles: UserFiles;
  onRequest: (request: any, page: AppPage) => unknown;
}

interface Running {
  browser: BrowserProcess;
  attached: Map<string, Session>;
  userAgent: string;
  /** Rejects when it ends, whether or not anybody wants that: nothing more is to be expected of it. */
  died: Promise<never>;
  /** Resolves when nothing of it is left, its files included. */
  ended: Promise<void>;
}

/** Renders pages that nobody sees: a second browser process that prints PDF documents and takes pictures. */
export class HiddenBrowser {
  private running: Promise<Running> | null = null;
  private openPages = 0;
  private idle: NodeJS.Timeout | undefined;
  private readonly profiles: string;
  private readonly cleared: Promise<void>;

  constructor(private readonly options: HiddenBrowserOptions) {
    this.profiles = options.profiles ?? getUsualProfiles();
    this.cleared = fs.promises.rm(this.profiles, { recursive: true, force: true, maxRetries: 10 }).catch(console.error);
  }

  /** A page that waits for its address. Whoever asks for it closes it. */
  async createPage(): Promise<AppPage> {
    this.openPages++;
    clearTimeout(this.idle);
    try {
      const session = await this.createTarget();
      const page = new AppPage(session, this.options.onRequest);
      page.once('closed', () => this.release());
      return page;
    } catch (error) {
      this.release();
      throw error;
    }
  }

  /** Ends the browser, whatever it is doing. */
  async close(): Promise<void> {
    clearTimeout(this.idle);
    const { running } = this;
    this.running = null;
    const { browser, ended } = (await running?.catch(() => null)) ?? {};
    browser?.root.post('Browser.close');
    await ended;
  }

  private release(): void {
    this.openPages--;
    if (this.openPages === 0) this.idle = setTimeout(() => this.close(), idleTime).unref();
  }

  private async createTarget(): Promise<Session> {
    this.running ??= this.start();
    const { browser, attached, userAgent, died } = await this.running;
    const { targetId } = await browser.root.send('Target.createTarget', { url: 'about:blank' });
    while (!attached.has(targetId)) await Promise.race([once(browser, 'attached'), died]);
    const session = attached.get(targetId)!;
    attached.delete(targetId);
    session.post('Emulation.setUserAgentOverride', { userAgent });
    // A crashed page neither answers nor goes by itself.
    session.on('Inspector.targetCrashed', () => browser.root.post('Target.closeTarget', { targetId }));
    return session;
  }

  private start(): Promise<Running> {
    const running = this.startBrowser();
    const forget = (): void => {
      if (this.running === running) this.running = null;
    };
    running.then(({ died }) => died).catch(forget);
    return running;
  }

  private async startBrowser(): Promise<Running> {
    const { program, flags, userFiles } = this.options;
    await this.cleared;
    fs.mkdirSync(this.profiles, { recursive: true });
    const profile = fs.mkdtempSync(path.join(this.profiles, 'export-'));
    const browser = new BrowserProcess(program, [
      ...browserFlags,
      ...flags,
      '--headless=new',
      `--user-data-dir=${profile}`,
    ]);
    const exited = once(browser, 'exit');
    const died = exited.then(([error]) => Promise.reject(error));
    died.catch(() => {});
    const ended = exited
      .then(() => fs.promises.rm(profile, { recursive: true, force: true, maxRetries: 10 }))
      .catch(console.error);
    const attached = new Map<string, Session>();
    browser.on('attached', (session: Session) => {
      if (session.info?.type === 'page') attached.set(session.info.targetId, session);
      else session.post('Runtime.runIfWaitingForDebugger');
    });
    await serveUserFiles(browser.root, userFiles);
    await browser.root.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
    return { browser, attached, userAgent: await readUserAgent(browser.root), died, ended };
  }
}
