// Installs what the project needs and a fresh machine lacks. Uses Node's own modules only: scripts import packages after it.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { findBrowser } from './find-browser.mjs';
import { Obstacle, tellAndExit } from './obstacles.mjs';

process.on('uncaughtException', tellAndExit);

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

/** Makes a folder that is to be written to. Several users may share a copy of the project, which belongs to one of them. */
export function prepareFolder(folder) {
  try {
    fs.mkdirSync(folder, { recursive: true });
    fs.accessSync(folder, fs.constants.W_OK);
  } catch {
    throw new Obstacle(
      `Kestle has to be built anew, but you can't write to ${folder}: its owner can run "npm run build".`,
    );
  }
}

const isInstalled = name =>
  (process.env.PATH ?? '').split(path.delimiter).some(folder => fs.existsSync(path.join(folder, name)));

/** Whether a program is there that only Linux lacks. */
const isOnLinux = (...names) => process.platform !== 'linux' || names.some(isInstalled);

/** The programs of the system that commands run, with the packages that bring them on Debian. */
const programs = {
  browser: {
    isThere: () => findBrowser() !== null,
    name: 'Chromium, Chrome or Edge (KESTLE_BROWSER can name it)',
    packages: ['chromium', 'chromium-sandbox', 'chromium-l10n', 'fonts-dejavu-core', 'fonts-liberation'],
  },
  fileDialogs: {
    isThere: () => isOnLinux('zenity', 'kdialog'),
    name: 'zenity or kdialog',
    packages: ['zenity'],
  },
  testDisplay: {
    isThere: () => isOnLinux('Xvfb'),
    name: 'Xvfb',
    packages: ['xvfb'],
  },
};

/** Sees to programs of the system. Only root may install them; others learn at once what to ask for. */
export function needPrograms(...names) {
  const missing = names.map(name => programs[name]).filter(({ isThere }) => !isThere());
  if (missing.length === 0) return;
  const packages = missing.flatMap(program => program.packages);
  const isDebian = isInstalled('apt-get');
  if (isDebian && process.getuid() === 0) {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    run('apt-get', ['update', '-qq'], { env });
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], { env });
    return;
  }
  const command = isDebian ? `\nOn Debian: sudo apt-get install ${packages.join(' ')}` : '';
  const list = new Intl.ListFormat('en').format(missing.map(({ name }) => name));
  throw new Obstacle(`Please install ${list}.${command}`);
}

/** Brings node_modules in line with the lock file; a stamp remembers the lock file that it was made from. */
function installPackages() {
  const modules = path.join(root, 'node_modules');
  const stamp = path.join(modules, '.installed-from');
  const lock = createHash('sha256')
    .update(fs.readFileSync(path.join(root, 'package-lock.json')))
    .digest('hex');
  if (fs.existsSync(stamp) && fs.readFileSync(stamp, 'utf8') === lock) return;
  const isNew = !fs.existsSync(modules);
  prepareFolder(modules);
  run('npm', [isNew ? 'ci' : 'install', '--no-audit', '--no-fund']);
  fs.writeFileSync(stamp, lock);
}

/** Sees to the packages, and before to programs of the system, which take less time to miss. */
export function setUp(...programs) {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    throw new Obstacle(`Kestle needs Node.js 20.19 or later; this is ${process.versions.node}.`);
  }
  needPrograms(...programs);
  installPackages();
}
