import { requestLimitMs } from '@/lib/async/requestLimit';
import { withTimeout } from '@/lib/async/timeLimit';

/**
 * The backend clients must not send anything before the user has accepted the privacy policy, yet they
 * request a new token as soon as they are created. Their requests wait here until the gate opens.
 */
let open: () => void = () => {};
const opened = new Promise<void>((resolve) => {
  open = resolve;
});

export const openConsentBarrier = (): void => open();

export async function fetchAfterConsent(
  input: RequestInfo | URL,
  init?: RequestInit,
  limitMs = requestLimitMs(init?.body),
): Promise<Response> {
  await opened;
  // With its cache, the browser would hold a read back while an equal one is unanswered.
  return withTimeout(limitMs, init?.signal, (signal) => fetch(input, { cache: 'no-store', ...init, signal }));
}
