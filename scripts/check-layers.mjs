// npm run typecheck [layer …]: type-checks every layer alone, or the named ones. Together with a later layer, a layer
// would see operations that the later one adds.
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { root, setUp } from './setup.mjs';

setUp();

const layers = ['src', 'packages']
  .flatMap(folder => fs.readdirSync(path.join(root, folder)).map(name => path.join(folder, name)))
  .filter(layer => fs.existsSync(path.join(root, layer, 'tsconfig.json')));

const wanted = process.argv.slice(2);
const unknown = wanted.filter(name => !layers.some(layer => path.basename(layer) === name));
if (unknown.length > 0) {
  console.error(
    `No such layer: ${unknown.join(', ')}. There are ${layers.map(layer => path.basename(layer)).join(', ')}.`,
  );
  process.exit(1);
}
// What belongs to no layer is checked with all of them.
const folders = wanted.length > 0 ? layers.filter(layer => wanted.includes(path.basename(layer))) : [...layers, '.'];

const check = folder =>
  new Promise(resolve => {
    const tsc = path.join(root, 'node_modules', '.bin', 'tsc');
    const config = path.join(folder, 'tsconfig.json');
    const process = spawn(tsc, ['--pretty', 'false', '-p', config], { cwd: root, shell: path.sep === '\\' });
    let output = '';
    process.stdout.on('data', data => {
      output += data;
    });
    process.on('close', code => resolve({ code, output }));
  });

const failed = (await Promise.all(folders.map(check))).filter(({ code }) => code !== 0);
// An error in a layer comes up again in all that are built on it.
const errors = new Set(failed.flatMap(({ output }) => output.trim().split(/\n(?! )/)));
for (const error of errors) console.error(error);
process.exit(failed.length > 0 ? 1 : 0);
