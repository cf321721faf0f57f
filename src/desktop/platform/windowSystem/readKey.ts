import fs from 'node:fs/promises';
import os from 'node:os';
import path from 'node:path';

interface Key {
  name: Buffer;
  data: Buffer;
}

/** The key to a display, which the session lays down for the user's programs; displays without one let everybody in. */
export async function readKey(display: string): Promise<Key> {
  const file = process.env.XAUTHORITY ?? path.join(os.homedir(), '.Xauthority');
  const content = await fs.readFile(file).catch(() => Buffer.alloc(0));
  let at = 0;
  const next = (): Buffer => {
    const start = at + 2;
    at = start + content.readUInt16BE(at);
    return content.subarray(start, at);
  };
  const keys: (Key & { host: string })[] = [];
  while (at < content.length) {
    at += 2; // the kind of the host's address
    const [host, number, name, data] = [next(), next(), next(), next()];
    if (['', display].includes(`${number}`)) keys.push({ host: `${host}`, name, data });
  }
  return keys.find(({ host }) => host === os.hostname()) ?? keys[0] ?? { name: Buffer.alloc(0), data: Buffer.alloc(0) };
}
