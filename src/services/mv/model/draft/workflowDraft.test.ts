import {
  storedCharacter,
  storedFullDraft,
  storedScript,
  storedSetting,
  storedShot,
} from '@testing/mvRecords';
import { describe, expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { DEFAULT_MV_CHARACTERS } from '../generation/characterSlots';
import { BUILTIN_VISUAL_STYLES } from '../visualStyles';
import { hasPendingWorkflowImages } from './draftImages';
import { normalizeWorkflowDraft } from './workflowDraft';

const read = (stored: unknown) => normalizeWorkflowDraft(stored)!;
const throughJson = (value: unknown): unknown => JSON.parse(JSON.stringify(value));
const image = { image_url: 'https://a.test/image.png' };

describe('saving and opening', () => {
  test('loses nothing of a full draft', () => {
    expect(read({ workflowDraft: storedFullDraft(), other: 1 })).toMatchObject(storedFullDraft());
  });

  test('changes nothing, however often it happens', () => {
    const draft = read(storedFullDraft());
    expect(read(throughJson(draft))).toStrictEqual(draft);
  });

  test("reads the server's snake-case names", () => {
    const camelOnly =
      /^(productionPlanContract|updatedAt|creativeBrief|generatedScripts|visualStylePlan|selectedScript|characterMode|characterRevision|\w+ImageModel)$/;
    const inSnakeCase = (record: JsonRecord) =>
      Object.fromEntries(
        Object.entries(record).map(([key, value]) => [
          camelOnly.test(key) ? key : key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
          value,
        ]),
      );
    const stored = storedFullDraft();
    const renamed = inSnakeCase({
      ...stored,
      videoGeneration: inSnakeCase(stored.videoGeneration as JsonRecord),
    });
    expect(read(renamed)).toEqual(read(stored));
  });

  test('survives damage at any depth, and keeps the work beside it', () => {
    const junk = [null, 'x', [null, 7], { toString: 1, valueOf: 1 }];
    const stored = storedFullDraft();
    const work = ['song', 'generatedScripts', 'characterImages', 'storyboards', 'beatSegmentPlan'] as const;
    const workBeside = (section: string) => {
      const draft = read(stored);
      return JSON.stringify(work.filter((key) => key !== section).map((key) => draft[key]));
    };
    const damageEachField = (holder: JsonRecord, parentSection?: string) => {
      for (const [key, intact] of Object.entries(holder)) {
        const section = parentSection ?? key;
        const expected = workBeside(section);
        for (const value of junk) {
          holder[key] = value;
          expect(workBeside(section), `${section}: ${key}`).toBe(expected);
        }
        holder[key] = intact;
        if (typeof intact === 'object' && intact) damageEachField(intact as JsonRecord, section);
      }
    };
    damageEachField(stored);
  });
});

test('metadata without a draft gives the defaults; anything but an object gives none', () => {
  expect(read({ other: 1 })).toMatchObject({
    version: 1,
    musicMode: 'vocal',
    protagonistCount: 1,
    song: null,
    generatedScripts: [],
    characters: DEFAULT_MV_CHARACTERS,
    sceneImageModel: 'VESARO-image-2',
  });
  expect(['draft', [], null].map(normalizeWorkflowDraft)).toEqual([null, null, null]);
});

const styleIds = BUILTIN_VISUAL_STYLES.slice(0, 4).map(({ id }) => id);
const storyboards = [storedShot('a', image), storedShot('pending'), storedShot('b', image)];
const characterImages = [storedCharacter('x1', 1), storedCharacter('x2', 1), storedCharacter('y1', 2)];

test.each<[string, JsonRecord, JsonRecord]>([
  ['a count as text', { protagonistCount: '2' }, { protagonistCount: 2 }],
  ['too many leads', { protagonistCount: 3 }, { protagonistCount: 1 }],
  [
    'either name of the mode',
    { musicMode: 'vocal', music_mode: 'instrumental' },
    { musicMode: 'instrumental' },
  ],
  ['a flag as text', { singleVisualStyle: 'true' }, { singleVisualStyle: false }],
  ['an embedded MV type', { mvType: { id: 'beat-sync' } }, { mvTypeId: 'beat-sync' }],
  ['the time of a cached copy', { cachedAt: 'then' }, { updatedAt: 'then' }],
  ['a retired image model', { scriptImageModel: 'old' }, { scriptImageModel: 'VESARO-image-2' }],
  ['a long brief', { creativeBrief: 'x'.repeat(600) }, { creativeBrief: 'x'.repeat(500) }],
  [
    'bad counters',
    { characterRevision: { a: '2', b: -1, c: 'x', d: null } },
    { characterRevision: { a: 2, d: 0 } },
  ],
  [
    'unknown and repeated styles',
    { userSelectedStyleIds: ['unknown', styleIds[0], ...styleIds] },
    { userSelectedStyleIds: styleIds.slice(0, 3) },
  ],
  ['no storyboard selection', { storyboards }, { selectedStoryboards: ['a', 'b'], selectedStoryboard: 'a' }],
  [
    'an emptied selection',
    { storyboards, selectedStoryboards: [] },
    { selectedStoryboards: [], selectedStoryboard: '' },
  ],
  ['a single selection', { storyboards, selected_storyboard: ' b ' }, { selectedStoryboards: ['b'] }],
  [
    'a selection of unusable storyboards',
    { storyboards, selectedStoryboards: ['b', 'pending', 'gone', 'b', 'a'] },
    { selectedStoryboards: ['b', 'a'] },
  ],
  [
    'two images of one lead',
    { characterImages, selectedCharacters: ['y1', 'x2', 'x1'], selectedCharacter: 'gone' },
    { selectedCharacters: ['x2', 'y1'], selectedCharacter: 'x2' },
  ],
  ['a single character', { characterImages, selectedCharacter: 'y1' }, { selectedCharacters: ['y1'] }],
])('reads %s', (_name, stored, expected) => {
  const draft = read(stored);
  expect(draft).toEqual({ ...draft, ...expected });
});

test.each<[string, JsonRecord, number[]]>([
  ['the stored length', { songDurationMs: 65_000 }, [65]],
  ["the song's length", { song: { title: 'a', audioUrl: 'b', metadata: { duration_ms: 60_000 } } }, [60]],
  ["the recognition's length", { lyricsRecognition: { duration: '0:55' } }, [55]],
  ['nothing when no length is known', {}, [70, 95]],
])('subtitles are fitted to %s', (_name, stored, ends) => {
  const subtitles = [
    { start: 50, end: 70, text: 'a' },
    { start: 90, end: 95, text: 'b' },
  ];
  const { videoGeneration } = read({ ...stored, videoGeneration: { subtitles } });
  expect(videoGeneration?.subtitles.map(({ end }) => end)).toEqual(ends);
});

test('version drafts get their defaults, and need their storyboard and a usable setting', () => {
  const edit = { storyboard: storedShot('other'), setting: storedSetting };
  const { videoGeneration } = read({
    storyboards: ['a', 'b', 'c', 'd'].map((id) => storedShot(id)),
    videoGeneration: {
      versionDrafts: {
        a: { ...edit, base_version_number: 2 },
        b: { ...edit, operation: 'replace' },
        c: { ...edit, setting: { ...storedSetting, duration_seconds: 0 } },
        d: { ...edit, storyboard: { title: 'No text' } },
        gone: edit,
      },
    },
  });
  expect(Object.keys(videoGeneration!.versionDrafts)).toEqual(['a', 'b']);
  expect(videoGeneration?.versionDrafts).toMatchObject({
    a: { storyboard: { id: 'a' }, operation: 'create', versionNumber: 3, versionId: 'a:draft:3' },
    b: { baseVersionId: 'b:version:1', versionId: 'b:version:1', versionNumber: 1 },
  });
});

test.each<[JsonRecord, boolean]>([
  [storedFullDraft(), false],
  [{ storyboards: [storedShot('a', { image_status: 'failed' })] }, false],
  [{ generatedScripts: [storedScript('a')] }, true],
  [{ characterImages }, true],
  [{ characterGenerationInput: { clientRequestId: 'a', status: 'running' } }, true],
  [{ storyboards }, true],
  [{ storyboards: [storedShot('a', { ...image, last_frame_status: 'pending' })] }, true],
])('pending images hold a save back (%#)', (stored, isPending) => {
  expect(hasPendingWorkflowImages(read(stored))).toBe(isPending);
});
