// Everything that must hold before a change lands: types, lint, build and all tests.
import { run, runPackage, setUp } from './setup.mjs';

setUp();
run('node', ['scripts/check-layers.mjs']);
runPackage('biome', 'check', '--error-on-warnings', '.');
runPackage('vite', 'build', '--logLevel', 'warn');
runPackage('vite', 'build', '--config', 'vite.desktop.config.ts', '--logLevel', 'warn');
runPackage('vitest', 'run');
