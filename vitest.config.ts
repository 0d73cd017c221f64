import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { textTables } from './build/texts';
import { chromiumArguments, findChromium } from './scripts/chromium';

const browserTests = 'src/**/*.browser.test.{ts,tsx}';

export default defineConfig({
  test: {
    globalSetup: './testing/cloud.ts',
    testTimeout: 15_000,
    projects: [
      {
        extends: true,
        plugins: [textTables()],
        test: {
          name: 'rules',
          include: ['{src,cloud,build}/**/*.test.{ts,tsx}'],
          exclude: [browserTests],
        },
      },
      {
        extends: true,
        plugins: [react(), textTables()],
        optimizeDeps: { entries: ['src/main.tsx', browserTests] },
        test: {
          name: 'browser',
          include: [browserTests],
          setupFiles: './testing/page.ts',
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
      { extends: true, test: { name: 'journeys', include: ['journeys/**/*.test.ts'], testTimeout: 60_000 } },
    ],
  },
});
