// npm run dev: the editor's page in the browser, shown anew after each change of a source.
import { runPackage, setUp } from './setup.mjs';

setUp();
runPackage('vite', '--open', ...process.argv.slice(2));
