/** Owns object URLs: whoever makes them through an owner revokes them all with one call. */
export function objectUrlOwner() {
  const urls = new Set<string>();
  return {
    create(blob: Blob): string {
      const url = URL.createObjectURL(blob);
      urls.add(url);
      return url;
    },
    revoke(url: string): void {
      if (urls.delete(url)) URL.revokeObjectURL(url);
    },
    revokeAll(): void {
      for (const url of urls) URL.revokeObjectURL(url);
      urls.clear();
    },
  };
}

export type ObjectUrlOwner = ReturnType<typeof objectUrlOwner>;
