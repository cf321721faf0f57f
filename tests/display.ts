import { type ChildProcess, spawn } from 'node:child_process';

let server: ChildProcess | null = null;

/** So large that its pointer, which rests in the middle, is never over a window: the tests have pointers of their own. */
const SCREEN = '3000x2000x24';

/** Windows need a display; where there is none, the tests bring one of their own. */
export async function setup(): Promise<void> {
  if (process.platform !== 'linux' || process.env.DISPLAY) return;
  server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', SCREEN, '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const number = await new Promise(resolve => server!.stdio[3]!.once('data', resolve));
  process.env.DISPLAY = `:${String(number).trim()}`;
}

export function teardown(): void {
  if (!server) return;
  server.kill();
  server = null;
  delete process.env.DISPLAY;
}
