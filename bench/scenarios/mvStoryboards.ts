/*
 * Reports the largest number of proxied images that were loading at the same moment, taken from
 * the page's resource timings.
 */
import { mvProjectWithStoryboards } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

/** Long enough for 24 storyboards. */
const SONG_SECONDS = 240;

/** Runs in the page. */
function mostImageLoadsAtOnce(): number {
  const loads = performance.getEntriesByType('resource').filter(({ name }) => name.includes('image-proxy'));
  // With no loads, `Math.max` would give -Infinity, which is within any budget.
  if (loads.length === 0) throw new Error('loads no image through the proxy');
  const runningAt = (time: number) =>
    loads.filter(({ startTime, duration }) => startTime <= time && time < startTime + duration).length;
  // The overlap grows only when a load starts, so checking the start times finds the peak. Loads
  // at 0–10, 5–15 and 10–20 ms give 2, because the end is exclusive.
  return Math.max(...loads.map(({ startTime }) => runningAt(startTime)));
}

export default {
  async path(world, account) {
    const { projectId } = await mvProjectWithStoryboards(world, account, { songSeconds: SONG_SECONDS });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-shot-card',
  scriptBudgetKb: 160,
  async animate(page, report) {
    report({
      name: 'proxied image loads at once',
      value: await page.evaluate(mostImageLoadsAtOnce),
      budget: 4,
    });
  },
} satisfies Scenario;
