import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';

/** So large that its pointer, which rests in the middle, is never over a window: the tests have pointers of their own. */
const SCREEN = '3000x2000x24';

/**
 * Windows of other programs would take the focus, and their users the clipboard: so each program that is tested gets a
 * display of its own. Only Linux has several.
 */
export class Display {
  private constructor(
    private readonly server: ChildProcess | null,
    /** What programs have to know to show their windows here. */
    readonly environment: NodeJS.ProcessEnv,
  ) {}

  static async open(): Promise<Display> {
    if (process.platform !== 'linux') return new Display(null, {});
    const server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', SCREEN, '-nolisten', 'tcp'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    });
    const ended = once(server, 'exit').then(() => Promise.reject(new Error('Xvfb has ended')));
    const [number] = await Promise.race([once(server.stdio[3]!, 'data'), ended]);
    ended.catch(() => {});
    return new Display(server, { DISPLAY: `:${String(number).trim()}`, WAYLAND_DISPLAY: undefined });
  }

  close(): void {
    this.server?.kill();
  }
}
