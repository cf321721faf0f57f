// What the program is built from, and what of it is out of date.
import fs from 'node:fs';
import path from 'node:path';
import { prepareFolder, root, runPackage } from './setup.mjs';

/** Each part of the program with its folder below dist/ and what it is made of. */
const parts = [
  {
    folder: 'webapp',
    config: 'vite.config.ts',
    sources: ['src', 'webapp', 'scripts', 'vite.config.ts', 'package-lock.json'],
  },
  {
    folder: 'desktop',
    config: 'vite.desktop.config.ts',
    sources: ['src', 'vite.desktop.config.ts', 'package-lock.json'],
  },
];

/** Tests, and tools that read the sources themselves. */
const isUnbuilt = file =>
  /\.(test|testing)\.tsx?$|scripts.(bench|comparison|gallery|old-drawings|server|svg2kestle|templates)$/.test(file);

function findNewestChange(file) {
  if (isUnbuilt(file)) return 0;
  const { mtimeMs } = fs.statSync(file);
  if (!fs.statSync(file).isDirectory()) return mtimeMs;
  return Math.max(0, ...fs.readdirSync(file).map(name => findNewestChange(path.join(file, name))));
}

/** Written after a part was built; a build that fails leaves none. */
const getStamp = ({ folder }) => path.join(root, 'dist', folder, '.built');

function isStale(part) {
  const stamp = getStamp(part);
  if (!fs.existsSync(stamp)) return true;
  const builtAt = fs.statSync(stamp).mtimeMs;
  return part.sources.some(source => findNewestChange(path.join(root, source)) > builtAt);
}

export const findStaleParts = () => parts.filter(isStale);

export function build(wanted = parts) {
  for (const part of wanted) {
    const startedAt = new Date();
    prepareFolder(path.dirname(getStamp(part)));
    fs.rmSync(getStamp(part), { force: true });
    runPackage('vite', 'build', '--config', part.config, '--logLevel', 'warn');
    fs.writeFileSync(getStamp(part), '');
    // What changed during the build may be missing in it.
    fs.utimesSync(getStamp(part), startedAt, startedAt);
  }
}
