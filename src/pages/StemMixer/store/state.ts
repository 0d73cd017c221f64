import type { JsonRecord } from '@/lib/values';
import { MASTERING_PRESETS, type MasteringPreset } from '@/services/music/model/mastering';
import { DEFAULT_SEPARATION_MODEL, type SeparationModel } from '@/services/music/model/separation';
import type { MixResultVariant } from '../model/mix';
import type { PendingSource, StemGroup } from '../model/sources';
import type { StemTrack, TrackSettings, WaveStyle } from '../model/track';

/** The state of the user's work after a reset. */
export const BLANK_WORK = {
  tracks: [] as StemTrack[],
  selectedTrackId: null as string | null,
  undoStack: [] as TrackSettings[][],
  loadingSource: false,
  group: null as StemGroup | null,
  /** The chosen group, if it couldn't be loaded. */
  unreadGroupId: '',

  showGroupPicker: false,
  pendingSource: null as PendingSource | null,
  modelKey: DEFAULT_SEPARATION_MODEL,
  separating: false,
  uploading: false,
  /** New stems that are only offered, because they would replace an edited mix. */
  offeredGroup: null as StemGroup | null,
  sepStatus: '',

  /** Asked before a mix that was edited is replaced. */
  question: null as { proceed(): void } | null,

  exporting: false,
  exportStatus: '',
  resultVariants: [] as MixResultVariant[],
  masteringEnabled: false,
  selectedMasteringKeys: [...MASTERING_PRESETS] as MasteringPreset[],

  playing: false,
  /**
   * Where the preview is paused or has last started, from 0 to 1. During playback only the transport
   * knows the position.
   */
  playhead: null as number | null,
  waveStyle: 'half' as WaveStyle,
  zoom: 1,
  viewStart: 0,
  waveHeightScale: 1,
  /** The brush's width, in percent of a track. */
  editSpan: 0.3,
};

export const EMPTY_LISTS = {
  /** Null until they are loaded. */
  models: null as SeparationModel[] | null,
  groups: [] as StemGroup[],
  vaultSongs: [] as JsonRecord[],
  loadingLists: false,
  listsFailed: false,
};

export type MixerState = typeof BLANK_WORK & typeof EMPTY_LISTS;

export const selectedTrackOf = ({ tracks, selectedTrackId }: MixerState): StemTrack | undefined =>
  tracks.find(({ id }) => id === selectedTrackId);
