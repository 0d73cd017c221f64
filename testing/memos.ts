import type { VaultMemoPayload } from '@/services/vault/model/vaultItem';
import { putVaultMemo } from '@/services/vault/vaultItems';

/** A plain-coloured image as a data URL. */
export function solidImage(color: string, width = 8, height = width): string {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = Object.assign(canvas.getContext('2d')!, { fillStyle: color });
  context.fillRect(0, 0, width, height);
  return canvas.toDataURL();
}

/** Stores a memo only on the server, as another device of the signed-in user would. Resolves to its id. */
export async function uploadMemo(memo: Partial<VaultMemoPayload> = {}): Promise<string> {
  const id = crypto.randomUUID();
  await putVaultMemo(id, {
    module: 'diary',
    title: null,
    body: null,
    image_url: null,
    metadata: {},
    ...memo,
  });
  return id;
}
