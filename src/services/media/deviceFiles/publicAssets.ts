import { loadImageElement } from '@/lib/canvas/imageCanvas';

/**
 * Files that are shipped in the app's web root. Hosts serve that root under different paths, so each file has
 * several possible URLs.
 */
export function publicAssetCandidates(path: string): string[] {
  const name = path.replace(/^\/+/, '');
  return [...new Set([`${import.meta.env.BASE_URL}${name}`, `/${name}`, `/web/${name}`, name])];
}

export async function fetchPublicJson<Content = unknown>(path: string): Promise<Content> {
  let failure: unknown;
  for (const url of publicAssetCandidates(path)) {
    try {
      const response = await fetch(url);
      if (!response.ok) throw new Error(`asset_fetch_${response.status}`);
      return await response.json();
    } catch (error) {
      failure = error;
    }
  }
  throw failure ?? new Error('asset_fetch_failed');
}

export async function loadPublicImage(path: string): Promise<HTMLImageElement> {
  const failure = `asset_image_load_failed:${path}`;
  for (const url of publicAssetCandidates(path)) {
    const image = await loadImageElement(url, failure).catch(() => null);
    if (image) return image;
  }
  throw new Error(failure);
}

/** For an `<img>` or a style, which can't try several URLs. */
export const publicAssetUrl = (path: string): string => publicAssetCandidates(path)[0] ?? path;
