import type { Page } from 'playwright-core';
import { findRawTexts } from './texts';
import type { Traffic } from './traffic';

const BROWSER_ERROR = /Failed to fetch|\w+Error\b/;
const CRASH = /^uncaught error|^logged error: \[ErrorBoundary\]/;

/** What no failed call may cause: a crash, or an error or raw value instead of a readable text. */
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
