// Everything that must hold before a change lands: types, lint, build and all tests.
import { spawn } from 'node:child_process';
import path from 'node:path';
import { root, runPackage, setUp } from './setup.mjs';

const checks = [
  ['node', 'scripts/check-layers.mjs'],
  [path.join('node_modules', '.bin', 'biome'), 'check', '--error-on-warnings', '.'],
  ['node', 'scripts/build.mjs'],
];

/** Tells whether a command succeeds, whose output is shown. */
const succeeds = ([command, ...args]) =>
  new Promise(resolve => {
    const check = spawn(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' });
    check.on('close', code => resolve(code === 0));
  });

setUp('browser', 'fileDialogs', 'testDisplay');
// Side by side, so that all cores have work and all that is wrong shows at once.
const results = await Promise.all(checks.map(succeeds));
if (results.includes(false)) process.exit(1);
runPackage('vitest', 'run');
