/*
 * Shows a player for the chosen audio or video, with fields for the start and end of its excerpt
 * and, for audio, a choice of purpose. The selection itself lives with the parent: an edit goes up
 * through onChange as a complete new selection and comes back as props. The selection is in
 * milliseconds, while people read and type seconds, so the conversion happens in the number field.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { nonNegativeInt } from '@/services/mv/model/fields';
import type { MvMediaType } from '@/services/mv/model/generation/referenceAssets';
import { AUDIO_PURPOSES } from '@/services/mv/model/plans/productionOptions';
import { SelectTile } from '../storyboards/SelectTile';
import { PURPOSE_LABELS } from '../storyboards/shotTexts';
import { MIN_EXCERPT_MS, type ReferenceMediaSelection } from './excerpts';

interface SecondsFieldProps {
  label: string;
  ms: number;
  minMs: number;
  maxMs: number;
  onChange(ms: number): void;
}

/** The bounds are only hints to the browser; the range is checked on confirmation. */
function SecondsField({ label, ms, minMs, maxMs, onChange }: SecondsFieldProps) {
  // The typed text, so that an emptied field doesn't change to "0" during typing.
  const [typed, setTyped] = useState<string | null>(null);
  // While typed is a string it wins over ms. Leaving the field resets it to null, and the number
  // of the selection is shown again, for example 2.5 for 2500 ms.
  return (
    <label>
      <span className="field-label">{label}</span>
      <input
        className="field"
        type="number"
        inputMode="decimal"
        step={0.1}
        min={minMs / 1000}
        max={maxMs / 1000}
        value={typed ?? ms / 1000}
        onBlur={() => setTyped(null)}
        onChange={({ target }) => {
          setTyped(target.value);
          // The parent hears of each change at once, not on blur. Typing 2.5 passes on 2500, and
          // an emptied field counts as 0, since Number('') is 0.
          onChange(nonNegativeInt(Number(target.value) * 1000));
        }}
      />
    </label>
  );
}

interface ExcerptFieldsProps {
  mediaType: MvMediaType;
  selection: ReferenceMediaSelection;
  /** Used when the source's length is unknown. */
  maxSeconds: number;
  onChange(selection: ReferenceMediaSelection): void;
}

export function ExcerptFields({ mediaType, selection, maxSeconds, onChange }: ExcerptFieldsProps) {
  const { t } = useTranslation('aiMvVideo');
  // The two fields bound each other so that the minimum excerpt fits between them. With an excerpt
  // from 8000 to 13000 ms and a minimum of 2000 ms, the start may go up to 11 s and the end down
  // to 10 s.
  const { candidate, trimStartMs, trimEndMs } = selection;
  // The media type is also the name of the HTML element. It needs a capitalized variable, because
  // JSX would take a lowercase name for a literal tag.
  const Player = mediaType;
  const change = (fields: Partial<ReferenceMediaSelection>) => onChange({ ...selection, ...fields });
  return (
    <>
      <Player
        key={candidate.url}
        className="mv-material-player"
        src={candidate.url}
        controls
        playsInline
        preload="metadata"
      />
      <div className="mv-material-buttons">
        <SecondsField
          label={t('trim_start')}
          ms={trimStartMs}
          minMs={0}
          maxMs={Math.max(0, trimEndMs - MIN_EXCERPT_MS)}
          onChange={(ms) => change({ trimStartMs: ms })}
        />
        <SecondsField
          label={t('trim_end')}
          ms={trimEndMs}
          minMs={trimStartMs + MIN_EXCERPT_MS}
          maxMs={candidate.durationMs || maxSeconds * 1000}
          onChange={(ms) => change({ trimEndMs: ms })}
        />
      </div>
      {mediaType === 'audio' && (
        <SelectTile
          label={t('beat_segment_music_audio_purpose')}
          value={selection.purpose}
          options={AUDIO_PURPOSES.map((value) => ({ value, label: t(PURPOSE_LABELS[value]) }))}
          onChange={(purpose) => change({ purpose })}
        />
      )}
    </>
  );
}
