import type { Page } from 'playwright-core';
import { findUnnamedControls } from './names';
import { findRawTexts } from './texts';
import type { Traffic } from './traffic';
import { findTooWide } from './width';

/** Runs in the page. What slides in would otherwise be measured on its way. */
function finishTransitions(): void {
  for (const animation of document.getAnimations()) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish();
  }
}

/** Everything that is wrong with the page and its frames once it has come to rest, a line for each flaw. */
export async function inspect(page: Page, traffic: Traffic): Promise<string[]> {
  await traffic.untilQuiet();
  const flaws: string[] = [];
  for (const frame of page.frames()) {
    await frame.evaluate(finishTransitions);
    flaws.push(...(await findRawTexts(frame)), ...(await findTooWide(frame)));
  }
  flaws.push(...(await findUnnamedControls(page)), ...traffic.takeFailures());
  return [...new Set(flaws)];
}
