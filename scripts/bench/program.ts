/** The built program with its real window, beside the same program with an empty page in it. */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { Program } from '../../tests/Program';
import type { Result } from './measuring';

const dist = path.join(import.meta.dirname, '..', '..', 'dist');
const idleTime = 8000;

/** The memory of a process and all that it has started, in megabytes. What they share counts once. Linux only. */
function getMemory(pid: number): number | null {
  if (process.platform !== 'linux') return null;
  const parents = new Map<number, number>();
  for (const name of fs.readdirSync('/proc')) {
    if (!/^\d+$/.test(name)) continue;
    try {
      const [, parent] = /\) \S (\d+)/.exec(fs.readFileSync(`/proc/${name}/stat`, 'utf8'))!;
      parents.set(Number(name), Number(parent));
    } catch {
      // The process has ended in the meantime.
    }
  }
  const belongs = (process_: number): boolean => {
    for (let next: number | undefined = process_; next; next = parents.get(next)) if (next === pid) return true;
    return false;
  };
  let kilobytes = 0;
  for (const process_ of parents.keys()) {
    if (!belongs(process_)) continue;
    const rollup = fs.readFileSync(`/proc/${process_}/smaps_rollup`, 'utf8');
    kilobytes += Number(/^Pss:\s+(\d+)/m.exec(rollup)![1]);
  }
  return Math.round(kilobytes / 1024);
}

/** A copy of the program that shows nothing but a dot. */
function createBlankProgram(): string {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-blank-'));
  fs.cpSync(path.join(dist, 'desktop'), path.join(folder, 'desktop'), { recursive: true });
  fs.mkdirSync(path.join(folder, 'webapp'));
  const page = '<!doctype html><meta charset="utf-8"><title>Blank</title><div class="geTab">.</div>';
  fs.writeFileSync(path.join(folder, 'webapp', 'index.html'), page);
  return folder;
}

/** Browsers have the scripts of a page in compiled form from its third visit on, as most users do. */
const earlierStarts = 2;

async function measure(folder: string): Promise<{ painted: number; memory: number | null }> {
  const program = new Program(path.join(folder, 'desktop', 'main.js'));
  try {
    for (let i = 0; i < earlierStarts; i++) {
      const page = await program.start();
      await new Promise(resolve => setTimeout(resolve, 2000));
      await page.close();
      await program.ended();
    }
    const startedAt = Date.now();
    const page = await program.start();
    const paintedAt = await page.evaluate(async () => {
      const name = 'first-contentful-paint';
      while (!performance.getEntriesByName(name).length) await new Promise(resolve => setTimeout(resolve, 20));
      return performance.timeOrigin + performance.getEntriesByName(name)[0].startTime;
    });
    await new Promise(resolve => setTimeout(resolve, idleTime));
    return { painted: Math.round(paintedAt - startedAt), memory: getMemory(program.pid!) };
  } finally {
    await program.dispose();
  }
}

const middle = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1];

export async function run(runs = 5): Promise<Result[]> {
  const blank = createBlankProgram();
  try {
    const times: Record<'editor' | 'blank', { painted: number; memory: number | null }[]> = { editor: [], blank: [] };
    // In turn, so that what else the computer does weighs on both
    for (let i = 0; i < runs; i++) {
      times.blank.push(await measure(blank));
      times.editor.push(await measure(dist));
    }
    const row = (get: (result: { painted: number; memory: number | null }) => number): Record<string, number> => {
      const [editor, empty] = [times.editor, times.blank].map(results => middle(results.map(get)));
      return { editor, 'blank page': empty, difference: editor - empty };
    };
    return [
      {
        title: 'The program',
        rows: {
          'start to painted window (ms)': row(result => result.painted),
          'idle memory of all processes (MB)': row(result => result.memory ?? Number.NaN),
        },
      },
    ];
  } finally {
    fs.rmSync(blank, { recursive: true, force: true });
  }
}
