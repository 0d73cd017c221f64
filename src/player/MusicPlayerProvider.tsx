import type { ReactNode } from 'react';

/** Holds the place of the music player, which isn't built yet: its contexts keep their inert defaults. */
export function MusicPlayerProvider({ children }: { children: ReactNode }) {
  return children;
}
