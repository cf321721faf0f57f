/*
 * Splits the tests into three projects by where their code runs: plain Node, the whole program
 * driven from Node, and pages in a headless Chromium. File patterns alone decide where a test
 * belongs, so a test in a new folder runs only if one of them covers it.
 */
import os from 'node:os';
import path from 'node:path';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { artworkFiles } from './scripts/artwork-files.ts';
import { bundledTests } from './scripts/bundled-tests.ts';
import { findBrowser } from './scripts/find-browser.mjs';
import { pictureNames } from './scripts/picture-names.ts';
import { productPictures } from './scripts/product-pictures.ts';
import { stencilIndex } from './scripts/stencil-index.ts';

/** Code that runs in the main process or in the build; everything else runs in a page. */
const onNode = ['src/desktop/{main,platform}/**/*.test.ts', 'scripts/**/*.test.ts'];

/**
 * The list is used twice, for the pages project itself and for the bundling of its tests, so that
 * both can resolve the same modules.
 */
const madeModules = [pictureNames(), productPictures()];

/**
 * The pages pattern also covers src/desktop, so onNode has to be excluded there or those tests
 * would run twice. Group order 1 puts the program tests after the other two projects, which stay
 * in group 0. If findBrowser gives null, the path becomes undefined and Playwright looks for its
 * own browser.
 */
export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'node',
          include: onNode,
          environment: 'node',
          env: { KESTLE_DATA: path.join(os.tmpdir(), 'kestle-test-data') },
        },
      },
      {
        test: {
          name: 'program',
          include: ['tests/**/*.test.ts'],
          environment: 'node',
          // Each has several processes: beside the pages, all would wait for each other
          sequence: { groupOrder: 1 },
          testTimeout: 300_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
      {
        publicDir: 'webapp',
        plugins: [...madeModules, bundledTests(madeModules), artworkFiles(), stencilIndex()],
        test: {
          name: 'pages',
          // Cells lead to all others
          diff: { maxDepth: 3 },
          include: ['{src,packages}/**/*.test.{ts,tsx}'],
          exclude: onNode,
          restoreMocks: true,
          setupFiles: 'scripts/patient-tests.ts',
          testTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
          browser: {
            enabled: true,
            headless: true,
            connectTimeout: 300_000,
            screenshotFailures: false,
            viewport: { width: 1280, height: 900 },
            provider: playwright({ launchOptions: { executablePath: findBrowser() ?? undefined } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
