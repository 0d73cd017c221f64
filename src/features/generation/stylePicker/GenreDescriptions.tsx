import { useTranslation } from 'react-i18next';
import { GENRE_KEYS, withoutAnySelection } from '@/services/music/musicStyles/vocabulary';
import { optionLabel } from './labels';
import './Chips.css';

/** A description of each selected genre. */
export function GenreDescriptions({ selected }: { selected: readonly string[] }) {
  const { t, i18n } = useTranslation('music');
  const genres = withoutAnySelection(selected);
  if (genres.length === 0) return null;

  return (
    <dl className="genre-descriptions">
      {genres.map((genre) => {
        const key = GENRE_KEYS.find((known) => known === genre);
        return (
          <div key={genre}>
            <dt>{optionLabel(genre, i18n.language)}</dt>
            <dd>{t(key ? `${key}_desc` : 'guide_custom_genre_hint')}</dd>
          </div>
        );
      })}
    </dl>
  );
}
