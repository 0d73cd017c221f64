import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';
import { UI_LANGUAGES } from '../src/texts/languages.ts';
import { textChunksOf } from './texts.ts';
import { entryChunks, withStaticImports } from './weight.ts';

const SCRIPT = fileURLToPath(new URL('../src/texts/preload.ts', import.meta.url));

/** A script for the document's head: it asks for the first texts without waiting for the main script. */
async function preloadScript(filesByLanguage: Record<string, string[]>): Promise<string> {
  const { output } = (await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    resolve: { tsconfigPaths: true },
    define: { START_TEXT_FILES: JSON.stringify(filesByLanguage) },
    build: {
      write: false,
      modulePreload: false,
      rolldownOptions: { input: SCRIPT, output: { format: 'iife' } },
    },
  })) as Rolldown.RolldownOutput;
  return `<script>${output[0].code.trim()}</script>`;
}

export function startTexts(): Plugin {
  let filesByLanguage: Record<string, string[]>;
  return {
    name: 'vesaro-start-texts',
    apply: 'build',
    generateBundle: {
      order: 'pre',
      handler(_options, bundle) {
        const start = withStaticImports(bundle, entryChunks(bundle));
        const filesIn = (language: string) =>
          textChunksOf(this, bundle, start, language).map(({ fileName }) => `/${fileName}`);
        filesByLanguage = Object.fromEntries(UI_LANGUAGES.map((language) => [language, filesIn(language)]));
      },
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html) {
        const script = await preloadScript(filesByLanguage);
        return html.replace('<!-- first texts -->', () => script);
      },
    },
  };
}
