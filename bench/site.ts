import { gzipSync } from 'node:zlib';
import { build, type Rolldown } from 'vite';

export const SITE_DIR = '.cache/bench-site';

/** Compressed kilobytes. */
export interface ScriptWeight {
  own: number;
  three: number;
  waveform: number;
}

function ownerOf(moduleId: string): keyof ScriptWeight {
  if (moduleId.includes('node_modules/three/')) return 'three';
  return moduleId.includes('node_modules/wavesurfer.js/') ? 'waveform' : 'own';
}

/**
 * Builds the app, and returns a function that measures the compressed size of the scripts among the given URL
 * paths.
 */
export async function buildSite(): Promise<(paths: string[]) => ScriptWeight> {
  const { output } = (await build({
    mode: 'local-services',
    logLevel: 'warn',
    build: { outDir: SITE_DIR, emptyOutDir: true },
  })) as Rolldown.RolldownOutput;

  return (paths) => {
    const weight = { own: 0, three: 0, waveform: 0 };
    for (const chunk of output) {
      if (chunk.type !== 'chunk' || !paths.includes(`/${chunk.fileName}`)) continue;
      // A library may share a chunk with the page that uses it, so the compressed size is split between them.
      const kilobytes = gzipSync(chunk.code).length / 1024;
      const modules = Object.entries(chunk.modules);
      const length = modules.reduce((sum, [, { renderedLength }]) => sum + renderedLength, 0) || 1;
      for (const [id, { renderedLength }] of modules)
        weight[ownerOf(id)] += (kilobytes * renderedLength) / length;
    }
    return weight;
  };
}
