import fs from 'node:fs';
import path from 'node:path';
import { getAppDataFolder } from '../platform/folders';
import { settings } from './settings';
import { writeWholeSync } from './wholeFiles';

function pluginsFolder(): string {
  const folder = path.join(getAppDataFolder(), 'plugins');
  fs.mkdirSync(folder, { recursive: true });
  return folder;
}

/** The place of a plug-in in its folder; null for a name that would leave it. */
function pluginPath(name: string): string | null {
  return name && name === path.basename(name) && name !== '..' && name !== '.'
    ? path.join(pluginsFolder(), name)
    : null;
}

/** Keeps a copy of a plug-in. With `replaces`, it takes the place of an older one: that may be the file itself. */
export function installPlugin(filePath: string, replaces = false): { pluginName?: string; selDir?: string } {
  if (!settings.enablePlugins) return {};
  const pluginName = path.basename(filePath);
  const destination = path.join(pluginsFolder(), pluginName);
  if (!replaces && fs.existsSync(destination)) throw new Error('fileExists');
  writeWholeSync(destination, fs.readFileSync(filePath));
  return { pluginName, selDir: path.dirname(filePath) };
}

export function uninstallPlugin(name: string): void {
  const file = pluginPath(name);
  if (file) fs.rmSync(file, { force: true });
}

export function getPluginFile(name: string): string | null {
  const file = settings.enablePlugins ? pluginPath(name) : null;
  return file && fs.existsSync(file) ? file : null;
}
