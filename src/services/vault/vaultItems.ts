/*
 * Talks to the server about single items of the creative vault: it changes and deletes them, and
 * reads their usages, download data and rows. Requests to the vault's own paths pass through one
 * function that returns the reply's body or throws a `CreativeVaultMutationError`. Changes add a
 * notice to the membership account on success, and deletions add a repeat on top of that. Rows are
 * read with `selectById` instead, so their failures don't come as that error.
 */
import { asList, asRecord, type JsonRecord } from '@/lib/values';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { ApiError, refusalText, replyBody } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import type { CreativeVaultItem, MemoItemMetadata, VaultMemoPayload } from './model/vaultItem';
import { selectById } from './rows';

/** A change of a vault item that the server refused. */
export class CreativeVaultMutationError extends ApiError {
  override readonly name = 'CreativeVaultMutationError';

  constructor(
    /**
     * The server's text, which can be shown to the user. Empty if there was none, and `message` is a
     * generated one.
     */
    readonly detail: string,
    status: number,
    readonly code = '',
    body: JsonRecord = {},
  ) {
    // `code` stands after the spread, so it replaces a `code` of the body. Without a detail,
    // status 409 gives the message "creative_vault_409".
    super(detail || `creative_vault_${status}`, status, { ...body, code });
  }
}

/**
 * A 409 without a code counts as "in use" too; a 409 with another code doesn't.
 */
export const isMvMaterialInUseError = (error: unknown): boolean =>
  error instanceof CreativeVaultMutationError &&
  error.status === 409 &&
  (error.code === '' || error.code === 'MV_MATERIAL_IN_USE');

const itemPath = (kind: 'memo' | 'mv', id: string) => `/api/creative-vault/${kind}/${encodeURIComponent(id)}`;

async function send(path: string, init?: ApiRequestInit, isComplete = (_body: JsonRecord) => true) {
  const response = await bffFetch(path, init);
  const body = await replyBody(response);
  // A missing `ok` counts as success. Only an explicit `false` fails, and the error then carries a
  // successful status such as 200.
  if (response.ok && body.ok !== false && isComplete(body)) return body;
  // The code inside `detail` goes before the one beside it, and an empty one falls through to the
  // next.
  const code = asRecord(body.detail).code || body.code || '';
  throw new CreativeVaultMutationError(refusalText(body.detail), response.status, String(code), body);
}

/** Refreshes the shown vault capacity, since every change affects it. */
async function sendChange(path: string, init: ApiRequestInit): Promise<void> {
  await send(path, init);
  notifyMembershipAccountChanged();
}

export const putVaultMemo = (id: string, payload: VaultMemoPayload): Promise<void> =>
  sendChange(itemPath('memo', id), { method: 'PUT', json: payload });

/**
 * The repeat encloses the whole change, so `ignoreMissing` sees only the failure that is left at
 * the end. It's needed because a first DELETE may have worked although its answer was lost.
 */
const deleteItem = (path: string): Promise<void> =>
  repeatIfCut(() => sendChange(path, { method: 'DELETE' })).catch(ignoreMissing);

/** Deletes only the server's row; use `deleteDiaryEntry` to delete a memo completely. */
export const deleteVaultMemo = (id: string): Promise<void> => deleteItem(itemPath('memo', id));

export const deleteVaultMv = (id: string): Promise<void> => deleteItem(itemPath('mv', id));

export async function getMvUsages(id: string): Promise<{ canDelete: boolean; usages: unknown[] }> {
  const body = await send(`${itemPath('mv', id)}/usages`);
  // Only an explicit `false` forbids the deletion; a reply without the field allows it.
  return { canDelete: body.can_delete !== false, usages: asList(body.usages) };
}

export interface MvDownload {
  downloadUrl: string;
  fileName: string;
  mimeType: string;
}

export async function getMvDownload(id: string): Promise<MvDownload> {
  // Makes `send` reject a successful reply without a URL, which `String` would otherwise turn into
  // the text "undefined".
  const hasUrl = (body: JsonRecord) => typeof body.download_url === 'string';
  const body = await send(`${itemPath('mv', id)}/download`, undefined, hasUrl);
  return {
    downloadUrl: String(body.download_url),
    fileName: typeof body.file_name === 'string' ? body.file_name : `vesaro-mv-${id}.mp4`,
    mimeType: typeof body.mime_type === 'string' ? body.mime_type : 'video/mp4',
  };
}

export const getVaultItem = (id: string): Promise<CreativeVaultItem | null> =>
  selectById<CreativeVaultItem>('creative_vault_items', id);

export async function getVaultItemMetadata(id: string): Promise<MemoItemMetadata | null> {
  // Only the `metadata` column is asked for, so don't read other fields of this row, whatever its
  // type says.
  const row = await selectById<CreativeVaultItem>('creative_vault_items', id, 'metadata');
  return row?.metadata ?? null;
}
