import type { TFunction } from 'i18next';
import {
  IMAGE_PROVIDER_EXHAUSTED,
  REFERENCE_MISSING,
  REMOVAL_IMPOSSIBLE,
} from '@/services/media/model/imageBatch';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { EXPIRED, INTERRUPTED } from '../model/imageResults';

export const TIMED_OUT = 'timed_out';
/** The page has stopped waiting, but the batch is still being processed. */
export const QUEUED = 'queued';
export const UNANSWERED = 'unanswered';

/** The message for a run's `failure`: one of the codes above, or one of the service's. */
export function imageFailureText(code: string, t: TFunction<'developImage'>): string {
  switch (code) {
    case TIMED_OUT:
      return t('err_timeout');
    case QUEUED:
      return t('err_queued');
    case UNANSWERED:
      return t('err_unanswered');
    case INTERRUPTED:
      return t('result_interrupted');
    case EXPIRED:
      return t('err_expired');
    case REFERENCE_MISSING:
      return t('err_reference_missing');
    case REMOVAL_IMPOSSIBLE:
      return t('err_removal_impossible');
    case IMAGE_PROVIDER_EXHAUSTED:
      return t('err_provider_exhausted');
    default:
      return friendlyErrorMessage(code, t('err_generic'));
  }
}
