/*
 * Shows the queue as a page of the full screen and, for the track whose details are asked for, a
 * lazily loaded song sheet on top. `ListPage` holds that track; closing the sheet sets it back to
 * null, which unmounts `TrackDetail` and cleans up the class on the body.
 */
import { useLayoutEffect, useState } from 'react';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { resolveAvatarUrl } from '@/services/api/storageUrls';
import { songDetailFromTrack } from '../../model/songDetail';
import type { Track } from '../../model/track';
import { QueueList } from '../Queue/QueueList';
import { usePlayerView } from '../viewContext';

/** Raises the song sheet, and everything that it opens, above the full screen. */
const DETAIL_OPEN_CLASS = 'gmp-detail-open';

const loadSongSheet = () => import('../../sheets/SongDetailSheet/SongDetailSheet');

export function ListPage() {
  // The track's id is the key of `TrackDetail`, so choosing another track mounts a new sheet
  // instead of reusing the state of the last one.
  const [detailTrack, setDetailTrack] = useState<Track | null>(null);
  return (
    <div className="gmp-full-list">
      <QueueList surface="full" onOpenDetail={setDetailTrack} />
      {detailTrack && (
        <TrackDetail key={detailTrack.id} track={detailTrack} onClose={() => setDetailTrack(null)} />
      )}
    </div>
  );
}

function TrackDetail({ track, onClose }: { track: Track; onClose: () => void }) {
  const { switchView } = usePlayerView().placement;
  const sheet = useLazyModule(loadSongSheet);
  // Any status other than `pending` counts as both saved and published for the sheet.
  const isKept = track.status !== 'pending';

  // The class goes on the body before the browser paints, and already while the sheet's module is
  // loading, since this runs ahead of the early return below.
  useLayoutEffect(() => {
    document.body.classList.add(DETAIL_OPEN_CLASS);
    return () => document.body.classList.remove(DETAIL_OPEN_CLASS);
  }, []);

  if (!sheet) return null;
  const authorAvatarUrl = resolveAvatarUrl(track.authorAvatarUrl) ?? null;
  return (
    <sheet.SongDetailSheet
      open
      song={{ ...songDetailFromTrack(track), isSaved: isKept, authorAvatarUrl }}
      coverImage={track.coverImage}
      published={isKept}
      onBeforeNavigate={() => switchView('dot')}
      onClose={onClose}
    />
  );
}
