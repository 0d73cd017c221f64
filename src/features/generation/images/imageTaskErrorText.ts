/*
 * Turns whatever an image task threw into a text for the user and, for a membership refusal, its
 * code. Timeouts and an exhausted provider are tested first, since they have their own texts; the
 * rest goes to `friendlyErrorMessage` with a generic fallback.
 */
import type { TFunction } from 'i18next';
import { isTimeout } from '@/lib/async/timeLimit';
import { IMAGE_PROVIDER_EXHAUSTED } from '@/services/media/model/imageBatch';
import { friendlyErrorMessage, parseMembershipError } from '@/services/membership/errors';

export interface ImageTaskFailure {
  /** The membership refusal, else empty. */
  code: string;
  text: string;
}

export function imageTaskErrorText(error: unknown, t: TFunction<'developImage'>): ImageTaskFailure {
  if (isTimeout(error)) return { code: '', text: t('err_timeout') };
  if (error instanceof Error && error.message === IMAGE_PROVIDER_EXHAUSTED) {
    return { code: '', text: t('err_provider_exhausted') };
  }
  return {
    code: parseMembershipError(error)?.code ?? '',
    text: friendlyErrorMessage(error, t('err_generic')),
  };
}
