/*
 * Renders step 03 of the cover form: collapsible cards for the description, the moods and the
 * genres inside one tool card. Values are read field by field from the form, and each edit goes
 * back as a patch through updateForm, which also saves the form. Which cards are open is kept in
 * the store's openCards, outside the saved form. The edit button in the header sets stepReady back
 * to false, and ModeSection then shows its own button again.
 */
import { useTranslation } from 'react-i18next';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { FormCard, type FormCardFrame } from '@/features/generation/stylePicker/FormCard';
import { GenreCard } from '@/features/generation/stylePicker/GenreCard';
import { MoodCard } from '@/features/generation/stylePicker/MoodCard';
import { TextBox } from '../../layout/TextBox';
import { addCustomStyle, removeCustomStyle, type StyleKind } from '../form/edits';
import { DESCRIPTION_LENGTH } from '../form/engines';
import { descriptionSummary, selectionSummary } from '../form/summaries';
import type { CardName } from '../store/context';
import { useActions, useCover, useCoverStore, useField } from '../store/hooks';

/**
 * Holds no open state itself, since the frame comes from ConfigSection. The text box gets only the
 * maximum length. A text below the minimum is accepted here, and refusalOf rejects it, trimmed,
 * when a cover is ordered, and opens this card again.
 */
function DescriptionCard(frame: FormCardFrame) {
  const { t } = useTranslation('coverMusic');
  const { t: musicText } = useTranslation('music');
  const { updateForm } = useActions();
  const description = useField('inspiration');
  const label = t('style_prompt_label');

  return (
    <FormCard
      {...frame}
      title={label}
      tag={musicText('required_tag')}
      summary={descriptionSummary(description)}
    >
      <TextBox
        label={label}
        placeholder={t('style_prompt_placeholder')}
        counterSuffix={label}
        rows={3}
        maxLength={DESCRIPTION_LENGTH.max}
        value={description}
        onChange={(inspiration) => updateForm({ inspiration })}
      />
    </FormCard>
  );
}

export function ConfigSection() {
  const { t, i18n } = useTranslation('coverMusic');
  // The chip callbacks below need the store itself, to read the form at the moment of the call
  // instead of the one from this render.
  const store = useCoverStore();
  const { updateForm, toggleCard } = useActions();
  const openCards = useCover((state) => state.openCards);
  const mode = useField('coverMode');
  const moods = useField('selectedMoods');
  const genres = useField('selectedGenres');
  const customMoods = useField('customMoods');
  const customGenres = useField('customGenres');

  // Ties a card to its name in openCards. With openCards at ['description'], frameOf('mood', '02')
  // is closed, and its onToggle adds 'mood' to the list.
  const frameOf = (card: CardName, displayNumber: string): FormCardFrame => ({
    displayNumber,
    open: openCards.includes(card),
    onToggle: () => toggleCard(card),
  });
  const chipCard = {
    showImportanceTag: false,
    // Builds the patch on the latest form. If two chips were added before the next render, a patch
    // made from rendered values could lose the first. A null patch writes nothing, and the false
    // result tells the card that the text wasn't added.
    addCustomItem(text: string, kind: StyleKind): boolean {
      const patch = addCustomStyle(store.getState().form, text, kind);
      if (patch) updateForm(patch);
      return patch !== null;
    },
    removeCustomItem: (text: string, kind: StyleKind) =>
      updateForm(removeCustomStyle(store.getState().form, text, kind)),
  };
  const editButton = (
    <button type="button" className="button button--small" onClick={() => updateForm({ stepReady: false })}>
      {t('mode_edit')}
    </button>
  );

  return (
    <ToolCard
      bare
      number="03"
      title={t('config_step_title')}
      tag={t(`mode_${mode}`)}
      headerAction={editButton}
    >
      <DescriptionCard {...frameOf('description', '01')} />
      <MoodCard
        {...frameOf('mood', '02')}
        {...chipCard}
        selectedMoods={moods}
        customMoods={customMoods}
        moodMeta={selectionSummary(moods, i18n.language)}
        setSelectedMoods={(selectedMoods) => updateForm({ selectedMoods })}
      />
      <GenreCard
        {...frameOf('genre', '03')}
        {...chipCard}
        selectedGenres={genres}
        customGenres={customGenres}
        genreMeta={selectionSummary(genres, i18n.language)}
        setSelectedGenres={(selectedGenres) => updateForm({ selectedGenres })}
      />
    </ToolCard>
  );
}
