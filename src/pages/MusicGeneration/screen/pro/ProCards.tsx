/*
 * Lays out the pro form as a column of collapsible cards, followed by the lyrics panel. ProCards
 * derives from the form whether the song has vocals, and that one answer decides if the language,
 * vocal and lyrics parts are mounted. The cards share no props beyond this: each reads its own
 * fields from the store and writes them back through updateForm or edit. Their open state comes
 * from useCardFrame.
 */
import { useTranslation } from 'react-i18next';
import { ChipPicker } from '@/features/generation/stylePicker/ChipPicker';
import { FormCard } from '@/features/generation/stylePicker/FormCard';
import { GenreCard } from '@/features/generation/stylePicker/GenreCard';
import { plainOption } from '@/features/generation/stylePicker/labels';
import { MoodCard } from '@/features/generation/stylePicker/MoodCard';
import { knownMoods } from '@/features/generation/stylePicker/selection';
import { ANY_STYLE_VALUE, VOCAL_TONE_KEYS } from '@/services/music/musicStyles/vocabulary';
import { addCustomChip, type ChipKind, removeCustomChip } from '../../form/edits';
import { isInstrumental, MIN_PROMPT_LENGTH, SECTION } from '../../form/form';
import { genreSummary, listSummary, vocalLanguageLabel, vocalSummary } from '../../form/summaries';
import { useActions, useField, useForm } from '../../store/hooks';
import { Group } from '../fields/Group';
import { LyricsEditor } from '../fields/LyricsEditor';
import { DirectionBox } from '../fields/TextBoxes';
import { LanguageGroup, VocalChoice, VoiceGroup } from '../fields/VocalFields';
import { InstrumentCard } from './InstrumentCard';
import { RhythmCard } from './RhythmCard';
import { useCardFrame } from './useCardFrame';

/**
 * The summary names the vocal language only for songs with vocals, to match the language picker,
 * which is absent for an instrumental.
 */
function DescriptionCard({ hasVocals }: { hasVocals: boolean }) {
  const { t, i18n } = useTranslation('music');
  // Looked up for instrumentals as well, because a hook may not be called conditionally.
  const language = vocalLanguageLabel(useField('vocalLang'), i18n.language);
  return (
    <FormCard
      {...useCardFrame('01', SECTION.description)}
      title={t('card_desc_title')}
      tag={t('required_tag')}
      summary={hasVocals ? t('desc_meta', { language }) : t('desc_meta_instrumental')}
    >
      <Group label={t('inspiration_label')} english="Direction">
        <DirectionBox warning={(count) => `至少输入 ${MIN_PROMPT_LENGTH} 个字，当前 ${count} 字`} />
      </Group>
      <Group label={t('creation_type_label')} english="Type">
        <VocalChoice />
      </Group>
      {hasVocals && <LanguageGroup />}
    </FormCard>
  );
}

/**
 * Both cards hand back the complete new selection, which replaces the old list in the form.
 */
function StyleCards() {
  const { t, i18n } = useTranslation('music');
  const { edit, updateForm } = useActions();
  const moods = useField('selectedMoods');
  const customMoods = useField('customMoods');
  const genres = useField('selectedGenres');
  // One pair of handlers serves both cards, since each call names the kind of chip it is about.
  // The rule then works on the form as it is at that moment, not on the one from the last render.
  const customItems = {
    addCustomItem: (text: string, kind: ChipKind) => edit(addCustomChip, text, kind),
    removeCustomItem: (text: string, kind: ChipKind) => edit(removeCustomChip, text, kind),
  };

  return (
    <>
      <MoodCard
        {...useCardFrame('02', SECTION.mood)}
        {...customItems}
        selectedMoods={moods}
        customMoods={customMoods}
        moodMeta={listSummary(knownMoods(moods, customMoods), i18n.language)}
        setSelectedMoods={(selectedMoods) => updateForm({ selectedMoods })}
      />
      <GenreCard
        {...useCardFrame('03', SECTION.genre)}
        {...customItems}
        selectedGenres={genres}
        customGenres={useField('customGenres')}
        genreMeta={genreSummary(genres, [t('genre_primary'), t('genre_secondary')], i18n.language)}
        setSelectedGenres={(selectedGenres) => updateForm({ selectedGenres })}
      />
    </>
  );
}

/**
 * Mounted only for songs with vocals. Tone has a fixed set of options here, without custom
 * entries.
 */
function VocalCard() {
  const { t, i18n } = useTranslation('music');
  const { updateForm } = useActions();
  // The summary is computed from the whole form, so it can combine several fields. The language is
  // passed in because the form itself does not hold it.
  const summary = useForm((form) => vocalSummary(form, i18n.language));
  return (
    <FormCard {...useCardFrame('04', SECTION.vocal)} title={t('card_vocal_title')} summary={summary}>
      <VoiceGroup />
      <Group label={t('tone_label')} english="Tone">
        <ChipPicker
          label={t('tone_label')}
          options={[ANY_STYLE_VALUE, ...VOCAL_TONE_KEYS].map((key) => plainOption(key, i18n.language))}
          selected={[useField('tone')]}
          onSelect={(tone) => updateForm({ tone })}
        />
      </Group>
    </FormCard>
  );
}

export function ProCards() {
  const { t } = useTranslation('music');
  // Changing the type to instrumental unmounts the vocal parts, and with them local state such as
  // the expanded lyrics box. The card numbers are fixed, so an instrumental shows 01, 02, 03, 05
  // and 06 without closing the gap.
  const hasVocals = !useForm(isInstrumental);
  return (
    <>
      <DescriptionCard hasVocals={hasVocals} />
      <StyleCards />
      {hasVocals && <VocalCard />}
      <RhythmCard />
      <InstrumentCard />
      {hasVocals && (
        <section className="vm-panel">
          <Group label={t('lyrics_label')} english="Lyrics">
            <LyricsEditor />
          </Group>
        </section>
      )}
    </>
  );
}
