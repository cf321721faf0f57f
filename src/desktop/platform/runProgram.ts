/*
 * Runs programs of the system and gathers what they print, or looks for one on the PATH. A program
 * that can't be started rejects the promise; one that fails still resolves, so callers must check
 * its code.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

export interface ProgramResult {
  code: number;
  output: string;
  errors: string;
}

/** Runs a program of the system, without a shell, until it ends. `onStart` gets its process. */
export function runProgram(
  program: string,
  args: string[],
  env: Record<string, string> = {},
  onStart?: (child: ChildProcess) => void,
): Promise<ProgramResult> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, { stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, ...env } });
    onStart?.(child);
    let output = '';
    let errors = '';
    // A character may come in two parts.
    child.stdout.setEncoding('utf8');
    child.stdout.on('data', data => {
      output += data;
    });
    child.stderr.on('data', data => {
      errors += data;
    });
    child.on('error', reject);
    // Unlike "exit", "close" waits for both streams to end, so the texts are complete. A process
    // ended by a signal has a null code, which becomes 1.
    child.on('close', code => resolve({ code: code ?? 1, output: output.replace(/\r?\n$/, ''), errors }));
  });
}

export const isInstalled = (program: string): boolean =>
  (process.env.PATH ?? '').split(path.delimiter).some(folder => {
    try {
      // Throws instead of returning false, hence the catch for each folder.
      fs.accessSync(path.join(folder, program), fs.constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
