/** The pages that are drawn for the night sky and show no light theme. */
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
  // These two are dark by the pages below them, too.
  '/memo',
  '/ai-mv-video',
]);

const DARK_ONLY_PATH_PREFIXES = ['/discover-v2/', '/music-mv/', '/memo/', '/ai-mv-video/'];

/** The browser gives the path escaped when the page was loaded there, and plain after a navigation. */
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
