import fs from 'node:fs';
import path from 'node:path';
import { getAppDataFolder } from '../platform/folders';
import { writeWholeSync } from './wholeFiles';

/**
 * The configuration lies where only the browser with the windows finds it. Exports from the command line, which have
 * another one, read this copy of it.
 */
const getFile = (): string => path.join(getAppDataFolder(), 'configuration.json');

export function readConfiguration(): string | null {
  try {
    return fs.readFileSync(getFile(), 'utf8');
  } catch {
    return null;
  }
}

export function keepConfiguration(text: string | null): void {
  if (text === readConfiguration()) return;
  try {
    if (text === null) fs.rmSync(getFile());
    else writeWholeSync(getFile(), text);
  } catch (error) {
    console.error('The configuration cannot be copied:', error);
  }
}
