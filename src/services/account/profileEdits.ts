import { withTimeout } from '@/lib/async/timeLimit';
import { BACKEND_ANON_KEY } from '@/platform/settings';
import { resolveBackendUrl } from '@/platform/urls';
import { renewAccessToken } from '@/services/api/accessTokens';
import { NotSignedInError, repeatIfCut } from '@/services/api/failures';
import { errorFromReply } from '@/services/api/replies';

/** Only the fields that have changed. */
export type ProfileEdits = Partial<Record<'display_name' | 'bio' | 'avatar_url' | 'cover_url', string>>;

const WRITE_LIMIT_MS = 15_000;

export async function writeProfileEdits(authId: string, token: string, edits: ProfileEdits): Promise<void> {
  const url = `${resolveBackendUrl()}/rest/v1/user_profiles?auth_id=eq.${encodeURIComponent(authId)}`;
  const headers = { 'Content-Type': 'application/json', apikey: BACKEND_ANON_KEY, Prefer: 'return=minimal' };
  const request = { method: 'PATCH', body: JSON.stringify(edits) };
  const send = (accessToken: string) =>
    withTimeout(WRITE_LIMIT_MS, null, (signal) =>
      repeatIfCut(() =>
        fetch(url, { ...request, headers: { ...headers, Authorization: `Bearer ${accessToken}` }, signal }),
      ),
    );

  let response = await send(token);
  if (response.status === 401) {
    // The token has expired while the phone was asleep.
    const renewed = await renewAccessToken(authId);
    if (!renewed) throw new NotSignedInError();
    response = await send(renewed);
  }
  if (!response.ok) throw await errorFromReply(response, '');
}
