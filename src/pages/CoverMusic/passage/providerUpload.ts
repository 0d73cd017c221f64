import type { ToolSource } from '@/features/generation/passageForm';
import { failureOf } from '@/services/api/failures';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { authorizedApiFetch, readApiBody } from '@/services/music/audioTools';
import { type CoverTextKey, coverText } from '../labels';

/** Its message is ready for the user. */
class UploadRefusal extends Error {}

/** Hands the song to the music provider and returns the ID by which a job names it. */
export async function uploadToProvider(source: ToolSource, failure: CoverTextKey): Promise<unknown> {
  const form = new FormData();
  form.append('purpose', 'audio');
  if (source.vaultItemId) form.append('source_vault_item_id', source.vaultItemId);
  else form.append('source_url', source.url);

  const response = await authorizedApiFetch('/api/mureka/files/upload', { method: 'POST', body: form });
  const body = await readApiBody(response);
  if (response.ok && body.ok === true && body.id) return body.id;
  throw new UploadRefusal(friendlyErrorMessage(body.detail, coverText(failure)));
}

/** The text for any failure of a tool; never a raw server message. */
export function toolFailureText(error: unknown, fallback: CoverTextKey): string {
  if (error instanceof UploadRefusal) return error.message;
  if (failureOf(error).kind === 'signedOut') return coverText('error_no_auth');
  return friendlyErrorMessage(error, coverText(fallback));
}
