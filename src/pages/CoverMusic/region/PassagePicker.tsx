import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AudioRangeWaveform } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import type { ToolSource } from '@/features/generation/passageForm';
import { waveformLabels } from '../labels';
import { RegionLyricsList } from './lyrics/RegionLyricsList';
import { MIN_REGION_SECONDS } from './regionForm';

/** The waveform reports the time in every frame, but following the lines needs far fewer updates. */
const TICKS_PER_SECOND = 10;

interface PassagePickerProps {
  source: ToolSource;
  range: AudioRange;
  onChange: (range: AudioRange) => void;
}

/** Chooses the passage by lyric lines or on the waveform. */
export function PassagePicker({ source, range, onChange }: PassagePickerProps) {
  const { t } = useTranslation('coverMusic');
  const [currentTime, setCurrentTime] = useState(0);
  const { vaultItemId, lyrics, timedLyrics } = source;
  const common = { minRangeSeconds: MIN_REGION_SECONDS, onRangeChange: onChange };

  return (
    <>
      {Boolean(vaultItemId || lyrics || timedLyrics?.length) && (
        <RegionLyricsList
          {...common}
          lyrics={lyrics}
          timedLyrics={timedLyrics}
          range={range}
          currentTime={currentTime}
          labels={{
            title: t('region_source_lyrics_title'),
            sourceNote: t(
              vaultItemId ? 'region_source_lyrics_library_note' : 'region_source_lyrics_upload_note',
            ),
            intro: t('region_source_lyrics_intro'),
            noLyrics: t('region_source_lyrics_empty'),
            timelineRequired: t('region_source_lyrics_timeline_required'),
            markStart: t('region_mark_start'),
            markEnd: t('region_mark_end'),
          }}
        />
      )}
      <AudioRangeWaveform
        {...common}
        sourceUrl={source.url}
        title={source.title}
        initialStart={range.start}
        initialEnd={range.end}
        labels={waveformLabels(t)}
        onCurrentTimeChange={(seconds) =>
          setCurrentTime(Math.floor(seconds * TICKS_PER_SECOND) / TICKS_PER_SECOND)
        }
      />
    </>
  );
}
