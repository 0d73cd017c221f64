import { useTranslation } from 'react-i18next';
import { LabeledSlider } from '@/features/audioTools/LabeledSlider';
import { withSign } from '@/lib/numbers';
import {
  clampWaveOffset,
  formatPan,
  MAX_GAIN_DB,
  MAX_PITCH_SEMITONES,
  PARAMETER_COLORS,
  type StemTrack,
} from '../model/track';
import type { StemMixer } from '../store/stemMixer';

const EQ_NAMES = ['eq_low', 'eq_mid', 'eq_high'] as const;
const WAVE_OFFSET_STEP = 0.08;

export function TrackControls({ mixer, track }: { mixer: StemMixer; track: StemTrack }) {
  const { t } = useTranslation('stemMixer');
  const { updateTrack, beginStroke, resetTrack, selectTrack } = mixer.edits;
  const { id, eqBands } = track;
  const slide = (patch: Partial<StemTrack>) => mixer.edits.slide(track, patch);
  const centred = (reach: number, step: number) => ({
    min: -reach,
    max: reach,
    step,
    onPress: beginStroke,
  });

  function moveWaveform(by: number): void {
    selectTrack(id);
    updateTrack(id, { waveOffset: clampWaveOffset(track.waveOffset + by, mixer.get().waveStyle) });
  }

  return (
    <fieldset className="mixer-strip-controls" aria-label={track.title}>
      <LabeledSlider
        {...centred(MAX_GAIN_DB, 0.5)}
        label={t('ch_volume')}
        color={PARAMETER_COLORS.volume}
        value={track.gainDb}
        valueText={`${withSign(track.gainDb)}dB`}
        onChange={(gainDb) => slide({ gainDb })}
      />
      <LabeledSlider
        {...centred(MAX_PITCH_SEMITONES, 0.5)}
        label={t('ch_pitch')}
        color={PARAMETER_COLORS.pitch}
        value={track.pitchSemitones}
        valueText={withSign(track.pitchSemitones)}
        onChange={(pitchSemitones) => slide({ pitchSemitones })}
      />
      <LabeledSlider
        {...centred(1, 0.05)}
        label={t('ch_pan')}
        color={PARAMETER_COLORS.pan}
        value={track.pan}
        valueText={formatPan(track.pan)}
        onChange={(pan) => slide({ pan })}
      />
      {EQ_NAMES.map((name, index) => (
        <LabeledSlider
          key={name}
          {...centred(MAX_GAIN_DB, 0.5)}
          label={t(name)}
          color={PARAMETER_COLORS[name]}
          value={eqBands[index]!.gain_db}
          valueText={withSign(eqBands[index]!.gain_db)}
          onChange={(gain_db) =>
            slide({ eqBands: eqBands.map((band, at) => (at === index ? { ...band, gain_db } : band)) })
          }
        />
      ))}
      <div className="mixer-chips">
        <button
          type="button"
          className="mixer-chip"
          aria-label={t('ch_move_up')}
          onClick={() => moveWaveform(-WAVE_OFFSET_STEP)}
        >
          ↑
        </button>
        <button
          type="button"
          className="mixer-chip"
          aria-label={t('ch_move_down')}
          onClick={() => moveWaveform(WAVE_OFFSET_STEP)}
        >
          ↓
        </button>
        <button
          type="button"
          className="mixer-chip"
          aria-pressed={track.solo}
          onClick={() => updateTrack(id, { solo: !track.solo })}
        >
          {t('ch_solo')}
        </button>
        <button
          type="button"
          className="mixer-chip"
          aria-pressed={track.muted}
          onClick={() => updateTrack(id, { muted: !track.muted })}
        >
          {t('ch_mute')}
        </button>
        <button type="button" className="mixer-chip" onClick={() => resetTrack(id)}>
          {t('ch_reset')}
        </button>
      </div>
    </fieldset>
  );
}
