/*
 * Lays out the single-track tool: the shared passage panel, then a range picker and the track
 * options once a source is chosen. Edits go straight to the store as patches, and the new form
 * comes back through the subscription.
 */
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { AudioRangeWaveform } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { withSource } from '@/features/generation/passageForm';
import { waveformLabels } from '../labels';
import { PassagePanel } from '../passage/PassagePanel';
import { useUserId } from '../useUserId';
import { TrackOptions } from './TrackOptions';
import { trackStore } from './trackStore';

/** Generates one new track that fits a passage of a song. */
export function SingleTrackPanel() {
  const { t } = useTranslation('coverMusic');
  // The user id selects the store, and its storage key contains that id, so the forms of two
  // accounts stay apart.
  const tool = useStore(trackStore(useUserId()));
  const { form, update } = tool;

  // Lyrics and prompt are joined for the check, so text in either counts as typed, even lyrics
  // that the current mode hides. A change of options also empties the results, since those were
  // made with the earlier settings.
  return (
    <PassagePanel
      name="track"
      tool={tool}
      hasTypedText={(form.lyrics + form.prompt).trim() !== ''}
      onSourceChange={(source) => update(withSource(source))}
    >
      {form.source && (
        <>
          <ToolCard number="02" title={t('tool_range_title')}>
            <AudioRangeWaveform
              sourceUrl={form.source.url}
              title={form.source.title}
              initialStart={form.range.start}
              initialEnd={form.range.end}
              labels={waveformLabels(t)}
              onRangeChange={(range) => update({ range })}
            />
          </ToolCard>
          <ToolCard number="03" title={t('track_mode_title')}>
            <TrackOptions form={form} onChange={(patch) => update({ ...patch, results: [] })} />
          </ToolCard>
        </>
      )}
    </PassagePanel>
  );
}
