import { availableParallelism } from 'node:os';
import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { textTables } from './build/texts.ts';
import packages from './package.json' with { type: 'json' };
import { chromiumArguments, findChromium } from './scripts/chromium.ts';

const browserPackages = [
  ...Object.keys(packages.dependencies),
  'react-dom/client',
  'react/jsx-runtime',
  'react/jsx-dev-runtime',
  'wavesurfer.js/plugins/regions',
  'zustand/react/shallow',
  'zustand/vanilla',
  'zustand/vanilla/shallow',
];
const browserTests = '{src,standalone}/**/*.browser.test.{ts,tsx}';

/** A test in a browser keeps several processes busy, and without a graphics card it paints in software too. */
const browserWorkers = Math.max(1, Math.floor(availableParallelism() / 2));

export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: {
    testTimeout: 90_000,
    hookTimeout: 90_000,
    expect: { poll: { timeout: 30_000 } },
    setupFiles: './testing/patience.ts',
    silent: 'passed-only',
    // One after the other: side by side they would starve each other of processor time.
    projects: [
      {
        extends: true,
        plugins: [textTables({ blocking: true })],
        test: {
          name: 'rules',
          sequence: { groupOrder: 0 },
          include: ['{src,cloud,build,scripts,standalone}/**/*.test.{ts,tsx}'],
          exclude: [browserTests],
        },
      },
      {
        extends: true,
        plugins: [react(), textTables({ blocking: true })],
        // All at once: one found in the middle of a run would reload the page under its tests.
        optimizeDeps: { include: browserPackages },
        test: {
          name: 'browser',
          sequence: { groupOrder: 1 },
          maxWorkers: browserWorkers,
          include: [browserTests],
          globalSetup: './testing/cloud.ts',
          setupFiles: ['./testing/patience.ts', './testing/page.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({
              launchOptions: { executablePath: findChromium() ?? undefined, args: chromiumArguments },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          sequence: { groupOrder: 2 },
          maxWorkers: browserWorkers,
          include: ['journeys/**/*.test.ts'],
          globalSetup: './testing/cloud.ts',
          testTimeout: 360_000,
        },
      },
    ],
  },
});
