import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { LOCAL_SITE_DIR } from '../cloud/origin';
import { requireTool, root } from './steps';

const SOURCES = [
  'index.html',
  'vite.config.ts',
  'package-lock.json',
  'build',
  'src',
  'standalone',
  'public',
  'cloud/auth/anonKey.ts',
  'cloud/origin.ts',
];

function newestChange(path: string): number {
  const stats = statSync(path, { throwIfNoEntry: false });
  if (!stats) return 0;
  if (!stats.isDirectory()) return stats.mtimeMs;
  return Math.max(stats.mtimeMs, ...readdirSync(path).map((name) => newestChange(join(path, name))));
}

/** Builds the app for the local services if its sources have changed since the last build. */
export async function buildWhenStale(): Promise<void> {
  const builtAt = statSync(join(root, LOCAL_SITE_DIR, 'index.html'), { throwIfNoEntry: false })?.mtimeMs ?? 0;
  if (SOURCES.every((source) => newestChange(join(root, source)) <= builtAt)) return;
  const outDir = ['--outDir', LOCAL_SITE_DIR, '--emptyOutDir'];
  await requireTool('vite', ['build', '--mode', 'local-services', '--logLevel', 'warn', ...outDir]);
}
