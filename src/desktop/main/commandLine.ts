import fs from 'node:fs';
import path from 'node:path';

export interface CommandLine {
  /** Absolute paths of the files to open. */
  args: string[];
  /** Start with a new document when no file is named. */
  create: boolean;
}

/** Paths are resolved here: the running instance may have another working folder than the start that names them. */
export function parseCommandLine(args: string[], folder: string): CommandLine {
  const files = args.filter(arg => !arg.startsWith('-'));
  return {
    args: files.map(file => path.resolve(folder, file)),
    create: args.includes('--create') || args.includes('-c'),
  };
}

/**
 * The file that a second start of the program asks for: its last argument, when it exists. One whose name has lost letters
 * can't be found, but the window tells so.
 */
export function secondStartFile(args: string[], folder: string): string | null {
  const last = args.at(-1);
  const file = last ? path.resolve(folder, last) : null;
  return file && (fs.existsSync(file) || file.includes('\uFFFD')) ? file : null;
}
