// Installs what the project needs and a fresh machine lacks. Uses Node's own modules only.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { findBrowser } from './find-browser.mjs';

export const root = path.join(path.dirname(fileURLToPath(import.meta.url)), '..');

/** Runs a command in the project's folder with its output shown, and ends the program when it fails. */
export function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  if (error) console.error(`${command}: ${error.message}`);
  if (status !== 0) process.exit(status ?? 1);
}

/** Runs a program that an npm package brought. */
export const runPackage = (name, ...args) => run(path.join('node_modules', '.bin', name), args);

const hasCommand = name =>
  (process.env.PATH ?? '').split(path.delimiter).some(folder => fs.existsSync(path.join(folder, name)));

/** Brings node_modules in line with the lock file; a stamp remembers the lock file that it was made from. */
function installPackages() {
  const modules = path.join(root, 'node_modules');
  const stamp = path.join(modules, '.installed-from');
  const lock = createHash('sha256')
    .update(fs.readFileSync(path.join(root, 'package-lock.json')))
    .digest('hex');
  if (fs.existsSync(stamp) && fs.readFileSync(stamp, 'utf8') === lock) return;
  run('npm', [fs.existsSync(modules) ? 'install' : 'ci', '--no-audit', '--no-fund']);
  fs.writeFileSync(stamp, lock);
}

const debianPackages = ['chromium', 'zenity', 'xvfb', 'xauth', 'fonts-dejavu-core', 'fonts-liberation'];

/** The programs of the system that the editor and its tests run. */
function installPrograms() {
  const complete = findBrowser() && (process.platform !== 'linux' || (hasCommand('zenity') && hasCommand('Xvfb')));
  if (complete) return;
  if (process.platform === 'linux' && hasCommand('apt-get') && process.getuid() === 0) {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    run('apt-get', ['update', '-qq'], { env });
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...debianPackages], { env });
    return;
  }
  if (!findBrowser()) {
    console.error('Kestle needs an installed Chromium, Chrome or Edge. Install one, or name it in KESTLE_BROWSER.');
    if (hasCommand('apt-get')) console.error(`On Debian: sudo apt-get install ${debianPackages.join(' ')}`);
    process.exit(1);
  }
}

export function setUp() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Kestle needs Node.js 20.19 or later; this is ${process.versions.node}.`);
    process.exit(1);
  }
  installPackages();
  installPrograms();
}
