import { gzipSync } from 'node:zlib';
import type { Plugin, Rolldown } from 'vite';
import { textChunksOf } from './texts.ts';

/** For comparison: a page with only the app's libraries has 153 KB. */
const START_LIMIT_KB = 230;

/** The chunk after the first screen is part of the start, too, since nothing else works without it. */
const APP_MODULE = '/src/app/AcceptedApp.tsx';

type BundleFile = Rolldown.OutputBundle[string];

export function withStaticImports(
  bundle: Rolldown.OutputBundle,
  files: BundleFile[],
): Rolldown.OutputChunk[] {
  const chunks = new Set<Rolldown.OutputChunk>();
  const add = (file?: BundleFile): void => {
    if (file?.type !== 'chunk' || chunks.has(file)) return;
    chunks.add(file);
    for (const name of file.imports) add(bundle[name]);
  };
  for (const file of files) add(file);
  return [...chunks];
}

export const appChunk = (bundle: Rolldown.OutputBundle): Rolldown.OutputChunk =>
  Object.values(bundle).find(
    (file): file is Rolldown.OutputChunk =>
      file.type === 'chunk' && Boolean(file.facadeModuleId?.endsWith(APP_MODULE)),
  )!;

export const startChunks = (bundle: Rolldown.OutputBundle): Rolldown.OutputChunk[] =>
  withStaticImports(bundle, [
    ...Object.values(bundle).filter((file) => file.type === 'chunk' && file.isEntry),
    appChunk(bundle),
  ]);

export const compressedKilobytes = (chunks: Rolldown.OutputChunk[]): number =>
  Math.round(chunks.reduce((bytes, { code }) => bytes + gzipSync(code).length, 0) / 1024);

/** Prints the compressed size of the scripts that the app starts with. */
export function startWeight(): Plugin {
  return {
    name: 'vesaro-start-weight',
    apply: 'build',
    generateBundle(_options, bundle) {
      const code = startChunks(bundle);
      const start = withStaticImports(bundle, [...code, ...textChunksOf(this, bundle, code)]);
      const kilobytes = compressedKilobytes(start);
      console.info(`Script at the start: ${kilobytes} KB compressed (limit ${START_LIMIT_KB} KB)`);
      if (kilobytes > START_LIMIT_KB)
        this.error('The start page has become too heavy: load more of it later.');
    },
  };
}
