import { gzipSync } from 'node:zlib';
import type { Plugin, Rolldown } from 'vite';
import { textChunksOf } from './texts.ts';

/** A page with the same libraries and nothing else weighs 153 KB. The app aims at 230 KB. */
const START_LIMIT_KB = 245;

/** Prints how much compressed script loads before the first screen. */
export function startWeight(): Plugin {
  return {
    name: 'vesaro-start-weight',
    apply: 'build',
    generateBundle(_options, bundle) {
      const start = new Set<Rolldown.OutputChunk>();
      const add = (file?: Rolldown.OutputBundle[string]): void => {
        if (file?.type !== 'chunk' || start.has(file)) return;
        start.add(file);
        for (const name of file.imports) add(bundle[name]);
      };
      for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.isEntry) add(file);
      for (const texts of textChunksOf(this, bundle, [...start])) add(texts);
      const bytes = [...start].reduce((sum, { code }) => sum + gzipSync(code).length, 0);
      const kilobytes = Math.round(bytes / 1024);
      console.info(`Script before the first screen: ${kilobytes} KB compressed (limit ${START_LIMIT_KB} KB)`);
      if (kilobytes > START_LIMIT_KB)
        this.error('The start page has become too heavy: load more of it later.');
    },
  };
}
