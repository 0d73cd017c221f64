import type { Page, Request } from 'playwright-core';

/** The page itself cancels a request with this error, when it is left or no longer needs the answer. */
const ABORTED = 'net::ERR_ABORTED';

const describe = (request: Request): string => `${request.method()} ${new URL(request.url()).pathname}`;

export type Traffic = ReturnType<typeof watchTraffic>;

/** Records failed calls, logged errors and crashes in the page and its frames. */
export function watchTraffic(page: Page) {
  const failures: string[] = [];
  const pending = new Set<Request>();
  let requestCount = 0;

  // A page load cancels the running requests of the former document. That may log errors, and Chromium
  // doesn't always report the end of such a request.
  let isLeaving = false;
  const recordError = (text: string) => isLeaving || failures.push(text);
  page.on('framenavigated', (frame) => {
    // This event also reports route changes, which cancel nothing.
    if (frame !== page.mainFrame() || !isLeaving) return;
    isLeaving = false;
    pending.clear();
  });

  page.on('pageerror', (error) => recordError(`uncaught error: ${error.message}`));
  page.on('console', (message) => {
    // Errors of an error boundary or the security policy are only logged. Failed calls are recorded below.
    const isFailedCall = message.text().startsWith('Failed to load resource');
    if (message.type() === 'error' && !isFailedCall) recordError(`logged error: ${message.text()}`);
  });
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) isLeaving = true;
    // Media elements may keep their requests open indefinitely.
    if (request.resourceType() === 'media') return;
    pending.add(request);
    requestCount += 1;
  });
  page.on('response', (response) => {
    // Chromium never reports the end of a response whose body the page doesn't read.
    pending.delete(response.request());
    if (response.status() >= 400) {
      failures.push(`failed call: ${describe(response.request())} ${response.status()}`);
    }
  });
  page.on('requestfailed', (request) => {
    pending.delete(request);
    const reason = request.failure()?.errorText;
    if (reason !== ABORTED) failures.push(`failed call: ${describe(request)} ${reason}`);
  });
  page.on('framedetached', (frame) => {
    for (const request of pending) if (request.frame() === frame) pending.delete(request);
  });

  return {
    /** The failures since the last call. */
    takeFailures: (): string[] => failures.splice(0),

    /** Waits until every request is answered and rendering the answers has started no further one. */
    async untilQuiet(): Promise<void> {
      let countBefore: number;
      let wasPending: boolean;
      do {
        countBefore = requestCount;
        wasPending = pending.size > 0;
        await page.evaluate(untilPainted);
      } while (wasPending || pending.size > 0 || requestCount > countBefore);
    },
  };
}

/** Runs in the page. React may need a frame to render an answer, and another one to run its effects. */
async function untilPainted(): Promise<void> {
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
}
