import { useTranslation } from 'react-i18next';
import { MOOD_OPTIONS } from '@/services/music/musicStyles/vocabulary';
import { ChipPicker } from './ChipPicker';
import { FormCard, type FormCardFrame } from './FormCard';
import { moodOptions } from './labels';
import { knownMoods, MAX_MOODS, toggleSelection } from './selection';

interface MoodCardProps extends FormCardFrame {
  showImportanceTag?: boolean;
  selectedMoods: readonly string[];
  customMoods: readonly string[];
  moodMeta: string;
  setSelectedMoods: (selection: string[]) => void;
  /** Returns false to refuse the text. */
  addCustomItem: (text: string, kind: 'mood') => boolean;
  removeCustomItem: (text: string, kind: 'mood') => void;
}

/** Selects up to three moods and scenes. */
export function MoodCard({
  showImportanceTag = true,
  selectedMoods,
  customMoods,
  moodMeta,
  setSelectedMoods,
  addCustomItem,
  removeCustomItem,
  ...frame
}: MoodCardProps) {
  const { t, i18n } = useTranslation('music');
  const { t: tCommon } = useTranslation('common');
  const title = t('card_mood_title');
  const toggle = (mood: string) =>
    setSelectedMoods(toggleSelection(knownMoods(selectedMoods, customMoods), mood, MAX_MOODS));

  return (
    <FormCard
      {...frame}
      title={title}
      tag={showImportanceTag ? t('important_tag') : undefined}
      summary={moodMeta}
    >
      <ChipPicker
        label={title}
        options={moodOptions(MOOD_OPTIONS, i18n.language)}
        selected={selectedMoods}
        showChecks
        onSelect={toggle}
        customChips={customMoods}
        editing={{
          placeholder: t('custom_ph_mood'),
          onAdd: (text) => addCustomItem(text, 'mood'),
          onRemove: (text) => removeCustomItem(text, 'mood'),
        }}
      />
      <p className="style-hint">
        {tCommon('hint.multi_select_max', { max: MAX_MOODS })} <em>{tCommon('hint.avoid_contradiction')}</em>
      </p>
    </FormCard>
  );
}
