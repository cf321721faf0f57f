// npm run build: builds the pages and the main process.
import { build } from './program-parts.mjs';
import { setUp } from './setup.mjs';

setUp();
build();
