// npm start [file …]: installs what is missing, builds what has changed, and opens the editor's window.
import { spawn } from 'node:child_process';
import path from 'node:path';
import { Obstacle } from './obstacles.mjs';
import { build, findStaleParts } from './program-parts.mjs';
import { needPrograms, root, setUp } from './setup.mjs';

/**
 * --export=a.pdf counts, --exporter doesn't.
 */
const needsWindow = !process.argv.some(arg => /^--(export|help)(=|$)/.test(arg));
// Checked before anything is installed or built. Either variable will do, X11's or Wayland's, and
// an empty one counts as missing.
if (needsWindow && process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY) {
  throw new Obstacle('There is no desktop to open a window on: start Kestle from a graphical session.');
}
needPrograms('browser', ...(needsWindow ? ['fileDialogs'] : []));
const staleParts = findStaleParts();
// No names are passed, since needPrograms has already run; this still checks Node's version and
// the packages.
if (staleParts.length > 0) {
  setUp();
  build(staleParts);
}
const program = path.join(root, 'dist', 'desktop', 'main.js');
const editor = spawn(process.execPath, [program, ...process.argv.slice(2)], { stdio: 'inherit' });
// The code is null when a signal ended the editor, which then counts as success.
editor.on('exit', code => process.exit(code ?? 0));
