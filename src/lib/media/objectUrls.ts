import { wait } from '../async/timeLimit';

/** Keeps track of the object URLs that are created through it, to revoke them all with one call. */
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
 * Creating an object URL blocks the page for a moment. A list reads its images from the device all at once,
 * so await this before creating each URL: it runs them in separate tasks, and the list can scroll in between.
 */
export function objectUrlTurn(): Promise<void> {
  lastTurn = lastTurn.then(() => wait(0));
  return lastTurn;
}

export async function objectUrlInTurn(blob: Blob): Promise<string> {
  await objectUrlTurn();
  return URL.createObjectURL(blob);
}
