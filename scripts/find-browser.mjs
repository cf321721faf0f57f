// Where an installed Chromium, Chrome or Edge lies; KESTLE_BROWSER names one outright.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

function isProgram(file) {
  try {
    fs.accessSync(file, fs.constants.X_OK);
    return fs.statSync(file).isFile();
  } catch {
    return false;
  }
}

const macPrograms = ['Google Chrome', 'Chromium', 'Microsoft Edge'];
const windowsPrograms = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Chromium\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
];
const linuxPrograms = [
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge-stable',
  'microsoft-edge',
];

/** Every place where a browser may lie on this platform, the best first. */
function browserCandidates(platform = process.platform, env = process.env, home = os.homedir()) {
  if (env.KESTLE_BROWSER) return [env.KESTLE_BROWSER];
  if (platform === 'darwin') {
    const folders = ['/Applications', `${home}/Applications`];
    return macPrograms.flatMap(name => folders.map(folder => `${folder}/${name}.app/Contents/MacOS/${name}`));
  }
  if (platform === 'win32') {
    const folders = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].filter(Boolean);
    return windowsPrograms.flatMap(name => folders.map(folder => `${folder}\\${name}`));
  }
  const folders = (env.PATH ?? '').split(':').filter(Boolean);
  return linuxPrograms.flatMap(name => folders.map(folder => path.join(folder, name)));
}

/** The browser to use, or null when none is installed. */
export const findBrowser = () => browserCandidates().find(isProgram) ?? null;
