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

export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: {
    testTimeout: 40_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
    setupFiles: './testing/patience.ts',
    silent: 'passed-only',
    projects: [
      {
        extends: true,
        plugins: [textTables({ blocking: true })],
        test: {
          name: 'rules',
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
          include: ['journeys/**/*.test.ts'],
          globalSetup: './testing/cloud.ts',
          testTimeout: 60_000,
        },
      },
    ],
  },
});
