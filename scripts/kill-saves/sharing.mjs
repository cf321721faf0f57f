import { spawn } from 'node:child_process';
import { once } from 'node:events';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';

/** How long a program may go on after its first save, in milliseconds. */
const longestLife = 300;

/** Starts one of the two writers with settings of its own; `state` says how far it has come. */
function startSharer(program, file, state, result) {
  const sharer = spawn(
    process.execPath,
    [path.join(import.meta.dirname, 'sharer.mjs'), program, file, String(state.writer), String(state.saved)],
    {
      stdio: ['ignore', 'pipe', 'inherit'],
      env: { ...process.env, KESTLE_DATA: path.join(path.dirname(file), `data-${state.writer}`) },
    },
  );
  let rest = '';
  sharer.stdout.on('data', data => {
    const lines = (rest + data).split('\n');
    rest = lines.pop();
    state.lines += lines.length;
    for (const line of lines) {
      const [word, number] = line.split(' ');
      if (Object.hasOwn(result, word)) result[word]++;
      if (word === 'saved') state.saved = Number(number);
      if (word === 'lost' || word === 'error') console.error(`writer ${state.writer}: ${line}`);
    }
  });
  return sharer;
}

async function waitFor(sharer) {
  if (sharer.exitCode !== null) throw new Error('A writer has ended by itself');
  await setTimeout(10);
}

/** Has two programs write the same document until they have saved it so many times. */
export async function shareDocument(program, file, { saves, isKilled }, result) {
  const end = result.saved + saves;
  const write = async state => {
    while (result.saved < end) {
      const sharer = startSharer(program, file, state, result);
      // One that waits for what the other has left behind would never get any further.
      const before = state.lines;
      while (state.lines < before + 2) await waitFor(sharer);
      const life = Math.random() * longestLife;
      for (let age = 0; result.saved < end && (!isKilled || age < life); age += 10) await waitFor(sharer);
      sharer.kill('SIGKILL');
      await once(sharer, 'close');
      if (isKilled) result.kills++;
    }
  };
  await Promise.all([0, 1].map(writer => write({ writer, saved: 0, lines: 0 })));
}
