// npm start [file …]: installs what is missing, builds what has changed, and opens the editor's window.
import { spawn } from 'node:child_process';
import path from 'node:path';
import { build, findStaleParts } from './program-parts.mjs';
import { root, setUp } from './setup.mjs';

const program = path.join(root, 'dist', 'desktop', 'main.js');
const staleParts = findStaleParts();
if (staleParts.length > 0) {
  setUp();
  build(staleParts);
}

const needsWindow = !process.argv.some(arg => /^--(export|help)(=|$)/.test(arg));
if (needsWindow && process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY) {
  console.error('There is no desktop to open a window on: start Kestle from a graphical session.');
  process.exit(1);
}
const editor = spawn(process.execPath, [program, ...process.argv.slice(2)], { stdio: 'inherit' });
editor.on('exit', code => process.exit(code ?? 0));
