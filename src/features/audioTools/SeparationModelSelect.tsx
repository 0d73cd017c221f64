import { useTranslation } from 'react-i18next';
import type { SeparationModel } from '@/services/music/model/separation';
import type { TextKey } from '@/texts/keys';
import './SeparationModelSelect.css';

interface SeparationModelSelectProps {
  label: string;
  models: SeparationModel[];
  value: string;
  disabled?: boolean;
  onChange: (key: string) => void;
}

export function SeparationModelSelect({
  label,
  models,
  value,
  disabled,
  onChange,
}: SeparationModelSelectProps) {
  const { t } = useTranslation('audioLab');
  const formatModelLabel = (key: string) =>
    t(`mvsep_model_${key}` as TextKey<'audioLab'>, { defaultValue: t('separation_model_generic') });

  return (
    <label className="separation-model">
      <span className="field-label">{label}</span>
      <select
        className="field"
        value={value}
        disabled={disabled || models.length === 0}
        onChange={(event) => onChange(event.currentTarget.value)}
      >
        {models.length === 0 && <option value={value}>{t('no_models')}</option>}
        {models.map(({ key }) => (
          <option key={key} value={key}>
            {formatModelLabel(key)}
          </option>
        ))}
      </select>
    </label>
  );
}
