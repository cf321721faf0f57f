// Type-checks every layer alone: together with a later layer it would see operations that the later one adds.
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { root } from './setup.mjs';

const layers = ['src', 'packages']
  .flatMap(folder => fs.readdirSync(path.join(root, folder)).map(name => path.join(folder, name, 'tsconfig.json')))
  .filter(config => fs.existsSync(path.join(root, config)));

const check = config =>
  new Promise(resolve => {
    const tsc = path.join(root, 'node_modules', '.bin', 'tsc');
    const process = spawn(tsc, ['--pretty', 'false', '-p', config], { cwd: root, shell: path.sep === '\\' });
    let output = '';
    process.stdout.on('data', data => {
      output += data;
    });
    process.on('close', code => resolve({ config, code, output }));
  });

const results = await Promise.all([...layers, 'tsconfig.json'].map(check));
const failed = results.filter(result => result.code !== 0);
for (const { config, output } of failed) console.error(`${config}\n${output}`);
process.exit(failed.length ? 1 : 0);
