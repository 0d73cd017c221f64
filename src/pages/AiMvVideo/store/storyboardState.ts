import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvVersionDraft } from '@/services/mv/model/clips/versionDrafts';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';

export interface MaterialTarget {
  storyboardId: string;
  target: 'last_frame' | 'reference_image' | 'reference_audio' | 'reference_video';
}

/** Which version the edit is based on, and which one it will become. */
export type VersionEditContext = Omit<MvVersionDraft, 'storyboard' | 'setting' | 'updatedAt'>;

export interface VersionEditor {
  context: VersionEditContext;
  setting: MvClipSetting;
  /** The version as it was when the editor opened. */
  opened: MvStoryboard;
  openedSetting: MvClipSetting;
}

export interface PendingVersionDeletion {
  storyboardId: string;
  storyboardSequence: number;
  version: { id: string; number: number };
}

export const NO_STORYBOARD_EDIT = {
  /** The edited copy of a storyboard, or with `versionEditor` of one of its video versions. */
  editDraft: null as MvStoryboard | null,
  editTagsText: '',
  versionEditor: null as VersionEditor | null,
  showAdjustmentChoice: false,
  storyboardEditError: '',
};

export const NO_STORYBOARD_DETAIL = {
  storyboardDetailId: '',
  /** The storyboard whose original image is shown. */
  expandedImageId: '',
};

/** The transient state of the third and fourth step. */
export const STORYBOARD_STEP = {
  ...NO_STORYBOARD_EDIT,
  ...NO_STORYBOARD_DETAIL,
  storyboardLoading: false,
  storyboardError: '',
  retryingStoryboardIds: [] as string[],
  storyboardEditBusy: false,
  usedMaterialsId: '',
  materialTarget: null as MaterialTarget | null,
  /** The material update that is running. */
  storyboardAssetBusy: null as MaterialTarget | null,
  pendingVersionDeletion: null as PendingVersionDeletion | null,
  /** The shot whose clips were removed from the timeline because another version was chosen. */
  versionUpdatedSequence: null as number | null,
};
