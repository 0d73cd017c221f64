import type { JsonRecord } from '@/lib/values';

/* MV records as the server stores them, each with only the fields that make it valid. */

export const MEDIA_HOST = 'media.test';

export const storedScript = (id: string, fields: JsonRecord = {}) => ({
  id,
  title: `Title of ${id}`,
  summary: 'Summary',
  body: 'Body',
  ...fields,
});

export const storedCharacter = (id: string, lead: number, fields: JsonRecord = {}) => ({
  id,
  character_index: lead,
  prompt: 'A singer',
  ...fields,
});

export const storedShot = (id: string, fields: JsonRecord = {}) => ({
  id,
  title: `Title of ${id}`,
  final_text: 'A street at night',
  ...fields,
});

export const storedSegment = (id: string, start_ms: number, end_ms: number, fields: JsonRecord = {}) => ({
  segment_id: id,
  start_ms,
  end_ms,
  visual_description: 'Rain',
  ...fields,
});

export const storedClip = (id: string, start: number, seconds: number, fields: JsonRecord = {}) => ({
  clip_id: id,
  task_id: `task-${id}`,
  storyboard_id: 'shot_01',
  start,
  trim_out: seconds,
  ...fields,
});

export const storedSetting = { model: 'kling-3.0', resolution: '720p', duration_seconds: 5 };

const image_url = `https://${MEDIA_HOST}/image.png`;
const beatPlan = () => ({ schema_version: 'beat-segment-v1', segments: [storedSegment('seg_1', 0, 6000)] });

/** A project at its last step that uses every field of the draft. */
export const storedFullDraft = (): JsonRecord => ({
  version: 2,
  productionPlanContract: 'split-v1',
  updatedAt: '2026-01-02T00:00:00Z',
  song: { id: 'song', title: 'Night', audioUrl: 'https://a.test/song.mp3' },
  songDurationMs: 60_000,
  musicMode: 'instrumental',
  songLyrics: '[00:01]la',
  songLyricsSource: 'manual',
  lyricsRecognition: { provider: 'x' },
  vocalLyricsSnapshot: { lyrics: '[00:02]lo', source: 'recognized', recognition: { provider: 'y' } },
  analysis: { tags: ['calm'], summary: 'Calm' },
  audioAnalysis: { schema_version: 'v1', beats: [{ time_ms: 500.5 }], spectral: {} },
  audioAnalysisTask: { task_id: 'task', status: 'succeeded' },
  segmentPlan: { confirmed: true, segments: [{ end_ms: 6000 }] },
  mvTypeId: 'beat-sync',
  protagonistCount: 2,
  creativeBrief: 'Neon',
  userSelectedStyleIds: ['vsm_bamboo_ink_wuxia'],
  singleVisualStyle: true,
  aiCreateVisualStyle: true,
  aspectRatio: '9:16',
  musicReferencePlan: { schema_version: 'music-reference-v2', duration_ms: 60_000 },
  musicDirectionPlan: {
    schema_version: 'music-direction-v2',
    status: 'ready',
    units: [{ unit_id: 'u1', end_ms: 6000, audio_profile: { tempo: { global_bpm: 90 }, mood: 'dark' } }],
  },
  beatSegmentPlan: { ...beatPlan(), status: 'confirmed' },
  initialBeatSegmentPlan: beatPlan(),
  branchProductionPlan: {
    schema_version: 'branch-production-v2',
    units: [{ unit_id: 'u1', subshots: [{}] }],
  },
  modeProfile: { schema_version: 'mode-profile-v1' },
  materialManifests: [{ unit_id: 'u1' }],
  modelMatches: [{ unit_id: 'u1' }],
  scenePlan: {
    schema_version: 'scene-plan-v1',
    locations: [{ states: [{ state_id: 'night', confirmation_status: 'confirmed', media_url: image_url }] }],
  },
  sceneAssetCandidates: { night: [{ id: 'asset', current_version_id: 'v1' }] },
  visualStylePlan: {
    schema_version: 'visual-style-plan-v1',
    mode: {
      id: 'ink',
      version: '1',
      natural_language: { visual_style: 'Ink', color_lighting: 'Grey', grain_texture: 'Paper' },
    },
  },
  generatedScripts: [storedScript('script_1', { image_url, scenes: [{ description: 'Pier' }] })],
  selectedScript: 'script_1',
  scriptGenerationInput: { clientRequestId: 'a', status: 'succeeded', brief: 'Neon' },
  characterMode: 'vault',
  characters: [{ promptOverride: 'Taller' }],
  characterRevision: { 'lead-a': 1 },
  characterImages: [storedCharacter('x1', 1, { image_url }), storedCharacter('y1', 2, { image_url })],
  selectedCharacter: 'y1',
  selectedCharacters: ['x1', 'y1'],
  characterGenerationInput: { clientRequestId: 'b' },
  characterAssetsNeedReview: true,
  sceneAssetsNeedReview: true,
  storyboards: [
    storedShot('shot_01', {
      image_url,
      end_ms: 6000,
      subshots: [{ target_ms: 100 }],
      cut_points: [{ at_ms: 100 }],
      reference_image_assets: [{ url: image_url }],
      reference_audio_assets: [{ source_type: 'project_song', trim_end_ms: 6000 }],
    }),
    storedShot('shot_02', { image_url }),
  ],
  selectedStoryboards: ['shot_02'],
  selectedStoryboard: 'shot_02',
  storyboardGenerationInput: { clientRequestId: 'c', batchId: 'batch' },
  scriptImageModel: 'VESARO-image-2-2K',
  characterImageModel: 'VESARO-image-2-4K',
  sceneImageModel: 'VESARO-banana-2',
  storyboardImageModel: 'VESARO-banana-pro-1K',
  videoGeneration: {
    timeline: [storedClip('a', 0, 5), storedClip('b', 5, 5)],
    transitions: [{ from_clip_id: 'a', to_clip_id: 'b', type: 'fade', duration: 0.5 }],
    subtitles: [{ start: 40, end: 44, text: 'la' }],
    clipSettings: { shot_01: storedSetting },
    selectedVersionIds: { shot_01: 'v2' },
    versionDrafts: { shot_01: { storyboard: storedShot('shot_01'), setting: storedSetting } },
    lastExport: { task_id: 'export' },
  },
});
