import { execFile } from 'node:child_process';
import path from 'node:path';
import { promisify } from 'node:util';
import { it } from 'vitest';

it('finds all that was saved when programs are killed while they save', async () => {
  const script = path.join(import.meta.dirname, 'run.mjs');
  // Fails with what the script tells of losses.
  await promisify(execFile)(process.execPath, [script, '16', 'usual']);
}, 120_000);
