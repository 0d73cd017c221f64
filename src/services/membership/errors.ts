import { isTimeout } from '@/lib/async/timeLimit';
import { asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { UnreadableFileError } from '@/services/api/failures';
import { ApiError } from '@/services/api/replies';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

/** The server's refusals of paid actions, and their texts in the `membershipStore` namespace. */
const messageKeys = {
  MEMBERSHIP_POINTS_INSUFFICIENT: 'err_points_insufficient_short',
  MEMBERSHIP_GRID_INSUFFICIENT: 'err_grid_insufficient',
  MEMBERSHIP_GENERATION_QUOTA_INSUFFICIENT: 'err_generation_quota_insufficient',
  MEMBERSHIP_ACCOUNT_FROZEN: 'err_account_frozen',
  MEMBERSHIP_RULE_DISABLED: 'err_rule_disabled',
  MEMBERSHIP_TRANSACTION_CONFLICT: 'err_transaction_conflict',
  MEMBERSHIP_VAULT_ITEM_INVALID: 'err_vault_item_invalid',
  MEMBERSHIP_SONG_UNAVAILABLE: 'err_song_unavailable',
} as const;

export type MembershipErrorCode = keyof typeof messageKeys;
export const MEMBERSHIP_ERROR_CODES = Object.keys(messageKeys) as MembershipErrorCode[];

export interface MembershipError {
  code: MembershipErrorCode;
  message: string;
  required?: number;
  available?: number;
  actionKey?: string;
}

export const isMembershipErrorCode = (value: unknown): value is MembershipErrorCode =>
  typeof value === 'string' && Object.hasOwn(messageKeys, value);

const numberIn = (text: string, name: string): number | undefined =>
  finiteNumber(new RegExp(`${name} *[=:] *(\\d+(?:\\.\\d+)?)`, 'i').exec(text)?.[1]) ?? undefined;

function fromRecord(body: JsonRecord): MembershipError | null {
  const code = body.code || body.error_code;
  if (!isMembershipErrorCode(code)) return null;
  return {
    code,
    message: asText(typeof body.message === 'string' ? body.message : body.error_message),
    required: finiteNumber(body.required) ?? undefined,
    available: finiteNumber(body.available) ?? undefined,
    actionKey: asText(body.action_key) || undefined,
  };
}

function fromText(text: string): MembershipError | null {
  const code = text.match(/\bMEMBERSHIP_[A-Z_]+\b/g)?.find(isMembershipErrorCode);
  if (!code) return null;
  return {
    code,
    message: text,
    required: numberIn(text, 'required'),
    available: numberIn(text, 'available'),
  };
}

/** Finds the refusal in an error, a text or a reply body, at the top or inside `detail`, `error` or `body`. */
export function parseMembershipError(error: unknown): MembershipError | null {
  const { body, detail, error: inner } = asRecord(error);
  const bodies = [error, detail, inner, body, asRecord(body).detail].filter(isRecord);
  for (const body of bodies) {
    const found = fromRecord(body);
    if (found) return found;
  }
  let texts: unknown[] = bodies.flatMap((body) => [body.code, body.message, body.error_message, body.detail]);
  if (typeof error === 'string') texts = [error];
  if (error instanceof Error) texts = [error.message];
  for (const text of texts) {
    const found = typeof text === 'string' ? fromText(text) : null;
    if (found) return found;
  }
  return null;
}

export const isGridCapacityError = (error: unknown): boolean =>
  parseMembershipError(error)?.code === 'MEMBERSHIP_GRID_INSUFFICIENT';

/** The refusal's message, or nothing for any other error. */
function membershipErrorMessage(
  error: unknown,
  translate: (key: TextKey<'membershipStore'>) => string,
): string | undefined {
  const found = parseMembershipError(error);
  return found ? translate(messageKeys[found.code]) : undefined;
}

/** A text for the user: the refusal's message, that the connection was lost, or the fallback; never a server's text. */
export function friendlyErrorMessage(error: unknown, fallback: string): string {
  const translate = (key: TextKey<'membershipStore'>) => i18next.t(key, { ns: 'membershipStore' });
  const message = membershipErrorMessage(error, translate);
  if (message) return message;
  if (error instanceof TypeError || error instanceof UnreadableFileError || isTimeout(error)) {
    return errorText(error, fallback);
  }
  // Some callers have already replaced the refusal by its message.
  const told = error instanceof Error ? error.message : asText(error);
  return Object.values(messageKeys).some((key) => translate(key) === told) ? told : fallback;
}

/** For an order that was accepted and then failed, whose points or free uses have been returned. */
export const withReturnedPrice = (failure: string, price: 'points' | 'uses'): string =>
  `${failure.replace(/[.。]$/, '')} · ${i18next.t(`${price}_returned`, { ns: 'membershipStore' })}`;

/** The failure's text, and that the points are back if the service accepted the order and then failed to carry it out. */
export function orderFailureMessage(error: unknown, fallback: string): string {
  const text = friendlyErrorMessage(error, fallback);
  const detail = error instanceof ApiError ? asRecord(error.body.detail) : {};
  return Number(detail.returned_points) > 0 ? withReturnedPrice(text, 'points') : text;
}
