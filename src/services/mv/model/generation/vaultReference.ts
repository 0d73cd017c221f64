export type VaultImageSource = 'generated' | 'uploaded';

/** Used instead of a URL for an image that was chosen from the vault. */
export const vaultReference = (sourceType: string, imageId: string): string =>
  `vault:${sourceType}:${imageId}`;

export function parseVaultReference(url: string): { sourceType: VaultImageSource; imageId: string } | null {
  const [, sourceType, imageId] = /^vault:(generated|uploaded):(.+)$/.exec(url) ?? [];
  return imageId ? { sourceType: sourceType as VaultImageSource, imageId } : null;
}
