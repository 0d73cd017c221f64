import { fileURLToPath } from 'node:url';
import { build, type HtmlTagDescriptor, type Plugin, type Rolldown } from 'vite';
import { UI_LANGUAGES } from '../src/texts/languages.ts';
import { textChunksOf } from './texts.ts';
import { appChunk, startChunks } from './weight.ts';

const SCRIPT = fileURLToPath(new URL('../src/texts/preload.ts', import.meta.url));

/**
 * An inline script for the document's head, which requests the first texts without waiting for the main
 * script.
 */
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

/** The app is loaded in parallel with its first screen, but at low priority. */
function appPreloads({ fileName, viteMetadata }: Rolldown.OutputChunk): HtmlTagDescriptor[] {
  const preload = (attributes: Record<string, string>): HtmlTagDescriptor => ({
    tag: 'link',
    attrs: { ...attributes, fetchpriority: 'low', crossorigin: true },
    injectTo: 'head',
  });
  return [
    preload({ rel: 'modulepreload', href: `/${fileName}` }),
    ...[...viteMetadata!.importedCss].map((file) =>
      preload({ rel: 'preload', as: 'style', href: `/${file}` }),
    ),
  ];
}

/** Makes the document preload what the app needs at the start besides the main script. */
export function startPreloads(): Plugin {
  let filesByLanguage: Record<string, string[]>;
  return {
    name: 'vesaro-start-preloads',
    apply: 'build',
    generateBundle: {
      order: 'pre',
      handler(_options, bundle) {
        const filesIn = (language: string) =>
          textChunksOf(this, bundle, startChunks(bundle), language).map(({ fileName }) => `/${fileName}`);
        filesByLanguage = Object.fromEntries(UI_LANGUAGES.map((language) => [language, filesIn(language)]));
      },
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle }) {
        const script = await preloadScript(filesByLanguage);
        return {
          html: html.replace('<!-- first texts -->', () => script),
          tags: appPreloads(appChunk(bundle!)),
        };
      },
    },
  };
}
