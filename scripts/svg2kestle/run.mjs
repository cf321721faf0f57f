// npm run svg2kestle -- convert drawing.svg: turns an SVG file into a diagram.
import path from 'node:path';
import { root, setUp } from '../setup.mjs';

setUp();
const { runnerImport } = await import('vite');

const { module } = await runnerImport(path.join(root, 'scripts', 'svg2kestle', 'program.ts'), {
  root,
  configFile: false,
  logLevel: 'error',
});
// npm starts scripts in the project's folder.
await module.main(process.argv.slice(2), process.env.INIT_CWD ?? process.cwd());
