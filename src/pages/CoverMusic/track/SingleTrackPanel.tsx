import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { AudioRangeWaveform } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import { waveformLabels } from '../labels';
import { Section } from '../layout/Section';
import { withSource } from '../passage/form';
import { PassagePanel } from '../passage/PassagePanel';
import { useUserId } from '../useUserId';
import { TrackOptions } from './TrackOptions';
import { trackStore } from './trackStore';

/** Generates one new track that fits a passage of a song. */
export function SingleTrackPanel() {
  const { t } = useTranslation('coverMusic');
  const tool = useStore(trackStore(useUserId()));
  const { form, update } = tool;

  return (
    <PassagePanel name="track" tool={tool} onSourceChange={(source) => update(withSource(source))}>
      {form.source && (
        <>
          <Section number="02" title={t('tool_range_title')}>
            <AudioRangeWaveform
              sourceUrl={form.source.url}
              title={form.source.title}
              initialStart={form.range.start}
              initialEnd={form.range.end}
              labels={waveformLabels(t)}
              onRangeChange={(range) => update({ range })}
            />
          </Section>
          <Section number="03" title={t('track_mode_title')}>
            <TrackOptions form={form} onChange={(patch) => update({ ...patch, results: [] })} />
          </Section>
        </>
      )}
    </PassagePanel>
  );
}
