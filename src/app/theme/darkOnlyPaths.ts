/** Pages that are designed for a dark background and have no light theme. */
const DARK_ONLY_PATHS = new Set([
  '/discover-v2',
  '/music-mv',
  '/music-journey',
  '/profile',
  '/mbti-test',
  '/mbti-result',
  '/mbti-chat',
  '/simulator',
  '/bazi-detail',
  '/玄学/bazi-detail',
  '/bazi-chat',
  '/music-studio',
  '/vesaro-music',
  '/cover-music',
  '/audio-lab',
  '/stem-mixer',
  '/beat-catcher',
  '/develop-image',
  '/cover-studio',
  '/archive',
  '/publish-work',
  '/task-center',
  '/desktop-pet',
  // The pages below these two are dark as well.
  '/memo',
  '/ai-mv-video',
]);

const DARK_ONLY_PATH_PREFIXES = ['/discover-v2/', '/music-mv/', '/memo/', '/ai-mv-video/'];

/** After a page load the browser returns the path percent-encoded, after a navigation as plain text. */
function plainPath(path: string): string {
  try {
    return decodeURI(path);
  } catch {
    return path;
  }
}

export function isDarkOnlyPath(path: string): boolean {
  const plain = plainPath(path);
  const trimmed = plain.length > 1 ? plain.replace(/\/+$/, '') : plain;
  return DARK_ONLY_PATHS.has(trimmed) || DARK_ONLY_PATH_PREFIXES.some((prefix) => trimmed.startsWith(prefix));
}
