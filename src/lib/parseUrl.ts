/** The URL, or null when the text isn't one. The built-in `URL.parse` is newer than the oldest web views. */
export function parseUrl(text: string, base?: string): URL | null {
  try {
    return new URL(text, base);
  } catch {
    return null;
  }
}
