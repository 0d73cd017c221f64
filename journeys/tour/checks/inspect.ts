import type { Page } from 'playwright-core';
import { findCoveredByPlayer } from './covered';
import { findUnnamedControls } from './names';
import { findRawTexts } from './texts';
import type { Traffic } from './traffic';
import { findTooWide } from './width';

const MAX_LOOKS = 3;

/** Runs in the page. Elements that slide in would otherwise be measured on their way. */
function finishTransitions(): void {
  for (const animation of document.getAnimations()) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish();
  }
}

async function look(page: Page, traffic: Traffic): Promise<string[]> {
  await traffic.untilQuiet();
  const flaws: string[] = [];
  for (const frame of page.frames()) {
    await frame.evaluate(finishTransitions);
    for (const find of [findRawTexts, findTooWide, findCoveredByPlayer]) flaws.push(...(await find(frame)));
  }
  return [...flaws, ...(await findUnnamedControls(page))];
}

/**
 * Everything that is wrong with the page and its frames once they have finished loading, one line for each
 * flaw.
 */
export async function inspect(page: Page, traffic: Traffic): Promise<string[]> {
  let flaws = await look(page, traffic);
  // Elements may still be moving or loading, so only flaws that remain count.
  for (let looks = 1; looks < MAX_LOOKS && flaws.length > 0; looks++) {
    const later = await look(page, traffic);
    flaws = flaws.filter((flaw) => later.includes(flaw));
  }
  return [...new Set([...flaws, ...traffic.takeFailures()])];
}
