import { PlaylistDetailSheet } from '@/player/sheets/PlaylistDetailSheet/PlaylistDetailSheet';
import type { ProfileWork } from '@/services/works/profileWorks';

export interface PlaylistWorkSheetProps {
  work: ProfileWork;
  onClose: () => void;
  onFavoriteChange?: (favorited: boolean, count: number) => void;
}

/** The sheet for a playlist work. Open while it is mounted. */
export function PlaylistWorkSheet({ work, ...sheet }: PlaylistWorkSheetProps) {
  return <PlaylistDetailSheet source={{ kind: 'work', work }} {...sheet} />;
}
