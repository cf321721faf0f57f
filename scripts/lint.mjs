// npm run lint, and npm run format with --write, which mends what it can.
import { runPackage, setUp } from './setup.mjs';

setUp();
runPackage('biome', 'check', ...process.argv.slice(2), '.');
