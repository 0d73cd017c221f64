import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import type { AiContentKind } from '@/services/media/model/aiProvenance';
import { useMusicPlayerControls } from '@/state/playerControls';
import { beatCatcherPath, publishedIdOf } from '../../model/beatCatcherPath';
import { usePlayerView } from '../viewContext';
import { LyricsColumn } from './LyricsColumn';

export function PanelLyrics() {
  const { t } = useTranslation('common');
  const { track } = useMusicPlayerControls();
  const { leaveFor } = usePlayerView();

  const libraryId = track && publishedIdOf(track);
  const hint = (
    <div className="gmp-lyric-hint">
      {t('player.lyrics_not_timed')}
      <button
        type="button"
        className="gmp-lyric-tune-btn"
        disabled={!libraryId}
        onClick={() => libraryId && leaveFor(beatCatcherPath(libraryId))}
      >
        {t(libraryId ? 'player.sync_lyrics' : 'player.sync_needs_publishing')}
      </button>
    </div>
  );

  return (
    <div className="gmp-lyric-frame">
      <LyricsColumn surface="panel" untimedHint={hint} />
      <AiContentLabel
        className="gmp-lyrics-ai-label"
        kind={track?.aiKind as AiContentKind}
        notice="ai_generated"
        plain
      />
    </div>
  );
}
