import { useState } from 'react';
import { useNavigate } from 'react-router';
import { VaultSongCard } from '@/features/vault/VaultSongCard';
import { useRevealTarget } from '@/lib/react/useArrivalFocus';
import { SongDetailSheet } from '@/player/sheets/SongDetailSheet/SongDetailSheet';
import { useAuth } from '@/state/auth';
import { useActions, useMusicPage } from '../store/hooks';
import { currentCardId, previousCardId, songOfResult } from './resultViews';
import './ResultList.css';

/** The songs made on this page, oldest first, and the sheet of the one that is open. */
export function ResultList() {
  const { profile } = useAuth();
  const navigate = useNavigate();
  const { applyStyleFromSong, saveMusicResult, publishMusicResult } = useActions();
  const current = useMusicPage((state) => state.current);
  const previous = useMusicPage((state) => state.previous);
  const savingIds = useMusicPage((state) => state.savingIds);
  const publishing = useMusicPage((state) => state.publishing);
  const [openId, openSongDetail] = useState<string | null>(null);
  // While songs are generated, the overlay holds the focus.
  const generating = useMusicPage((state) => state.generating);
  const trigger = useMusicPage((state) => state.revealTrigger);
  const [revealed, setRevealed] = useState(trigger);
  if (!generating && revealed !== trigger) setRevealed(trigger);
  const currentFrame = useRevealTarget(revealed);

  const previousSongs = previous.map((result, index) =>
    songOfResult(previousCardId(result, index), result, profile),
  );
  const currentSong = current && songOfResult(currentCardId(current), current, profile);
  const openSong = [...previousSongs, currentSong].find((song) => song?.id === openId);
  /** The current result is published in its sheet, earlier ones on the publishing page. */
  const publishableId = openSong === currentSong && current?.vaultItemId;

  return (
    <>
      {previousSongs.map((song) => (
        <VaultSongCard key={song.id} {...song} onDetailClick={() => openSongDetail(song.id)} />
      ))}
      {currentSong && (
        <div key={currentSong.id} ref={currentFrame} className="vm-current-result">
          <VaultSongCard {...currentSong} onDetailClick={() => openSongDetail(currentSong.id)} />
        </div>
      )}
      {openSong && (
        <SongDetailSheet
          open
          isOwner
          song={openSong}
          coverImage={openSong.coverImage}
          published={openSong.published}
          saving={savingIds.includes(openSong.id)}
          publishing={publishing}
          onSave={() => saveMusicResult(openSong.id)}
          onPublish={publishableId ? publishMusicResult : undefined}
          onOpenPublish={
            publishableId
              ? undefined
              : () => navigate(`/publish-work?type=music&source_id=${encodeURIComponent(openSong.id)}`)
          }
          onCreateWithStyle={applyStyleFromSong}
          onClose={() => openSongDetail(null)}
        />
      )}
    </>
  );
}
