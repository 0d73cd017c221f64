import react from '@vitejs/plugin-react';
import { defineConfig, loadEnv } from 'vite';
import { pageHead } from './build/page.ts';
import { buildSettings } from './build/settings.ts';
import { standaloneDocuments } from './build/standalone.ts';
import { startPreloads } from './build/startPreloads.ts';
import { textTables } from './build/texts.ts';
import { startWeight } from './build/weight.ts';

export default defineConfig(({ mode }) => {
  const head = pageHead(buildSettings(mode, loadEnv(mode, process.cwd(), '')), process.env.VESARO_DEV_ORIGIN);
  return {
    resolve: { tsconfigPaths: true },
    plugins: [react(), textTables(), startPreloads(), head, startWeight(), standaloneDocuments(head)],
    // The start's weight is measured by its own step.
    build: {
      target: ['chrome108', 'ios16', 'safari16'],
      assetsInlineLimit: 0,
      reportCompressedSize: false,
      chunkSizeWarningLimit: 2000,
    },
  };
});
