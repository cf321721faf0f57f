// What the program is built from, and what of it is out of date.
import fs from 'node:fs';
import path from 'node:path';
import { finishServedFiles } from './served-files.mjs';
import { prepareFolder, root, runPackage } from './setup.mjs';

/** Each part of the program with its folder below dist/ and what it is made of. */
const parts = [
  {
    folder: 'webapp',
    config: 'vite.config.ts',
    finish: finishServedFiles,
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

const getFolder = ({ folder }) => path.join(root, 'dist', folder);

/** Tells from when the sources are that a part was built of. */
const stampName = '.built';

function isStale(part) {
  const stamp = path.join(getFolder(part), stampName);
  if (!fs.existsSync(stamp)) return true;
  const builtAt = fs.statSync(stamp).mtimeMs;
  return part.sources.some(source => findNewestChange(path.join(root, source)) > builtAt);
}

export const findStaleParts = () => parts.filter(isStale);

/** Builds parts of the program. Each takes the place of the former one when it is whole: that may be in use meanwhile. */
export function build(wanted = parts) {
  for (const part of wanted) {
    const startedAt = new Date();
    const folder = getFolder(part);
    const [next, former] = [`${folder}-next`, `${folder}-former`];
    prepareFolder(folder);
    runPackage('vite', 'build', '--config', part.config, '--outDir', next, '--logLevel', 'warn');
    part.finish?.(next, folder);
    const stamp = path.join(next, stampName);
    fs.writeFileSync(stamp, '');
    // What changed during the build may be missing in it.
    fs.utimesSync(stamp, startedAt, startedAt);
    fs.rmSync(former, { recursive: true, force: true });
    fs.renameSync(folder, former);
    fs.renameSync(next, folder);
    fs.rmSync(former, { recursive: true });
  }
}
