import { type SpawnSyncOptions, spawnSync } from 'node:child_process';
import { findChromium } from './chromium';
import { buildWhenStale } from './localBuild';
import { runTool } from './steps';
import { buildForProduction } from './trialBuild';

/** Installs Debian's Chromium if this process has the rights; otherwise explains what is missing. */
function requireChromium(): void {
  if (findChromium()) return;
  const mayInstall = process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0;
  if (mayInstall) {
    console.info('Installing Chromium …');
    const options: SpawnSyncOptions = {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    };
    spawnSync('apt-get', ['update', '-qq'], options);
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], options);
  }
  if (findChromium()) return;
  console.error(
    'The tests need Chromium: install it (Debian: apt-get install chromium) or name it in the setting CHROMIUM.',
  );
  process.exit(1);
}

requireChromium();
const checks = await Promise.all([
  runTool('tsc', ['--noEmit', '-p', '.']),
  runTool('biome', ['ci', '.']),
  runTool('tsx', ['scripts/checks.ts']),
  runTool('knip', ['--no-progress']),
]);
await Promise.all([buildWhenStale(), buildForProduction()]);
const tests = await runTool('vitest', ['run', ...process.argv.slice(2)]);
process.exit(Math.max(...checks, tests));
