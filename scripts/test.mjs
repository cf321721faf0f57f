// Everything that must hold before a change lands: types, lint, build and all tests.
import { build } from './program-parts.mjs';
import { run, runPackage, setUp } from './setup.mjs';

setUp();
run('node', ['scripts/check-layers.mjs']);
runPackage('biome', 'check', '--error-on-warnings', '.');
build();
runPackage('vitest', 'run');
