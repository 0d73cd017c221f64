import { findChromium } from './chromium';
import { installDebianPackages } from './debianPackages';
import { buildWhenStale } from './localBuild';
import { runTool } from './steps';
import { buildForProduction } from './trialBuild';
import { installWebKit } from './webkit';

/** Installs Debian's Chromium if this process has the rights; otherwise explains what is missing. */
function requireChromium(): void {
  if (findChromium()) return;
  installDebianPackages('Chromium', ['chromium', 'fonts-noto-cjk']);
  if (findChromium()) return;
  console.error(
    'The tests need Chromium: install it (Debian: apt-get install chromium) or name it in the setting CHROMIUM.',
  );
  process.exit(1);
}

requireChromium();
installWebKit();
const checks = await Promise.all([
  runTool('tsc', ['--noEmit', '-p', '.']),
  runTool('biome', ['ci', '.']),
  runTool('tsx', ['scripts/checks.ts']),
  runTool('knip', ['--no-progress']),
]);
await Promise.all([buildWhenStale(), buildForProduction()]);
const tests = await runTool('vitest', ['run', ...process.argv.slice(2)]);
process.exit(Math.max(...checks, tests));
