import os from 'node:os';
import path from 'node:path';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { artworkFiles } from './scripts/artwork-files.ts';
import { findBrowser } from './scripts/find-browser.mjs';
import { pictureNames } from './scripts/picture-names.ts';
import { productPictures } from './scripts/product-pictures.ts';

/** Code that runs in the main process or in the build; everything else runs in a page. */
const onNode = ['src/desktop/{main,platform}/**/*.test.ts', 'scripts/**/*.test.ts'];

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
          globalSetup: 'tests/display.ts',
          fileParallelism: false,
          testTimeout: 120_000,
          hookTimeout: 60_000,
        },
      },
      {
        publicDir: 'webapp',
        plugins: [artworkFiles(), pictureNames(), productPictures()],
        test: {
          name: 'page',
          include: ['src/**/*.test.ts', 'packages/**/*.test.tsx'],
          exclude: onNode,
          expect: { poll: { timeout: 10_000 } },
          browser: {
            enabled: true,
            headless: true,
            // The first run after an installation prepares all packages before the page can answer.
            connectTimeout: 300_000,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findBrowser() ?? undefined } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
