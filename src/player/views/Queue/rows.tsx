import { memo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { clockTime } from '@/lib/media/clockTime';
import { twoDigits } from '@/lib/numbers';
import type { Track } from '../../model/track';
import { tellFailedLike } from '../Controls/tellFailedLike';
import { PlayerCoverImage } from '../PlayerCoverImage';
import { trackMetaLine } from '../trackMetaLine';
import type { Surface } from '../viewContext';
import './rows.css';

/** Rows don't use context, so that a change in the player renders only the rows that it affects. */
interface RowProps {
  track: Track;
  index: number;
  isCurrent: boolean;
  isPlaying: boolean;
  isAudition: boolean;
  isLiked: boolean;
  onPlay(index: number): void;
  onLike(track: Track): Promise<unknown>;
  onRemove(trackId: string): void;
  onOpenDetail?(track: Track): void;
}

const SWATCHES = [
  '#775941, #2d2522',
  '#354f52, #172124',
  '#60506d, #26222c',
  '#6d4d52, #281f22',
  '#586245, #22261d',
];

const ACTION_CLASSES = {
  panel: { row: 'gmp-list-actions', like: 'gmp-list-like', remove: 'gmp-list-remove' },
  full: { row: 'gmp-full-list-actions', like: 'gmp-full-list-like', remove: 'gmp-full-list-remove' },
};

const durationOf = ({ durationMs }: Track): string => (durationMs ? clockTime(durationMs / 1000) : '');

function RowNumber({ index, isPlaying }: RowProps) {
  if (!isPlaying) return twoDigits(index + 1);
  return (
    <span className="gmp-eq">
      <span />
      <span />
      <span />
    </span>
  );
}

function AuditionActions({ surface, track, isLiked, onLike, onRemove }: RowProps & { surface: Surface }) {
  const { t } = useTranslation('common');
  const [isPending, setPending] = useState(false);
  const classes = ACTION_CLASSES[surface];
  const removeHint = t('player.remove_from_trial');

  function like(): void {
    setPending(true);
    void tellFailedLike(onLike(track)).finally(() => setPending(false));
  }

  return (
    <span className={classes.row}>
      <button
        type="button"
        className={classNames(classes.like, isLiked && 'active')}
        aria-label={t('player.like')}
        aria-pressed={isLiked}
        disabled={isLiked || isPending}
        onClick={like}
      >
        {isLiked ? '♥' : '♡'}
      </button>
      <button
        type="button"
        className={classes.remove}
        aria-label={
          surface === 'full' ? t('player.remove_from_trial_named', { title: track.title }) : removeHint
        }
        title={removeHint}
        onClick={() => onRemove(track.id)}
      >
        ×
      </button>
    </span>
  );
}

export const PanelListRow = memo(function PanelListRow(row: RowProps) {
  const { track, index, isCurrent, isAudition, onPlay } = row;
  return (
    <li className={classNames('gmp-list-rowwrap', isCurrent && 'current')}>
      <button
        type="button"
        className={classNames('gmp-list-row', isCurrent && 'current', isAudition && 'has-remove')}
        aria-current={isCurrent}
        onClick={() => onPlay(index)}
      >
        <span className="gmp-list-idx">
          <RowNumber {...row} />
        </span>
        <span className="gmp-list-name">{track.title}</span>
        <span className="gmp-list-dur">{durationOf(track)}</span>
      </button>
      {isAudition && <AuditionActions surface="panel" {...row} />}
    </li>
  );
});

export const FullListRow = memo(function FullListRow(row: RowProps) {
  const { track, index, isCurrent, isAudition, onPlay, onOpenDetail } = row;
  const { t, i18n } = useTranslation('common');
  const { title } = track;

  return (
    <li className={classNames('gmp-full-list-rowwrap', isCurrent && 'current')}>
      <span className="gmp-full-list-index">
        <RowNumber {...row} />
      </span>
      <button
        type="button"
        className="gmp-full-list-cover"
        aria-label={t('player.view_song_detail', { title })}
        title={t('player.view_song_detail_title')}
        onClick={() => onOpenDetail?.(track)}
      >
        <span
          className="gmp-full-list-cover-fallback"
          style={{ background: `linear-gradient(135deg, ${SWATCHES[index % SWATCHES.length]})` }}
        />
        <PlayerCoverImage
          track={track}
          alt={t('player.cover_alt', { title })}
          loading="lazy"
          fetchPriority="auto"
        />
      </button>
      <button
        type="button"
        className="gmp-full-list-row"
        aria-current={isCurrent}
        onClick={() => onPlay(index)}
      >
        <span className="gmp-full-list-info">
          <span className="gmp-full-list-name">{title}</span>
          <span className="gmp-full-list-sub">
            {trackMetaLine(track, i18n.language) || t('player.brand')}
          </span>
        </span>
        <span className="gmp-full-list-duration">{durationOf(track)}</span>
      </button>
      {isAudition && <AuditionActions surface="full" {...row} />}
    </li>
  );
});
