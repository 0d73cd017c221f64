import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { LabeledSlider } from '@/features/audioTools/LabeledSlider';
import { withSign } from '@/lib/numbers';
import {
  CENTERED_SLIDER,
  CONTROLS,
  type ControlKey,
  fromCenteredSlider,
  toCenteredSlider,
} from '../model/controls';
import type { AudioLab } from '../store/audioLab';

const LABELS = {
  pitch: 'control_pitch',
  keyShift: 'control_key_shift',
  tempo: 'control_tempo',
  gain: 'control_gain',
  fadeIn: 'control_fade_in',
  fadeOut: 'control_fade_out',
} as const;

function formatControlValue(control: ControlKey, value: number, semitones: string): string {
  if (control === 'pitch' || control === 'keyShift') return `${withSign(value)} ${semitones}`;
  if (control === 'gain') return `${withSign(value)} dB`;
  return `${value}${control === 'tempo' ? 'x' : 's'}`;
}

export function ControlSlider({ lab, control }: { lab: AudioLab; control: ControlKey }) {
  const { t } = useTranslation('audioLab');
  const value = useStore(lab.store, (state) => state[control]);
  const isCentered = control === 'tempo' || control === 'gain';
  const { min, max, step } = isCentered ? CENTERED_SLIDER : CONTROLS[control];

  return (
    <LabeledSlider
      label={t(LABELS[control])}
      valueText={formatControlValue(control, value, t('unit_semitones'))}
      {...{ min, max, step }}
      value={isCentered ? toCenteredSlider(control, value) : value}
      onChange={(position) =>
        lab.setControl(control, isCentered ? fromCenteredSlider(control, position) : position)
      }
    />
  );
}
