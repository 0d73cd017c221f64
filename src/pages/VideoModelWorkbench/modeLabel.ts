/*
 * Translates known mode ids and returns unknown ones unchanged.
 */
import { isViduModeId } from '@/services/mv/model/vidu';
import { i18next } from '@/texts/setup';

export const modeLabel = (id: string): string =>
  isViduModeId(id) ? i18next.t(`mode_${id}`, { ns: 'viduVideo' }) : id;
