/*
 * Decides by the type of a work how it opens: by navigation, in a sheet or not at all. The sheet
 * is returned as an element along with the function that opens it.
 */
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { PlaylistWorkSheet } from '@/features/works/PlaylistWorkSheet';
import type { WorkAuthor } from '@/features/works/profileWorkToTrack';
import { workDetailPath, workRouteState } from '@/features/works/workRoutes';
import type { ProfileWork } from '@/services/works/profileWorks';

/**
 * Opens images and MVs on their own pages, and playlists in `playlistSheet`, which the page has to render.
 */
export function useWorkOpener(
  getAuthor: (work: ProfileWork) => WorkAuthor,
  onFavoriteChange: (playlist: ProfileWork, isFavorite: boolean) => void,
) {
  const navigate = useNavigate();
  // Doubles as the open state of the sheet: null means closed.
  const [sheetWork, setSheetWork] = useState<ProfileWork | null>(null);

  function openWork(work: ProfileWork): void {
    // Works of other types, such as music, are ignored here, so the page has to handle them
    // itself.
    if (work.work_type === 'playlist') setSheetWork(work);
    if (work.work_type === 'image' || work.work_type === 'mv') {
      // The work and its author travel in the route state, and the author is looked up only at
      // this moment.
      navigate(workDetailPath(work), { state: workRouteState(work, getAuthor(work)) });
    }
  }

  const playlistSheet = sheetWork && (
    <PlaylistWorkSheet
      work={sheetWork}
      onFavoriteChange={(isFavorite) => onFavoriteChange(sheetWork, isFavorite)}
      onClose={() => setSheetWork(null)}
    />
  );
  return { openWork, playlistSheet };
}
