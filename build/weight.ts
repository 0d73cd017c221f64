import { gzipSync } from 'node:zlib';
import type { Plugin } from 'vite';

/** A page with the same libraries and nothing else weighs 153 KB; the app may bring as much again. */
const START_LIMIT_KB = 306;

/** Prints how much compressed script loads before the first screen. */
export function startWeight(): Plugin {
  return {
    name: 'vesaro-start-weight',
    apply: 'build',
    generateBundle(_options, bundle) {
      const start = new Set<string>();
      const add = (name: string): void => {
        const file = bundle[name];
        if (file?.type !== 'chunk' || start.has(name)) return;
        start.add(name);
        file.imports.forEach(add);
      };
      for (const file of Object.values(bundle)) {
        const isStart =
          file.type === 'chunk' &&
          (file.isEntry || file.moduleIds.some((id) => id.endsWith('virtual:texts/zh-CN')));
        if (isStart) add(file.fileName);
      }
      const bytes = [...start].reduce((sum, name) => {
        const file = bundle[name];
        return sum + (file?.type === 'chunk' ? gzipSync(file.code).length : 0);
      }, 0);
      const kilobytes = Math.round(bytes / 1024);
      console.info(`Script before the first screen: ${kilobytes} KB compressed (limit ${START_LIMIT_KB} KB)`);
      if (kilobytes > START_LIMIT_KB)
        this.error('The start page has become too heavy: load more of it later.');
    },
  };
}
