import { asRecord, type JsonRecord } from '@/lib/values';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { replyBody } from '@/services/api/replies';

type Counts = Record<string, number | string | null | undefined>;

export interface AccountDeletionPreview {
  /** The numbers of records that stay on the platform, by the server's name for their kind. */
  retained?: Counts;
  deleted?: Counts;
  blockers?: Pick<Partial<Counts>, 'circles' | 'open_orders' | 'active_transactions'>;
}

export class AccountDeletionApiError extends Error {
  override readonly name = 'AccountDeletionApiError';

  constructor(
    readonly code: string,
    readonly status: number,
  ) {
    super(code);
  }
}

async function accountDeletionRequest(
  path: string,
  init?: ApiRequestInit,
  fallbackCode = 'account_deletion_failed',
): Promise<JsonRecord> {
  const response = await bffFetch(path, init);
  const body = await replyBody(response);
  if (response.ok && body.ok !== false) return body;
  const code = asRecord(body.detail).code || body.code || fallbackCode;
  throw new AccountDeletionApiError(String(code), response.status);
}

export async function fetchAccountDeletionPreview(): Promise<AccountDeletionPreview | undefined> {
  const path = '/api/account-deletion/preview';
  const { data } = await accountDeletionRequest(path, undefined, 'account_deletion_preview_failed');
  return data as AccountDeletionPreview | undefined;
}

/** Returns the one-time grant that the deletion needs. */
export const verifyAccountDeletionPassword = async (password: string): Promise<unknown> =>
  (await accountDeletionRequest('/api/account-deletion/verify-password', { json: { password } }))
    .deletion_grant;

export const submitAccountDeletion = async (grant: unknown): Promise<unknown> =>
  (await accountDeletionRequest('/api/account-deletion/submit', { json: { deletion_grant: grant } })).data;

export const sumCounts = (counts: Counts | undefined): number =>
  Object.values(counts ?? {}).reduce<number>((sum, count) => sum + (Number(count) || 0), 0);

/** The error code of the first reason that prevents the deletion. */
export function deletionBlocker({ blockers }: AccountDeletionPreview): string | null {
  if (Number(blockers?.circles) > 0) return 'circle_transfer_required';
  if (Number(blockers?.open_orders) > 0) return 'open_order';
  return Number(blockers?.active_transactions) > 0 ? 'active_transaction' : null;
}
