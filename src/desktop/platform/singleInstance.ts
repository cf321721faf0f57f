import { createHash } from 'node:crypto';
import fs from 'node:fs';
import net from 'node:net';
import os from 'node:os';
import path from 'node:path';

/** What a later start of the program hands to the running one. */
export interface StartRequest {
  args: string[];
  folder: string;
}

const onWindows = process.platform === 'win32';

/** A local socket, or a named pipe on Windows, for each data folder. */
function address(dataFolder: string): string {
  const key = createHash('sha256').update(path.resolve(dataFolder)).digest('hex').slice(0, 16);
  if (onWindows) return `\\\\.\\pipe\\kestle-${key}`;
  return path.join(process.env.XDG_RUNTIME_DIR || os.tmpdir(), `kestle-${process.getuid?.()}-${key}.sock`);
}

function handOver(socketPath: string, request: StartRequest): Promise<void> {
  return new Promise((resolve, reject) => {
    const socket = net.connect(socketPath);
    let answer = '';
    socket.setTimeout(5000, () => socket.destroy(new Error('time-out')));
    socket.on('connect', () => socket.end(JSON.stringify(request)));
    socket.on('data', data => {
      answer += data;
    });
    socket.on('error', reject);
    socket.on('close', () => (answer === 'ok' ? resolve() : reject(new Error('no answer'))));
  });
}

const inode = (file: string): number => fs.statSync(file, { throwIfNoEntry: false })?.ino ?? 0;

function listen(
  socketPath: string,
  settled: Promise<boolean>,
  onStart: (request: StartRequest) => void,
): Promise<net.Server | null> {
  const server = net.createServer({ allowHalfOpen: true }, socket => {
    let text = '';
    socket.on('error', () => {});
    socket.on('data', data => {
      text += data;
    });
    socket.on('end', async () => {
      if (!(await settled)) return socket.destroy();
      try {
        onStart(JSON.parse(text));
        return socket.end('ok');
      } catch {
        return socket.destroy();
      }
    });
  });
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    );
    const mask = process.umask(0o077);
    server.listen(socketPath, () => resolve(server));
    process.umask(mask);
  });
}

/**
 * Makes this process the only instance of its data folder, or hands its start to the running instance.
 * Gives null in the second case.
 */
export async function becomeSingleInstance(
  dataFolder: string,
  request: StartRequest,
  onStart: (request: StartRequest) => void,
): Promise<net.Server | null> {
  const socketPath = address(dataFolder);
  for (let attempt = 0; attempt < 20; attempt++) {
    const before = inode(socketPath);
    try {
      await handOver(socketPath, request);
      return null;
    } catch (error) {
      const { code, message } = error as NodeJS.ErrnoException;
      if (message === 'no answer') continue;
      if (code !== 'ENOENT' && code !== 'ECONNREFUSED') throw error;
      // A socket that nobody answers is left over from a killed process.
      if (code === 'ECONNREFUSED' && !onWindows && inode(socketPath) === before) fs.rmSync(socketPath, { force: true });
    }
    let settle!: (isOurs: boolean) => void;
    const settled = new Promise<boolean>(resolve => {
      settle = resolve;
    });
    const server = await listen(socketPath, settled, onStart);
    if (!server) continue;
    if (!onWindows) {
      // Two starts may both have removed the stale socket: the later listener wins, the earlier one hands over.
      const ours = inode(socketPath);
      await new Promise(resolve => setTimeout(resolve, 30));
      if (inode(socketPath) !== ours) {
        settle(false);
        server.unref();
        continue;
      }
    }
    settle(true);
    return server;
  }
  throw new Error('Cannot settle which instance of the program runs');
}
