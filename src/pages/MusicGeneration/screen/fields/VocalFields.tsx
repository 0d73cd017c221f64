/*
 * Offers the choice between vocals and an instrumental, and the pickers for vocal language and
 * voice type. Selections and custom entries live in the form. Where the new value depends on the
 * current form, the change runs as a rule through edit; where a finished patch is at hand, it goes
 * straight to updateForm. Pro mode additionally lets the user add and remove custom entries.
 */
import { useTranslation } from 'react-i18next';
import { Choices } from '@/features/generation/Choices';
import { ChipPicker } from '@/features/generation/stylePicker/ChipPicker';
import { withEnglish } from '@/features/generation/stylePicker/labels';
import { ANY_STYLE_VALUE } from '@/services/music/musicStyles/vocabulary';
import { vocalLanguagesForModel } from '@/services/music/musicStyles/vocalLanguages';
import {
  addCustomLanguage,
  addCustomVoiceType,
  pickLanguage,
  removeCustomLanguage,
  removeCustomVoiceType,
  setVocalChoice,
} from '../../form/edits';
import { isInstrumental } from '../../form/form';
import { MUSIC_MODELS } from '../../form/models';
import { vocalLanguageLabel, voiceLabel } from '../../form/summaries';
import { useActions, useField, useForm } from '../../store/hooks';
import { Group } from './Group';

/**
 * The neutral value comes first and is therefore the first chip.
 */
const VOICES = [ANY_STYLE_VALUE, 'female', 'male', 'child'];

/**
 * The form is asked through isInstrumental which card is selected, and setVocalChoice turns the
 * clicked card into a patch, so this component needs no knowledge of the fields behind the choice.
 */
export function VocalChoice() {
  const { t } = useTranslation('music');
  const { edit } = useActions();
  return (
    <Choices
      variant="cards"
      label={t('simple_vocal_title')}
      value={useForm(isInstrumental) ? 'instrumental' : 'vocal'}
      options={[
        { value: 'vocal', label: t('simple_vocal_with'), description: t('simple_vocal_with_desc') },
        {
          value: 'instrumental',
          label: t('simple_vocal_instrumental'),
          description: t('simple_vocal_instrumental_desc'),
        },
      ]}
      onChange={(choice) => edit(setVocalChoice, choice)}
    />
  );
}

export function LanguageGroup() {
  const { t, i18n } = useTranslation('music');
  const { edit, updateForm } = useActions();
  const mode = useField('creationMode');
  const { languageCode } = MUSIC_MODELS[useField('musicModel')];
  // The languages on offer depend on both the model and the mode, so changing either can change
  // this list. Each label is built in Chinese and handed to withEnglish together with its English
  // form and the interface language.
  const options = vocalLanguagesForModel(languageCode, mode).map((value) =>
    withEnglish(
      { value, label: vocalLanguageLabel(value, 'zh-CN') },
      vocalLanguageLabel(value, 'en'),
      i18n.language,
    ),
  );
  const editing = {
    placeholder: t('custom_ph_lang'),
    clearOnEscape: true,
    // The edit returns false when the rule refuses the text, and that result is passed on to the
    // picker.
    onAdd: (text: string) => edit(addCustomLanguage, text),
    onRemove: (text: string) => edit(removeCustomLanguage, text),
  };

  return (
    <Group label={t('lang_label')} english="Language" guide="language">
      <ChipPicker
        label={t('lang_label')}
        options={options}
        selected={[useField('vocalLang')]}
        onSelect={(language) => updateForm(pickLanguage(language))}
        customChips={useField('customLangs')}
        editing={mode === 'pro' ? editing : undefined}
      />
    </Group>
  );
}

/**
 * Unlike the language picker, this one gets its custom chips in pro mode only. In simple mode the
 * spread receives false, which adds no props.
 */
export function VoiceGroup() {
  const { t, i18n } = useTranslation('music');
  const { edit, updateForm } = useActions();
  const isPro = useField('creationMode') === 'pro';
  const customVoiceTypes = useField('customVoiceTypes');
  const options = VOICES.map((value) => {
    const option = { value, label: voiceLabel(value, i18n.language) };
    // Pro mode uses the label in the interface language alone; simple mode passes it through
    // withEnglish.
    return isPro ? option : withEnglish(option, voiceLabel(value, 'en'), i18n.language);
  });
  const editing = {
    placeholder: t('custom_ph_voice'),
    clearOnEscape: true,
    onAdd: (text: string) => edit(addCustomVoiceType, text),
    onRemove: (text: string) => edit(removeCustomVoiceType, text),
  };

  return (
    <Group label={t('vocal_label')} english="Vocal">
      <ChipPicker
        label={t('vocal_label')}
        options={options}
        selected={[useField('voiceType')]}
        onSelect={(voiceType) => updateForm({ voiceType })}
        {...(isPro && { customChips: customVoiceTypes, editing })}
      />
    </Group>
  );
}
