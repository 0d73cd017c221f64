import { fingerprint } from '@/lib/crypto/fingerprint';
import { type MvWorkflowDraft, normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { resolveMvTypeId } from '@/services/mv/model/mvTypes';
import { counterpartIn, hasSameCut, withSegmentEdits } from '@/services/mv/model/plans/beatSegmentPlan';
import { hasLength } from '@/services/mv/model/plans/productionOptions';
import { cellsOfDraft, type DraftCells, draftOfCells, pick } from './draftCells';
import { GENERATED, isDiscarded } from './generations';
import { ANALYSIS, withTypedPrompts } from './newerWork';
import { BEAT_PLANS } from './resets';
import type { SavedWork } from './state';
import type { MvTextKey } from './texts';

/** The segments that the user has changed: the server plans them itself. */
function segmentEdits({ beatSegmentPlan: plan, initialBeatSegmentPlan: initial }: MvWorkflowDraft) {
  const fieldsOf = (segment?: { start_ms: number; end_ms: number; visual_description: string }) =>
    segment && [segment.start_ms, segment.end_ms, segment.visual_description].join();
  return plan?.segments
    .map((segment) => [segment.segment_id, fieldsOf(segment), fieldsOf(counterpartIn(initial, segment))])
    .filter(([, edited, planned]) => edited !== planned);
}

const SONG = ['musicMode', 'song', 'songLyrics'] as const;
const STYLES = ['userSelectedStyleIds', 'singleVisualStyle', 'aiCreateVisualStyle'] as const;
const FIELDS = [...SONG, ...STYLES, 'protagonistCount', 'creativeBrief', 'aspectRatio'] as const;

/** `normalizeWorkflowDraft` needs these to read the other edits. */
const THEIR_CONTEXT = [
  'mvTypeId',
  'beatSegmentPlan',
  'initialBeatSegmentPlan',
  'characterImages',
  'selectedCharacter',
  'selectedCharacters',
  'storyboards',
  'videoGeneration',
] as const;

/** The user's edits, normalised like a stored draft so that two copies can be compared. */
function editsIn({ draft }: SavedWork) {
  const stored = normalizeWorkflowDraft(pick(draft, [...FIELDS, ...THEIR_CONTEXT]))!;
  return {
    ...pick(stored, FIELDS),
    song: stored.song && pick(stored.song, ['id', 'title']),
    mvTypeId: resolveMvTypeId(stored.mvTypeId),
    segments: segmentEdits(stored) ?? [],
    leads: [...stored.selectedCharacters].sort(),
    versions: stored.videoGeneration?.versionDrafts ?? {},
  };
}

type Edits = ReturnType<typeof editsIn>;

interface Part {
  edits: (keyof Edits)[];
  /** These must come from the same copy, or else from `join`. */
  cells: (keyof DraftCells)[];
  /**
   * For what both devices have edited, perhaps in different places: adds to the first copy what only the second one has
   * changed since their common base.
   */
  join?: (first: DraftCells, second: DraftCells, base: Partial<DraftCells>) => Partial<DraftCells>;
}

const isSame = (one: unknown, other: unknown): boolean => fingerprint(one) === fingerprint(other);

const LYRICS = ['songLyrics', 'songLyricsSource', 'lyricsRecognition', 'vocalLyricsSnapshot'] as const;

/** The title and the lyrics of one song. */
const joinSong: Part['join'] = (first, second, base) => {
  const songs = [first, second, base].map(({ musicMode, song }) => [musicMode, song?.id]);
  if (!songs.every((song) => isSame(song, songs[0]))) return {};
  return {
    ...(isSame(first.song?.title, base.song?.title) && pick(second, ['song'])),
    ...(isSame(first.songLyrics, base.songLyrics) && pick(second, LYRICS)),
  };
};

/** Texts and boundaries of the segments. */
const joinSegments: Part['join'] = (first, second, base) => {
  const [own, other] = [first.beatSegmentPlan, second.beatSegmentPlan];
  if (!own || !other || !base.beatSegmentPlan) return {};
  const joined = withSegmentEdits(other, own, base.beatSegmentPlan);
  if (!joined.segments.every(hasLength)) return {};
  return hasSameCut(joined, own) ? {} : { beatSegmentPlan: { ...joined, status: 'draft' } };
};

/** The edits of different storyboards. */
const joinVersions: Part['join'] = (
  { versionDrafts: first },
  { versionDrafts: second },
  { versionDrafts: base },
) => {
  const ids = Object.keys({ ...second, ...first });
  const joined = ids.map((id) => [id, isSame(first[id], base?.[id]) ? second[id] : first[id]]);
  return { versionDrafts: Object.fromEntries(joined.filter(([, draft]) => draft)) };
};

/** What two devices may edit independently. Lyrics belong to their song, and styles to a type of video. */
const PARTS: Part[] = [
  { edits: [...SONG], cells: [...SONG, ...LYRICS, 'segmentPlan'], join: joinSong },
  { edits: ['mvTypeId', ...STYLES], cells: ['mvTypeId', ...STYLES] },
  { edits: ['protagonistCount'], cells: ['protagonistCount'] },
  { edits: ['creativeBrief'], cells: ['creativeBrief'] },
  { edits: ['aspectRatio'], cells: ['aspectRatio'] },
  { edits: ['segments'], cells: [...BEAT_PLANS], join: joinSegments },
  {
    edits: ['leads'],
    cells: [
      'characterImages',
      'characterGenerationInput',
      ...GENERATED.leads.choices,
      'discardedGenerations',
    ],
  },
  { edits: ['versions'], cells: ['versionDrafts'], join: joinVersions },
];

export function editedPart(work: SavedWork): unknown[] {
  const all = editsIn(work);
  return PARTS.map(({ edits }) => pick(all, edits));
}

/** Copies that an earlier version of the app has kept name the versions of this. */
export function formerEditedPart(work: SavedWork): unknown[] {
  const { song, mvTypeId, segments, leads, versions, ...fields } = editsIn(work);
  return [fields, song, mvTypeId, segments, leads, versions];
}

/** Null if this device has discarded what the other one may have worked on. */
export function joinWork(device: SavedWork, server: SavedWork, isOwn: boolean[]): SavedWork | null {
  const { scriptGenerationInput: scripts, storyboardGenerationInput: storyboards } = server.draft;
  if (isDiscarded(device.draft, scripts) || isDiscarded(device.draft, storyboards)) return null;
  const [own, stored] = [cellsOfDraft(device.draft), cellsOfDraft(server.draft)];
  const { base } = device;
  const cells = { ...own };
  for (const [index, part] of PARTS.entries()) {
    const [first, second] = isOwn[index] ? [own, stored] : [stored, own];
    Object.assign(cells, pick(first, part.cells), base && part.join?.(first, second, base));
  }
  if (cells.song?.id !== own.song?.id) Object.assign(cells, pick(stored, ['analysis', ...ANALYSIS]));
  if (cells.characterImages === stored.characterImages)
    cells.characterImages = withTypedPrompts(
      stored.characterImages,
      base?.characterImages ?? [],
      own.characterImages,
    );
  return { ...device, draft: draftOfCells(cells, server.draft, device.draft.songDurationMs) };
}

const NAMED_EDITS: [MvTextKey, (keyof Edits)[]][] = [
  ['project_song_label', ['song']],
  ['changed_lyrics', ['songLyrics']],
  ['creative_brief_title', ['creativeBrief']],
  ['creative_direction', ['musicMode', 'mvTypeId', ...STYLES, 'protagonistCount', 'aspectRatio']],
  ['beat_segment_title', ['segments']],
  ['selected_character', ['leads']],
  ['changed_storyboards', ['versions']],
];

/** Names what the user has edited differently in two copies. */
export function differencesBetween(...copies: [SavedWork, SavedWork]): MvTextKey[] {
  const [one, other] = copies.map(editsIn);
  return NAMED_EDITS.flatMap(([name, edits]) =>
    fingerprint(pick(one!, edits)) === fingerprint(pick(other!, edits)) ? [] : [name],
  );
}
