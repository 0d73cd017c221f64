import { useTranslation } from 'react-i18next';
import { ANY_STYLE_VALUE, GENRE_KEYS } from '@/services/music/musicStyles/vocabulary';
import { ChipPicker } from './ChipPicker';
import { FormCard, type FormCardFrame } from './FormCard';
import { GenreDescriptions } from './GenreDescriptions';
import { bilingualOption } from './labels';
import { MAX_GENRES, toggleSelection } from './selection';

interface GenreCardProps extends FormCardFrame {
  showImportanceTag?: boolean;
  selectedGenres: readonly string[];
  customGenres: readonly string[];
  genreMeta: string;
  setSelectedGenres: (selection: string[]) => void;
  /** Returns false to refuse the text. */
  addCustomItem: (text: string, kind: 'genre') => boolean;
  removeCustomItem: (text: string, kind: 'genre') => void;
}

/** Selects a primary and a secondary genre. */
export function GenreCard({
  showImportanceTag = true,
  selectedGenres,
  customGenres,
  genreMeta,
  setSelectedGenres,
  addCustomItem,
  removeCustomItem,
  ...frame
}: GenreCardProps) {
  const { t, i18n } = useTranslation('music');
  const title = t('card_genre_title');
  return (
    <FormCard
      {...frame}
      title={title}
      tag={showImportanceTag ? t('important_tag') : undefined}
      summary={genreMeta}
    >
      <ChipPicker
        label={title}
        options={[ANY_STYLE_VALUE, ...GENRE_KEYS].map((key) => bilingualOption(key, i18n.language))}
        selected={selectedGenres}
        ranks={[t('genre_primary'), t('genre_secondary')]}
        onSelect={(genre) => setSelectedGenres(toggleSelection(selectedGenres, genre, MAX_GENRES))}
        customChips={customGenres}
        editing={{
          placeholder: t('custom_ph_genre'),
          onAdd: (text) => addCustomItem(text, 'genre'),
          onRemove: (text) => removeCustomItem(text, 'genre'),
        }}
      />
      <p className="style-hint">{t('genre_multi_hint')}</p>
      <GenreDescriptions selected={selectedGenres} />
    </FormCard>
  );
}
