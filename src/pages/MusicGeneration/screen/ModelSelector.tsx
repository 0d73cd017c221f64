import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { Choices } from '@/features/generation/Choices';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { isInstrumental, supportsLanguage } from '../form/form';
import { MUSIC_MODEL_NAMES, type MusicModelName, modelCapability } from '../form/models';
import { vocalLanguageLabel } from '../form/summaries';
import { useActions, useField, useForm, useMusicPageStore } from '../store/hooks';
import { CapabilityDot } from './fields/CapabilityDot';

export function ModelSelector() {
  const { t, i18n } = useTranslation('music');
  const store = useMusicPageStore();
  const { updateForm } = useActions();
  const capabilities = useMusicCapabilities();
  const instrumental = useForm(isInstrumental);
  const language = vocalLanguageLabel(useField('vocalLang'), i18n.language);
  /** A chosen model that can't sing the current language, until the user has agreed to change that. */
  const [pendingModel, setPendingModel] = useState<MusicModelName | null>(null);

  function switchTo(musicModel: MusicModelName): void {
    setPendingModel(null);
    updateForm({ musicModel });
  }

  function selectMusicModel(model: MusicModelName): void {
    if (supportsLanguage(model, store.getState().form)) switchTo(model);
    else setPendingModel(model);
  }

  const options = MUSIC_MODEL_NAMES.map((value) => {
    const capability = modelCapability(value, instrumental);
    return {
      value,
      label: t(`music_model_${value}`),
      description: t(`music_model_${value}_desc`),
      disabled: !isCapabilityAvailable(capabilities, capability),
      mark: <CapabilityDot capabilities={capabilities} capability={capability} />,
    };
  });

  return (
    <>
      <Choices
        variant="cards"
        label={t('music_model_aria')}
        value={useField('musicModel')}
        options={options}
        onChange={selectMusicModel}
      />
      {pendingModel && (
        <ConfirmDialog
          open
          title={t('model_switch_language_title')}
          message={t('model_switch_language_message', { model: t(`music_model_${pendingModel}`), language })}
          warning=""
          confirmLabel={t('model_switch_yes')}
          cancelLabel={t('model_switch_no')}
          onConfirm={() => switchTo(pendingModel)}
          onCancel={() => setPendingModel(null)}
        />
      )}
    </>
  );
}
