import type { TFunction } from 'i18next';
import { clockTime } from '@/lib/media/clockTime';
import { publicVideoModelLabel } from '@/services/media/publicModelLabel';
import { formatLocalDate } from '@/services/time/dateFormats';
import {
  isLyricsMv,
  type MvVaultItem,
  mvAspectRatio,
  mvDurationSeconds,
  mvText,
} from '@/services/vault/model/mvItem';

export type MvListTab = 'works' | 'materials';

/** The texts of an MV's card and dialog. */
export function describeMv(item: MvVaultItem, tab: MvListTab, t: TFunction<'memo'>) {
  const isClip = tab === 'materials';
  const workType = isLyricsMv(item) ? 'lyrics' : 'creative';
  const model = mvText(item, 'video_model', 'kling_model');
  const song = mvText(item, 'source_audio_title');
  const ratio = mvAspectRatio(item);
  const template = /\d+$/.exec(mvText(item, 'layout'))?.[0];
  const seconds = mvDurationSeconds(item);
  const duration = seconds === null ? '' : clockTime(seconds);
  const date = item.created_at && formatLocalDate(item.created_at);

  const details = [
    { label: t('vault.mv_video_model'), value: model && publicVideoModelLabel(model) },
    { label: t('vault.mv_source_audio'), value: song },
    { label: t('vault.mv_aspect_ratio'), value: ratio },
    { label: t('vault.mv_layout'), value: template ? t('vault.mv_layout_value', { number: template }) : '' },
    { label: t('vault.mv_duration'), value: duration },
    { label: t('vault.mv_created_at'), value: date },
  ];
  return {
    title: item.title.trim() || t(`vault.mv_${tab}`),
    type: t(`vault.mv_type_${isClip ? 'material' : workType}`),
    summary: song || t(isClip ? 'vault.mv_material_summary' : 'vault.mv_detail_summary'),
    ratio,
    duration,
    date,
    details: details.filter(({ value }) => value),
  };
}
