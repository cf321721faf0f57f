import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { getAppDataFolder } from '../platform/folders';
import { writeWholeSync } from './wholeFiles';

/** What the program itself remembers between runs; the editor's own settings live in its page. */
interface Settings {
  /** Keep the previous content of a file beside it when it is saved. */
  enableStoreBkp: boolean;
  enableSpellCheck: boolean;
  isGoogleFontsEnabled: boolean;
  enablePlugins: boolean;
  window: WindowPlace | null;
  /** Tells this program, with its settings, from all others that use the same folders. */
  programId: string | null;
}

export interface WindowPlace {
  left: number;
  top: number;
  width: number;
  height: number;
  /** Over the whole display; the place is the one to which the window returns from there. */
  isMaximized?: boolean;
}

const defaults: Settings = {
  enableStoreBkp: true,
  enableSpellCheck: true,
  isGoogleFontsEnabled: false,
  enablePlugins: true,
  window: null,
  programId: null,
};

const settingsFile = (): string => path.join(getAppDataFolder(), 'settings.json');

function read(): Settings {
  try {
    return { ...defaults, ...JSON.parse(fs.readFileSync(settingsFile(), 'utf8')) };
  } catch {
    return { ...defaults };
  }
}

export const settings: Settings = read();

export function changeSettings(changes: Partial<Settings>): void {
  Object.assign(settings, changes);
  try {
    writeWholeSync(settingsFile(), JSON.stringify(settings, null, 2));
  } catch (error) {
    console.error('Settings cannot be stored:', error);
  }
}

export function getProgramId(): string {
  if (!settings.programId) changeSettings({ programId: randomUUID() });
  return settings.programId!;
}
