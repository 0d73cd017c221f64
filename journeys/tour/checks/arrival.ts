import type { Page } from 'playwright-core';

/** What a screen reader lacks to say which page has opened. Every stop comes from the page of an unknown address. */
export async function findSilentArrival(page: Page): Promise<string[]> {
  const isFocused = await page.evaluate(() => document.activeElement !== document.body);
  const isNamed = /^(?!页面不存在|頁面不存在|Page Not Found).+ · VESARO$/.test(await page.title());
  return [...(isFocused ? [] : ['the focus is lost']), ...(isNamed ? [] : ['no title of its own'])];
}
