import { MASTERING_PRESETS, type MasteringPreset } from '@/services/music/model/mastering';
import { DEFAULT_SEPARATION_MODEL, type SeparationModel } from '@/services/music/model/separation';
import type { MixResultVariant } from '../model/mix';
import type { PendingSource, SeparableSong, StemGroup } from '../model/sources';
import type { StemTrack, TrackSettings, WaveStyle } from '../model/track';

/** The user's work, as a reset leaves it. */
export const BLANK_WORK = {
  tracks: [] as StemTrack[],
  selectedTrackId: null as string | null,
  undoStack: [] as TrackSettings[][],
  loadingSource: false,
  group: null as StemGroup | null,
  /** A chosen group that couldn't be read. */
  unreadGroupId: '',

  showGroupPicker: false,
  pendingSource: null as PendingSource | null,
  modelKey: DEFAULT_SEPARATION_MODEL,
  separating: false,
  /** New stems that would have replaced an edited mix. */
  offeredGroup: null as StemGroup | null,
  sepStatus: '',

  exporting: false,
  exportStatus: '',
  resultVariants: [] as MixResultVariant[],
  masteringEnabled: false,
  selectedMasteringKeys: [...MASTERING_PRESETS] as MasteringPreset[],

  playing: false,
  /** Where the preview rests or last started, from 0 to 1; the transport knows where it is while it plays. */
  playhead: null as number | null,
  waveStyle: 'half' as WaveStyle,
  zoom: 1,
  viewStart: 0,
  waveHeightScale: 1,
  /** The brush's width, in percent of a track. */
  editSpan: 0.3,
};

export const EMPTY_LISTS = {
  /** Null until they have been listed. */
  models: null as SeparationModel[] | null,
  groups: [] as StemGroup[],
  songs: [] as SeparableSong[],
  loadingLists: false,
  listsFailed: false,
};

export type MixerState = typeof BLANK_WORK & typeof EMPTY_LISTS;

export const selectedTrackOf = ({ tracks, selectedTrackId }: MixerState): StemTrack | undefined =>
  tracks.find(({ id }) => id === selectedTrackId);
