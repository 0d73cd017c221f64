import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { BeatIcon } from '../controls/BeatIcon';
import { countLines, parseBeatLines } from '../model/lines';
import { difficultyStars, starText } from '../model/scoring';
import './TrackRow.css';

interface TrackRowProps {
  title: string;
  lyrics: string;
  cover?: ReactNode;
  selected: boolean;
  onSelect(): void;
}

export function TrackRow({ title, lyrics, cover, selected, onSelect }: TrackRowProps) {
  const { t } = useTranslation('beatCatcher');
  const count = countLines(parseBeatLines(lyrics));
  return (
    <button type="button" className="beat-track" aria-pressed={selected} onClick={onSelect}>
      <span className="beat-track-cover">{cover || <BeatIcon name="note" />}</span>
      <span className="beat-track-text">
        <b>{title}</b>
        <small>
          {t('track_meta', { lines: count.lyrics, sections: count.sections })}
          <span className="beat-stars">{starText(difficultyStars(count.lyrics))}</span>
        </small>
      </span>
      {selected && <BeatIcon name="check" />}
    </button>
  );
}
