import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import { artworkFiles } from './scripts/artwork-files.ts';
import { findBrowser } from './scripts/find-browser.mjs';
import { pictureNames } from './scripts/picture-names.ts';
import { productPictures } from './scripts/product-pictures.ts';
import { stencilIndex } from './scripts/stencil-index.ts';

/** Code that runs in the main process or in the build; everything else runs in a page. */
const onNode = ['src/desktop/{main,platform}/**/*.test.ts', 'scripts/**/*.test.ts'];

/** What has a page of its own, with other globals than the editor's, or changes all windows of its page for good. */
const ownPages = ['src/app/rendering', 'src/app/embed/inline'];

/**
 * The tests of a layer. They share their pages, so that the layer's modules load once and not for each file: a test
 * that changes something for all windows puts it back. Layers don't share any, since later ones change earlier ones.
 */
const testsOf = (layer: string, order: number): TestProjectInlineConfiguration => ({
  publicDir: 'webapp',
  plugins: [artworkFiles(), pictureNames(), productPictures(), stencilIndex()],
  test: {
    name: path.basename(layer),
    include: [`${layer}/**/*.test.{ts,tsx}`],
    exclude: ownPages.includes(layer) ? [] : [...onNode, ...ownPages.map(folder => `${folder}/**`)],
    isolate: false,
    // One layer after the other: each opens a page per core, and all at once would need dozens of them.
    sequence: { groupOrder: order + 1 },
    restoreMocks: true,
    setupFiles: ['scripts/patient-tests.ts', 'scripts/clean-page.ts'],
    testTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
    browser: {
      enabled: true,
      headless: true,
      screenshotFailures: false,
      viewport: { width: 1280, height: 900 },
      provider: playwright({ launchOptions: { executablePath: findBrowser() ?? undefined } }),
      instances: [{ browser: 'chromium' }],
    },
  },
});

const layers = ['src', 'packages'].flatMap(folder => fs.readdirSync(folder).map(name => `${folder}/${name}`));

export default defineConfig({
  test: {
    // The first run after an installation prepares all packages before a page can answer. Only this place counts.
    browser: { connectTimeout: 300_000 },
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
          globalSetup: 'tests/display.ts',
          fileParallelism: false,
          testTimeout: 120_000,
          hookTimeout: 60_000,
        },
      },
      ...[...layers, ...ownPages].map(testsOf),
    ],
  },
});
