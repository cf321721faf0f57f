import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

/** The system's folder for the data of applications. */
function applicationsData(): string {
  if (process.platform === 'darwin') return path.join(os.homedir(), 'Library', 'Application Support');
  if (process.platform === 'win32') return process.env.APPDATA ?? path.join(os.homedir(), 'AppData', 'Roaming');
  return process.env.XDG_CONFIG_HOME || path.join(os.homedir(), '.config');
}

/** Not the name of the program: templates and plug-ins of users lie in a folder that is called this. */
const folderName = 'Vexilo';

/** The program's own data folder, created when it is missing; KESTLE_DATA moves it. */
export function getAppDataFolder(): string {
  const folder = process.env.KESTLE_DATA || path.join(applicationsData(), folderName);
  try {
    fs.mkdirSync(folder, { recursive: true });
    return folder;
  } catch (error) {
    console.error('Error getting app data folder:', error);
    return '.';
  }
}

/** The folder in which a user expects documents: the one that the desktop names, else the home folder. */
export function getDocumentsFolder(): string {
  const named = process.platform === 'linux' ? linuxDocuments() : null;
  const folder = named ?? path.join(os.homedir(), 'Documents');
  return fs.existsSync(folder) ? folder : os.homedir();
}

function linuxDocuments(): string | null {
  const config = path.join(process.env.XDG_CONFIG_HOME || path.join(os.homedir(), '.config'), 'user-dirs.dirs');
  try {
    const [, folder] = /^XDG_DOCUMENTS_DIR="(.*)"$/m.exec(fs.readFileSync(config, 'utf8')) ?? [];
    return folder?.replace('$HOME', os.homedir()) ?? null;
  } catch {
    return null;
  }
}
