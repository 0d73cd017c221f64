import { isRecord } from '@/lib/values';
import { fetchAfterConsent } from './consentBarrier';

/**
 * How the backend client asks for tokens. It signs the user out when a renewal is refused, which two things
 * must not cause:
 *
 * - A phone whose clock is ahead. New tokens come with the time at which they end by the services' clock, and the
 *   client would take each for expired and renew it without end, until that is refused. Without that time it
 *   counts their lifetime by the phone's own clock.
 * - An answer that says nothing about the sign-in: too many calls, or the log-in page of a hotel's network. The
 *   client tries again later when it takes it for a server that is down.
 */
export const signInFetch: typeof fetch = async (...request) => {
  const reply = await fetchAfterConsent(...request);
  const url = String(request[0]);
  if (!url.includes('/auth/v1/')) return reply;

  const answer: unknown = await reply
    .clone()
    .json()
    .catch(() => null);
  if (reply.ok) {
    if (!isRecord(answer) || !answer.expires_in) return reply;
    const { expires_at: _servicesTime, ...tokens } = answer;
    return new Response(JSON.stringify(tokens), reply);
  }
  const isRefusal = isRecord(answer) && reply.status !== 429;
  return isRefusal || !url.includes('grant_type=refresh_token') ? reply : new Response(null, { status: 503 });
};
