/*
 * Maps the page's translations onto the label set of the works grid, resolving plain texts at the
 * call and titled ones when a label is needed.
 */
import type { TFunction } from 'i18next';
import type { WorksGridLabels } from '@/features/works/workLabels';

export const gridLabels = (t: TFunction<'creativeInspiration'>): WorksGridLabels => ({
  emptyDescription: t('workDescEmpty'),
  music: t('workTypeMusic'),
  image: t('workTypeImage'),
  playlist: t('workTypePlaylist'),
  mvWork: t('workTypeMv'),
  mvClip: t('workTypeMvClip'),
  generic: t('workTypeGeneric'),
  imageFallback: t('imageFallback'),
  // These stay functions because the title is known only for each card.
  playWork: (title) => t('playWorkAria', { title }),
  likeWork: (title) => t('likeWorkAria', { title }),
  unlikeWork: (title) => t('unlikeWorkAria', { title }),
  collectWork: (title) => t('collectWorkAria', { title }),
  uncollectWork: (title) => t('uncollectWorkAria', { title }),
});
