import { ChangedElsewhereError } from '@/lib/state/recordSaver';
import { errorStatus } from '@/services/api/replies';
import { orderFailureMessage } from '@/services/membership/errors';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

export type MvTextKey = TextKey<'aiMvVideo'>;

export const mvText = (key: MvTextKey, values?: Record<string, string | number>): string =>
  i18next.t(key, { ...values, ns: 'aiMvVideo' });

/**
 * The message for a membership refusal, or else the action's own text. The server's words are never shown. Empty if
 * another device's changes have stopped the action, because a tip or a question says that.
 */
export const failureText = (error: unknown, fallbackKey: MvTextKey): string =>
  error instanceof ChangedElsewhereError ? '' : orderFailureMessage(error, mvText(fallbackKey));

/** Whether a project was deleted elsewhere. */
export const isProjectGone = (error: unknown): boolean => errorStatus(error) === 404;

/** For reads and saves of a project. */
export const projectFailureText = (error: unknown, fallbackKey: MvTextKey): string =>
  isProjectGone(error) ? mvText('project_gone') : failureText(error, fallbackKey);
