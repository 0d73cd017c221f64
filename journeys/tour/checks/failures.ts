import type { Page } from 'playwright-core';
import { findRawTexts } from './texts';
import type { Traffic } from './traffic';

const BROWSER_ERROR = /Failed to fetch|\w+Error\b/;
const CRASH = /^uncaught error|^logged error: \[ErrorBoundary\]/;

/** What no failed call may lead to: a crash, and an error or a raw value in place of words for people. */
export async function findErrorsShown(
  page: Page,
  traffic: Traffic,
  earlier: string[] = [],
): Promise<string[]> {
  const browserErrors = await page.getByText(BROWSER_ERROR).allInnerTexts();
  return [
    ...[...earlier, ...traffic.takeFailures()].filter((failure) => CRASH.test(failure)),
    ...browserErrors,
    ...(await findRawTexts(page.mainFrame())),
  ];
}
