/*
 * Shows a song's lyrics without their tags, followed by the label for AI content. Lyrics without
 * time tags get a hint with a button that leads to aligning them, which needs the song's library
 * id; without one the button is disabled and says that the song must be published first.
 */
import { LongText } from '@/components/controls/LongText';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import type { AiContentKind } from '@/services/media/model/aiProvenance';
import { hasLrcTimeTags, stripLyricTags } from '../../model/lyrics';
import type { SongDetail } from '../../model/songDetail';

/** Hardly any lyrics are longer. */
const USUAL_LENGTH = 4000;

interface SongLyricsProps {
  song: SongDetail;
  onAlign: (libraryId: string) => void;
}

export function SongLyrics({ song, onAlign }: SongLyricsProps) {
  const { libraryId } = song;
  // The hint below tests song.lyrics instead of these words, because the tags are what it looks
  // for.
  const words = stripLyricTags(song.lyrics);
  // A song without words still needs the frame if it has an AI label to carry.
  if (!words && !song.aiKind) return null;

  return (
    <div className={words ? 'sd-lyrics-frame has-words' : 'sd-lyrics-frame'}>
      {words && !hasLrcTimeTags(song.lyrics) && (
        <div className="sd-lyrics-hint">
          <span>该歌词暂未匹配时间轴</span>
          <button type="button" disabled={!libraryId} onClick={() => libraryId && onAlign(libraryId)}>
            {libraryId ? '打轴匹配歌词' : '发布后可打轴匹配歌词'}
          </button>
        </div>
      )}
      {words && (
        <pre className="sd-lyrics">
          <LongText text={words} firstLength={USUAL_LENGTH} />
        </pre>
      )}
      <AiContentLabel
        className="sd-ai-label"
        kind={song.aiKind as AiContentKind}
        notice="ai_generated"
        plain
      />
    </div>
  );
}
