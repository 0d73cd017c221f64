import type { KnipConfig } from 'knip';

/** Reduces a file that is no script to the imports that its references amount to. */
const importsOf =
  (reference: RegExp) =>
  (text: string): string =>
    [...text.matchAll(reference)].map(([, path]) => `import '${path}';`).join('\n');

export default {
  entry: [
    'scripts/{start,dev,build,test,bench,checks,render*}.ts',
    'src/main.tsx',
    // These three are found by listing their folders.
    'standalone/**/*.html',
    'cloud/api/*/*.ts',
    'bench/scenarios/*.ts',
    // Placeholder art for the lead slots of a draft, which no step shows at present.
    'src/features/mv/MvCharacterVisual.tsx',
  ],
  compilers: {
    html: importsOf(/(?:src|href)="(\.[^"]+\.(?:tsx?|css))"/g),
    css: importsOf(/@import ["']([^"']+)["']/g),
  },
  // `cloud/fonts/` serves whichever font packages are installed.
  ignoreDependencies: [/^@fontsource/],
  ignoreBinaries: ['apt-get', 'ffmpeg', 'localedef'],
  treatConfigHintsAsErrors: true,
} satisfies KnipConfig;
