/*
 * Chooses the texts of the works grid from the labels a page supplies, with built-in Chinese texts
 * or the generic label where an optional one is missing.
 */
import type { ProfileWork } from '@/services/works/profileWorks';
import { isMvClipWork } from './model/workFacts';

type TitledLabel = (title: string) => string;

/** The texts of the grid, which each page takes from its own namespace. */
export interface WorksGridLabels {
  emptyDescription: string;
  music: string;
  image: string;
  playlist?: string;
  generic: string;
  mv?: string;
  mvWork?: string;
  mvClip?: string;
  private?: string;
  /** Shown in place of a missing image. */
  imageFallback: string;
  playWork: TitledLabel;
  openWork?: TitledLabel;
  likeWork?: TitledLabel;
  unlikeWork?: TitledLabel;
  collectWork?: TitledLabel;
  uncollectWork?: TitledLabel;
  manageWork?: TitledLabel;
}

/**
 * `playWork` has no entry, because each page must supply it.
 */
const DEFAULT_VERBS = {
  openWork: '查看作品',
  likeWork: '喜欢',
  unlikeWork: '取消喜欢',
  collectWork: '收藏',
  uncollectWork: '取消收藏',
  manageWork: '管理作品',
};

/**
 * Without a label of the page, `collectWork` and the title "Blue" give "收藏 Blue".
 */
export const actionLabel = (
  labels: WorksGridLabels,
  action: keyof typeof DEFAULT_VERBS,
  title: string,
): string => labels[action]?.(title) ?? `${DEFAULT_VERBS[action]} ${title}`;

export function workTypeLabel(work: ProfileWork, labels: WorksGridLabels): string {
  switch (work.work_type) {
    case 'music':
    case 'image':
    case 'playlist':
      return labels[work.work_type] || labels.generic;
    case 'mv':
      // A clip never takes the `mv` label: without `mvClip` it gets the built-in text. Other MVs
      // try `mvWork`, then `mv`. Empty labels are skipped as well.
      return isMvClipWork(work) ? labels.mvClip || '片段' : labels.mvWork || labels.mv || 'MV';
    default:
      return labels.generic;
  }
}
