// npm start [file …]: installs what is missing, builds what has changed, and opens the editor's window.
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { root, runPackage, setUp } from './setup.mjs';

const program = path.join(root, 'dist', 'desktop', 'main.js');
const sources = ['src', 'webapp', 'scripts', 'vite.config.ts', 'vite.desktop.config.ts', 'package-lock.json'];

function newestChange(file) {
  const { mtimeMs } = fs.statSync(file);
  if (!fs.statSync(file).isDirectory()) return mtimeMs;
  return Math.max(mtimeMs, ...fs.readdirSync(file).map(name => newestChange(path.join(file, name))));
}

const builtAt = fs.existsSync(program) ? fs.statSync(program).mtimeMs : 0;
if (sources.some(source => newestChange(path.join(root, source)) > builtAt)) {
  setUp();
  runPackage('vite', 'build', '--logLevel', 'warn');
  runPackage('vite', 'build', '--config', 'vite.desktop.config.ts', '--logLevel', 'warn');
}

if (process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY) {
  console.error('There is no desktop to open a window on: start Kestle from a graphical session.');
  process.exit(1);
}
const editor = spawn(process.execPath, [program, ...process.argv.slice(2)], { stdio: 'inherit' });
editor.on('exit', code => process.exit(code ?? 0));
