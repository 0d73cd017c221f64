/*
 * Maps a page's translate function to the labels that the works grid expects.
 */
import type { WorksGridLabels } from '@/features/works/workLabels';
import type { TextKey } from '@/texts/keys';

/** Both profile pages have these texts, each in their own namespace. */
type Translate = (key: TextKey<'my'> & TextKey<'social'>, values?: { title: string }) => string;

/**
 * The plain texts are looked up at once, so the labels have to be built again after a change of
 * language.
 */
export const profileGridLabels = (t: Translate): WorksGridLabels => ({
  emptyDescription: t('work_desc_empty'),
  music: t('work_type_music'),
  image: t('work_type_image'),
  playlist: t('work_type_playlist'),
  generic: t('work_type_generic'),
  imageFallback: t('work_type_image_fallback'),
  // The labels from here on are functions, because the title is known only when the grid draws a
  // work.
  playWork: (title) => t('work_play_aria', { title }),
  likeWork: (title) => t('work_like_aria', { title }),
  unlikeWork: (title) => t('work_unlike_aria', { title }),
  collectWork: (title) => t('work_collect_aria', { title }),
  uncollectWork: (title) => t('work_uncollect_aria', { title }),
});
