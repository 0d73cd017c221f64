/*
 * Edits the song's rhythm in one card: length, tempo, key, time signature and groove. Length and
 * tempo each have a mode field, and their detailed controls are mounted only while it is
 * 'specify'. Numbers typed for the length pass through setLength before they reach the form, so
 * the stored value can differ from the typed one; NumberField bridges that difference while the
 * user is typing. The other choices are written to the form directly.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Slider } from '@/components/controls/Slider/Slider';
import { Choices } from '@/features/generation/Choices';
import { ChipPicker } from '@/features/generation/stylePicker/ChipPicker';
import { FormCard } from '@/features/generation/stylePicker/FormCard';
import { plainOption } from '@/features/generation/stylePicker/labels';
import { toggleSelection } from '@/features/generation/stylePicker/selection';
import {
  ANY_STYLE_VALUE,
  GROOVE_KEYS,
  SCALE_KEYS,
  TIME_SIGNATURE_KEYS,
} from '@/services/music/musicStyles/vocabulary';
import { addCustomChip, MAX_GROOVES, removeCustomChip, setLength } from '../../form/edits';
import { SECTION, TEMPO_BPM } from '../../form/form';
import { lengthText } from '../../form/params';
import { rhythmSummary } from '../../form/summaries';
import { useActions, useField, useForm } from '../../store/hooks';
import { Group } from '../fields/Group';
import { useCardFrame } from './useCardFrame';
import './RhythmCard.css';

/**
 * Each entry is both the translation key and the React key, and the array order is the order below
 * the slider.
 */
const TEMPO_TICKS = ['slow', 'mid', 'fast', 'very_fast'] as const;

interface NumberFieldProps {
  unit: string;
  value: number;
  onChange: (value: number) => void;
}

/**
 * A controlled field whose owner may correct the number it reports. The raw text is shown only
 * while it is empty or below the stored value. If the owner raises 3 to 10, the field still shows
 * "3", and a following 0 makes it 30, which is stored and shown. If the owner lowers 99 to 59, the
 * test 99 < 59 fails and the field shows 59 at once.
 */
function NumberField({ unit, value, onChange }: NumberFieldProps) {
  // Null means that nothing has been typed since the last blur, so the stored value is shown.
  const [typed, setTyped] = useState<string | null>(null);
  // While "30" is being typed the field contains "3", which must not be raised to the minimum yet.
  const isUnfinished = typed !== null && (typed === '' || Number(typed) < value);
  return (
    <label>
      <input
        className="field"
        inputMode="numeric"
        value={isUnfinished ? typed : value}
        onFocus={(event) => event.target.select()}
        onBlur={() => {
          // From here on the field shows the stored value, so an unfinished "3" gives way to what
          // the owner made of it.
          setTyped(null);
          // Emptying the field was not reported while typing, so it is reported as 0 now. The
          // variable still holds the text of this render, although the state was just reset.
          if (typed === '') onChange(0);
        }}
        onChange={({ target }) => {
          // The text is kept before it is parsed, as the next render compares it with the stored
          // value. parseInt reads "12a" as 12, and text without leading digits becomes 0 instead
          // of NaN.
          setTyped(target.value);
          // The field may be empty before another number is typed.
          if (target.value) onChange(Number.parseInt(target.value, 10) || 0);
        }}
      />
      {unit}
    </label>
  );
}

/**
 * Each field sends its new number together with the other, unchanged one, because setLength works
 * on the whole length. An empty lengthText is shown as the text for any length.
 */
function LengthGroup() {
  const { t } = useTranslation('music');
  const { updateForm } = useActions();
  const mode = useField('durationMode');
  const minutes = useField('durationMin');
  const seconds = useField('durationSec');
  return (
    <Group label={t('duration')} english="Duration" aside={useForm(lengthText) || t('any')}>
      <Choices
        label={t('duration')}
        value={mode}
        options={[
          { value: 'any', label: t('duration_mode_any') },
          { value: 'specify', label: t('duration_mode_specify') },
        ]}
        onChange={(durationMode) => updateForm({ durationMode })}
      />
      {mode === 'specify' && (
        <div className="vm-length">
          <NumberField
            unit={t('duration_min_unit')}
            value={minutes}
            onChange={(typed) => updateForm(setLength(typed, seconds))}
          />
          <NumberField
            unit={t('duration_sec_unit')}
            value={seconds}
            onChange={(typed) => updateForm(setLength(minutes, typed))}
          />
          <span className="style-hint">{t('duration_range_hint')}</span>
        </div>
      )}
      <p className="style-hint">{t('duration_ref_note')}</p>
    </Group>
  );
}

function TempoGroup() {
  const { t } = useTranslation('music');
  const { updateForm } = useActions();
  const mode = useField('bpmMode');
  const bpm = useField('bpm');
  // Shown beside the heading in 'specify' mode only. The mode buttons patch bpmMode alone and do
  // not send a tempo with it.
  const tempo = (
    <>
      {bpm} <small>BPM</small>
    </>
  );
  return (
    <Group label={t('tempo')} english="Tempo" guide="tempo" aside={mode === 'any' ? t('any') : tempo}>
      <Choices
        label={t('tempo')}
        value={mode}
        options={[
          { value: 'any', label: t('duration_mode_any') },
          { value: 'specify', label: t('tempo_mode_specify') },
        ]}
        onChange={(bpmMode) => updateForm({ bpmMode })}
      />
      {mode === 'specify' && (
        <div className="vm-tempo">
          <Slider
            label={t('tempo')}
            {...TEMPO_BPM}
            value={bpm}
            onChange={(value) => updateForm({ bpm: value })}
          />
          <p className="style-hint">
            {TEMPO_TICKS.map((tick) => (
              <span key={tick}>{t(tick)}</span>
            ))}
          </p>
        </div>
      )}
    </Group>
  );
}

export function RhythmCard() {
  const { t, i18n } = useTranslation('music');
  // The hint about the maximum number of grooves is in the common namespace, which the t of this
  // card does not search.
  const { t: tCommon } = useTranslation('common');
  const { edit, updateForm } = useActions();
  const summary = useForm((form) => rhythmSummary(form, i18n.language));
  const grooves = useField('selectedGrooves');
  // Puts the neutral value in front of the given keys, so the user can return to no preference in
  // each list.
  const optionsOf = (keys: readonly string[]) =>
    [ANY_STYLE_VALUE, ...keys].map((key) => plainOption(key, i18n.language));

  return (
    <FormCard {...useCardFrame('05', SECTION.rhythm)} title={t('card_rhythm_title')} summary={summary}>
      <LengthGroup />
      <TempoGroup />
      <Group label={t('key_label')} english="Key" guide="key">
        <Choices
          label={t('key_label')}
          value={useField('scale')}
          options={optionsOf(SCALE_KEYS)}
          onChange={(scale) => updateForm({ scale })}
        />
      </Group>
      <Group label={t('time_sig')} english="Time Signature" guide="time_sig">
        <Choices
          label={t('time_sig')}
          value={useField('timeSig')}
          options={optionsOf(TIME_SIGNATURE_KEYS)}
          onChange={(timeSig) => updateForm({ timeSig })}
        />
      </Group>
      <Group label={t('groove_label')} english="Groove & Pattern" guide="groove">
        <ChipPicker
          label={t('groove_label')}
          options={optionsOf(GROOVE_KEYS)}
          selected={grooves}
          onSelect={(groove) =>
            updateForm({ selectedGrooves: toggleSelection(grooves, groove, MAX_GROOVES) })
          }
          customChips={useField('customGrooves')}
          editing={{
            placeholder: t('custom_ph_groove'),
            // The kind 'groove' tells the shared chip rule which list to change.
            onAdd: (text) => edit(addCustomChip, text, 'groove'),
            onRemove: (text) => edit(removeCustomChip, text, 'groove'),
          }}
        />
        <p className="style-hint">{tCommon('hint.multi_select_max', { max: MAX_GROOVES })}</p>
      </Group>
    </FormCard>
  );
}
