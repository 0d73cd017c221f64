import type { JsonRecord } from '@/lib/values';
import { isUndecided } from '@/services/api/failures';
import { ApiError } from '@/services/api/replies';
import { parseMembershipError } from '@/services/membership/errors';
import { toText } from '@/services/mv/model/fields';
import { IMAGE_LOCATION_FIELDS } from '@/services/mv/model/generation/generatedImage';
import type { MvScript } from '@/services/mv/model/generation/script';
import { markBusy } from '../../store/busyIds';
import { scopedRequest } from '../../store/scopedRequest';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import type { ShownScript } from '../shownScripts';
import { sendScriptRequest, stillInputProblem } from './scriptRequest';

const IMAGE_FIELDS = [
  ...IMAGE_LOCATION_FIELDS,
  'vault_item_id',
  'image_model',
  'image_trace_id',
  'image_prompt',
];

function imageFieldsOf(reply: JsonRecord): Partial<MvScript> {
  const source: JsonRecord = { ...reply, image_prompt: reply.image_prompt || reply.prompt };
  return Object.fromEntries(
    IMAGE_FIELDS.map((field) => [field, toText(source[field])]).filter(([, text]) => text),
  );
}

export async function retryScriptImage(workspace: Workspace, script: ShownScript): Promise<void> {
  const state = workspace.get();
  if (state.retryingScriptIds.includes(script.id)) return;
  const problem = stillInputProblem(state);
  workspace.set({ scriptError: problem ? mvText(problem) : '' });
  if (problem) return;

  const change = (changes: Partial<MvScript>) =>
    workspace.set(({ generatedScripts }) => ({
      generatedScripts: generatedScripts.map((held) =>
        held.id === script.id ? { ...held, ...changes } : held,
      ),
    }));
  // A new set of scripts has the same ids.
  const isSameSet = workspace.tokens.scriptRequest.watch();

  await scopedRequest(workspace, {
    onSettled: markBusy(workspace, 'retryingScriptIds', script.id),
    send: () => sendScriptRequest(state, 'retry-image', { script }, script.id),
    onSuccess(reply) {
      const image = imageFieldsOf(reply);
      if (!image.image_url && !script.image_url) throw new Error('The reply holds no image.');
      if (isSameSet()) change({ ...image, image_status: 'ready', image_error: '', image_error_code: '' });
    },
    onFailure(error) {
      if (!isSameSet()) return;
      // The server may still be generating the image: the project poll then fetches it.
      if (isUndecided(error)) return change({ image_status: 'pending' });
      change({
        image_status: 'failed',
        image_error: failureText(error, 'err_script_image_retry_failed'),
        image_error_code: parseMembershipError(error instanceof ApiError ? error.body : error)?.code ?? '',
      });
    },
  });
}
