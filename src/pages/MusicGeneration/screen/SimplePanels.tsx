import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ChipPicker } from '@/features/generation/stylePicker/ChipPicker';
import { GenreDescriptions } from '@/features/generation/stylePicker/GenreDescriptions';
import { bilingualOption, moodOptions } from '@/features/generation/stylePicker/labels';
import { toggleSelection } from '@/features/generation/stylePicker/selection';
import {
  ANY_STYLE_VALUE,
  MOOD_OPTIONS,
  QUICK_GENRE_KEYS,
  QUICK_MOOD_KEYS,
} from '@/services/music/musicStyles/vocabulary';
import { MAX_SIMPLE_MOODS } from '../form/edits';
import { isInstrumental } from '../form/form';
import { useActions, useField, useForm } from '../store/hooks';
import { Group } from './fields/Group';
import { LyricsEditor } from './fields/LyricsEditor';
import { DirectionBox } from './fields/TextBoxes';
import { LanguageGroup, VocalChoice, VoiceGroup } from './fields/VocalFields';
import './fields/fields.css';

interface PanelProps {
  number: string;
  title: string;
  description?: string;
  children: ReactNode;
}

const Panel = ({ number, title, description, children }: PanelProps) => (
  <section className="vm-panel">
    <header className="vm-panel-head">
      <span>{number}</span>
      <h2>{title}</h2>
      {description && <p className="style-hint">{description}</p>}
    </header>
    {children}
  </section>
);

function StylePanel() {
  const { t, i18n } = useTranslation('music');
  const { updateForm } = useActions();
  const genres = useField('selectedGenres');
  const moods = useField('selectedMoods');
  const customMoods = useField('customMoods');
  // Includes moods that were chosen in the pro form, so that they can be deselected here.
  const shownMoods = MOOD_OPTIONS.filter(({ key }) => QUICK_MOOD_KEYS.includes(key) || moods.includes(key));
  const selectSimpleGenre = (genre: string) => updateForm({ selectedGenres: [genre] });
  const toggleSimpleMood = (mood: string) =>
    updateForm({ selectedMoods: toggleSelection(moods, mood, MAX_SIMPLE_MOODS) });

  return (
    <Panel number="02" title={t('simple_style_title')} description={t('simple_style_desc')}>
      <Group label={t('card_genre_title')} english="Genre">
        <ChipPicker
          label={t('card_genre_title')}
          options={[ANY_STYLE_VALUE, ...QUICK_GENRE_KEYS].map((key) => bilingualOption(key, i18n.language))}
          selected={genres}
          onSelect={selectSimpleGenre}
        />
        <GenreDescriptions selected={genres} />
      </Group>
      <Group label={t('card_mood_title')} english="Mood">
        <ChipPicker
          label={t('card_mood_title')}
          options={moodOptions(shownMoods, i18n.language)}
          customChips={customMoods.filter((mood) => moods.includes(mood))}
          selected={moods}
          showChecks
          onSelect={toggleSimpleMood}
        />
        <p className="style-hint">{t('simple_mood_hint')}</p>
      </Group>
    </Panel>
  );
}

export function SimplePanels() {
  const { t } = useTranslation('music');
  const hasVocals = !useForm(isInstrumental);
  return (
    <>
      <Panel number="01" title={t('simple_inspiration_title')}>
        <DirectionBox warning={(count) => t('simple_inspiration_min', { count })} />
        <Group label={t('simple_vocal_title')}>
          <p className="style-hint">{t('simple_vocal_desc')}</p>
          <VocalChoice />
        </Group>
        {hasVocals && <LanguageGroup />}
        {hasVocals && <VoiceGroup />}
      </Panel>
      <StylePanel />
      {hasVocals && (
        <Panel number="03" title={t('simple_lyrics_title')}>
          <LyricsEditor />
        </Panel>
      )}
    </>
  );
}
