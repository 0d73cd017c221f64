/*
 * Renders the choices that describe the wanted track. The component holds no form state: each
 * control shows a value from the form and reports a patch with its one changed field. The mode
 * decides which extra controls appear, while the direction box is there in every mode.
 */
import { useTranslation } from 'react-i18next';
import { LabeledSelect } from '@/features/audioTools/LabeledSelect';
import { Choices } from '@/features/generation/Choices';
import { TextBox } from '../layout/TextBox';
import { type SingleTrackState, TRACK_INSTRUMENTS, TRACK_MODES, VOCAL_GENDERS } from './trackForm';
import './TrackOptions.css';

/**
 * Limits the lyrics box only; trackParams trims the text and does not shorten it.
 */
const MAX_LYRICS_LENGTH = 5000;
const MAX_DIRECTION_LENGTH = 1024;

interface TrackOptionsProps {
  form: SingleTrackState;
  /**
   * Receives just the changed field, for example { mode: 'vocal' }, so the parent can add to the
   * patch before storing it.
   */
  onChange: (patch: Partial<SingleTrackState>) => void;
}

export function TrackOptions({ form, onChange }: TrackOptionsProps) {
  const { t } = useTranslation('coverMusic');
  // The labels are looked up by value: mode 'vocal' reads track_mode_vocal and
  // track_mode_vocal_desc, so a new mode or instrument needs matching translations. The empty
  // gender has no usable key of its own and reads track_vocal_gender_any. Controls of other modes
  // are not rendered, but their values stay in the form and reappear when the user switches back.
  return (
    <div className="cm-track-options">
      <Choices
        variant="cards"
        label={t('track_mode_title')}
        value={form.mode}
        options={TRACK_MODES.map((value) => ({
          value,
          label: t(`track_mode_${value}`),
          description: t(`track_mode_${value}_desc`),
        }))}
        onChange={(mode) => onChange({ mode })}
      />
      {form.mode === 'instrument' && (
        <LabeledSelect
          label={t('track_instrument')}
          value={form.instrument}
          options={TRACK_INSTRUMENTS}
          nameOf={(instrument) => t(`track_instrument_${instrument}`)}
          onChange={(instrument) => onChange({ instrument })}
        />
      )}
      {form.mode === 'vocal' && (
        <>
          <LabeledSelect
            label={t('track_vocal_gender')}
            value={form.vocalGender}
            options={VOCAL_GENDERS}
            nameOf={(gender) => t(`track_vocal_gender_${gender || 'any'}`)}
            onChange={(vocalGender) => onChange({ vocalGender })}
          />
          <div>
            <span className="field-label">{t('track_lyrics')}</span>
            <TextBox
              label={t('track_lyrics')}
              placeholder={t('track_lyrics_placeholder')}
              rows={4}
              maxLength={MAX_LYRICS_LENGTH}
              value={form.lyrics}
              onChange={(lyrics) => onChange({ lyrics })}
            />
          </div>
        </>
      )}
      <div>
        <span className="field-label">{t('track_direction')}</span>
        <TextBox
          label={t('track_direction')}
          placeholder={t('track_direction_placeholder')}
          rows={3}
          maxLength={MAX_DIRECTION_LENGTH}
          value={form.prompt}
          onChange={(prompt) => onChange({ prompt })}
        />
      </div>
    </div>
  );
}
