/** Holds the place of the player's views, which aren't built yet. */
export function GlobalMusicPlayer() {
  return null;
}
