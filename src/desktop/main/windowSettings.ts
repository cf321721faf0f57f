import fs from 'node:fs';
import path from 'node:path';
import { getAppDataFolder } from '../platform/folders';
import { writeWholeSync } from './wholeFiles';

/** What makes documents look as in the user's windows. */
export interface WindowSettings {
  /** The text of the configuration, when there is one. */
  configuration: string | null;
  /** The plug-ins that the user has chosen. */
  plugins: string[];
}

/**
 * These settings lie where only the browser with the windows finds them. Exports from the command line, which have
 * another one, read this copy.
 */
const getFile = (): string => path.join(getAppDataFolder(), 'window-settings.json');

function readText(): string | null {
  try {
    return fs.readFileSync(getFile(), 'utf8');
  } catch {
    return null;
  }
}

export const readWindowSettings = (): WindowSettings =>
  JSON.parse(readText() ?? '{ "configuration": null, "plugins": [] }');

export function keepWindowSettings(settings: WindowSettings): void {
  const text = JSON.stringify(settings);
  if (text === readText()) return;
  try {
    writeWholeSync(getFile(), text);
  } catch (error) {
    console.error('The settings of the windows cannot be copied:', error);
  }
}
