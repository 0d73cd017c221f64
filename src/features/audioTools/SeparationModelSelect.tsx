import { useTranslation } from 'react-i18next';
import type { SeparationModel } from '@/services/music/model/separation';
import type { TextKey } from '@/texts/keys';
import { LabeledSelect } from './LabeledSelect';

interface SeparationModelSelectProps {
  label: string;
  /** Null until the list has loaded. */
  models: SeparationModel[] | null;
  value: string;
  disabled?: boolean;
  onChange: (key: string) => void;
}

export function SeparationModelSelect({ models, disabled, ...select }: SeparationModelSelectProps) {
  const { t } = useTranslation('audioLab');
  const formatModelLabel = (key: string) =>
    t(`mvsep_model_${key}` as TextKey<'audioLab'>, { defaultValue: t('separation_model_generic') });

  if (!models?.length) {
    const nameOf = models ? () => t('no_models') : formatModelLabel;
    return <LabeledSelect {...select} disabled options={[select.value]} nameOf={nameOf} />;
  }
  return (
    <LabeledSelect
      {...select}
      disabled={disabled}
      options={models.map(({ key }) => key)}
      nameOf={formatModelLabel}
    />
  );
}
