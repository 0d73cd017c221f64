import { wait } from '../async/timeLimit';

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

/** For a URL that may or may not be an object URL. */
export function releaseUrl(url: string | null | undefined): void {
  if (url?.startsWith('blob:')) URL.revokeObjectURL(url);
}

let lastTurn = Promise.resolve();

/**
 * Each object URL stops the page for a moment. A list's images come from the device all at once, so whoever
 * makes their URLs waits here for a task of its own, and scrolling goes on in between.
 */
export function objectUrlTurn(): Promise<void> {
  lastTurn = lastTurn.then(() => wait(0));
  return lastTurn;
}

export async function objectUrlInTurn(blob: Blob): Promise<string> {
  await objectUrlTurn();
  return URL.createObjectURL(blob);
}
