import { useState } from 'react';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { useToast } from '@/lib/react/useToast';
import { type SongDetail, songDetailFromTrack } from '@/player/model/songDetail';
import { MusicDetailDrawer } from '@/player/sheets/MusicDetailDrawer/MusicDetailDrawer';
import { PlaylistDetailSheet } from '@/player/sheets/PlaylistDetailSheet/PlaylistDetailSheet';
import { SongDetailSheet } from '@/player/sheets/SongDetailSheet/SongDetailSheet';
import { resolveImageUrl } from '@/services/api/storageUrls';
import type { PlaylistSummary } from '@/services/music/playlists';
import { type ChartSong, chartSongToTrack } from './charts/chartItems';
import { FirepowerGuide } from './FirepowerGuide';
import { MusicBackdrop } from './MusicBackdrop';
import { MusicHeader } from './MusicHeader';
import { MusicTabView } from './MusicTabView';
import { useLibraryLikes } from './useLibraryLikes';
import './MusicInspirationPage.css';

const TOAST_MS = 1900;

export default function MusicInspirationPage() {
  const { toast, show: showToast } = useToast(TOAST_MS);
  const { likedIds, toggleLibraryLike } = useLibraryLikes(showToast);
  const [songSheet, setSongSheet] = useState<{ song: SongDetail; coverUrl?: string | null } | null>(null);
  /** Kept while the drawer slides out. */
  const [playlist, setPlaylist] = useState<PlaylistSummary | null>(null);
  const [isDrawerOpen, setDrawerOpen] = useState(false);
  const [openings, setOpenings] = useState(0);
  const closeDrawer = () => setDrawerOpen(false);

  function openPlaylist(summary: PlaylistSummary): void {
    setPlaylist(summary);
    setDrawerOpen(true);
    setOpenings((count) => count + 1);
  }

  function openChartSong(song: ChartSong): void {
    setSongSheet({
      song: songDetailFromTrack(chartSongToTrack(song)),
      coverUrl: resolveImageUrl(song.cover_image_url),
    });
  }

  return (
    <main className="insp-page">
      <MusicBackdrop />
      <MusicHeader />
      <MusicTabView
        likedIds={likedIds}
        onToggleLike={toggleLibraryLike}
        onSongClick={openChartSong}
        onPlaylistClick={openPlaylist}
        showToast={showToast}
      />
      <MusicDetailDrawer open={isDrawerOpen} onClose={closeDrawer}>
        {playlist && (
          <PlaylistDetailSheet
            // Each opening loads the playlist again.
            key={openings}
            embedded
            source={{ kind: 'published', summary: playlist }}
            likedIds={likedIds}
            onToggleLike={toggleLibraryLike}
            onSongClick={(song, coverUrl) => setSongSheet({ song, coverUrl })}
            showToast={showToast}
            onClose={closeDrawer}
          />
        )}
      </MusicDetailDrawer>
      <SongDetailSheet
        open={songSheet !== null}
        song={songSheet?.song}
        coverImage={songSheet?.coverUrl}
        published
        onClose={() => setSongSheet(null)}
      />
      <FabToast toast={toast} className="insp-toast" />
      <FirepowerGuide showToast={showToast} />
    </main>
  );
}
