import { localizeStyleTag } from '@/services/music/musicStyles/tags';
import type { Track } from '../model/track';

const MAX_TAGS = 3;

export const trackMetaLine = ({ genre, moods }: Track, language: string): string =>
  [genre ?? '', ...moods]
    .filter(Boolean)
    .slice(0, MAX_TAGS)
    .map((tag) => localizeStyleTag(tag, language))
    .join(' · ');
