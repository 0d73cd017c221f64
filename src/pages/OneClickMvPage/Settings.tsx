import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { CheckInput, SelectInput, TextInput } from '@/features/mv/FormFields';
import { ONE_CLICK_LIMITS, type OneClickMvForm, PREMIUM_MV_MODES } from '@/services/mv/model/oneClickMv';
import { effectiveSubtitleColor, isHexColor } from './rules';
import './Settings.css';

interface SettingsProps {
  form: OneClickMvForm;
  change(patch: Partial<OneClickMvForm>): void;
}

export function ModeTabs({ form: { premiumMode: chosen }, change }: SettingsProps) {
  const { t } = useTranslation('viduVideo');
  return (
    <>
      <div className="one-click-modes" role="tablist" aria-label={t('premium_mv_mode')}>
        {PREMIUM_MV_MODES.map((mode) => (
          <button
            key={mode}
            type="button"
            role="tab"
            aria-selected={mode === chosen}
            onClick={() => change({ premiumMode: mode })}
          >
            <strong>{t(`premium_mv_${mode}`)}</strong> <small>{t(`one_click_mv_mode_${mode}_short`)}</small>
          </button>
        ))}
      </div>
      <p className="one-click-usage">
        <strong>{t(`premium_mv_${chosen}`)}</strong> {t(`one_click_mv_mode_${chosen}_usage`)}
      </p>
    </>
  );
}

export function Settings({ form, change, ratios }: SettingsProps & { ratios: string[] }) {
  const { t } = useTranslation('viduVideo');
  const textField = (field: 'title' | 'style' | 'prompt') => ({
    label: t(`${field}_label`),
    placeholder: t(`one_click_mv_${field}_placeholder`),
    hint: t(`one_click_mv_${field}_hint`),
    value: form[field],
    maxLength: ONE_CLICK_LIMITS[field],
    onChange: (value: string) => change({ [field]: value }),
  });

  return (
    <div className="mv-form-grid">
      <TextInput {...textField('title')} />
      <SelectInput
        label={t('aspect_label')}
        hint={t('one_click_mv_aspect_hint')}
        value={form.aspectRatio}
        options={ratios.map((value) => ({ value }))}
        onChange={(aspectRatio) => change({ aspectRatio })}
      />
      <TextInput {...textField('style')} />
      <TextInput {...textField('prompt')} rows={4} counted />
      <div>
        <CheckInput
          label={t('add_subtitle')}
          value={form.addSubtitle}
          onChange={(addSubtitle) => change({ addSubtitle })}
        />
        {form.addSubtitle && <SubtitleColor form={form} change={change} />}
        <p className="mv-form-hint">{t('one_click_mv_subtitle_hint')}</p>
      </div>
    </div>
  );
}

function SubtitleColor({ form, change }: SettingsProps) {
  const { t } = useTranslation('viduVideo');
  return (
    <div className="one-click-color">
      <TextInput
        label={t('subtitle_color')}
        value={form.subtitleColor}
        maxLength={7}
        onChange={(subtitleColor) => change({ subtitleColor })}
      />
      <input
        type="color"
        aria-label={t('subtitle_color')}
        value={effectiveSubtitleColor(form)}
        onChange={(event) => change({ subtitleColor: event.target.value.toUpperCase() })}
      />
      {!isHexColor(form.subtitleColor) && <ErrorLine text={t('one_click_mv_invalid_color')} />}
    </div>
  );
}
