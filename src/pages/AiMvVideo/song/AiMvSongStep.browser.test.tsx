/*
 * Renders the song step in a real browser with plain props and checks what a user sees and can
 * press. A shared set of default props describes a project in which nothing is chosen; each test
 * overrides the few props it is about. `show` mounts the step and returns its container, and the
 * locators below it search the whole page, so each test has to leave the document empty for the
 * next one. The style choices are held in a small host component, because those tests click
 * through several states in a row.
 */
import { touch } from '@testing/pointer';
import { signInAsNewAccount, world } from '@testing/world';
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { normalizeMvSong } from '@/services/mv/model/song/song';
import { normalizeSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { AiMvSongStep, type AiMvSongStepProps } from './AiMvSongStep';

/**
 * No source is given, and the instrumental case below expects the label of the music vault. So the
 * title is shown as a heading and not as an editable field.
 */
const song = normalizeMvSong({ title: '海风', audioUrl: `${world.origin}/media/tunes/song-step/3.wav` });

/**
 * The mocks in here are created once and shared by all tests, so their calls add up. A test that
 * counts calls passes its own mock, as the retry test does.
 */
const untouched: AiMvSongStepProps = {
  songPageLocked: false,
  musicMode: 'vocal',
  protagonistCount: 1,
  song: null,
  songDurationMs: 0,
  uploading: false,
  songError: '',
  libraryLoading: false,
  audioPreviewRange: null,
  audioTimelineZoom: 1,
  audioAnalysis: null,
  audioAnalysisRunning: false,
  audioAnalysisProgress: 0,
  audioAnalysisError: '',
  songLyrics: '',
  hasTimestampedLyrics: false,
  lyricsRecognizing: false,
  lyricsStatusText: '',
  lyricsError: '',
  hasLyricsOffer: false,
  analysis: null,
  analysisLoading: false,
  analysisError: '',
  hasAnalysisResult: false,
  songFacts: [],
  mvTypes: [
    { id: 'beat-sync', title: '节奏卡点型', desc: '', tags: [], cover: '/favicon.png', tone: 'dance' },
  ],
  selectedMvType: '',
  briefField: null,
  selectedStyleIds: [],
  singleVisualStyle: false,
  aiCreateVisualStyle: false,
  selectedRatio: '',
  scriptError: '',
  scriptLoading: false,
  scriptImageModel: 'VESARO-image-2',
  isWorkflowResetDisabled: false,
  onMusicModeChange: vi.fn(),
  onLocalSongTitleChange: vi.fn(),
  onCommitLocalSongTitle: vi.fn(),
  onOpenLocalFile: vi.fn(),
  onOpenLibrary: vi.fn(),
  onSongDuration: vi.fn(),
  onRetryAudioAnalysis: vi.fn(),
  onRecognizeLyrics: vi.fn(),
  onTakeLyricsOffer: vi.fn(),
  onSongLyricsChange: vi.fn(),
  onAnalyzeSong: vi.fn(),
  onOpenMvType: vi.fn(),
  onProtagonistCountChange: vi.fn(),
  onVisualStyleIdsChange: vi.fn(),
  onSingleVisualStyleChange: vi.fn(),
  onAiCreateVisualStyleChange: vi.fn(),
  onRatioChange: vi.fn(),
  onResetWorkflow: vi.fn(),
  onScriptImageModelChange: vi.fn(),
  onGenerateScripts: vi.fn(),
};

/** Keeps the style choice in its state, as the page does. */
function Host(overrides: Partial<AiMvSongStepProps>) {
  // The three values and their setters are passed after the defaults and before `overrides`, so a
  // test can still fix any of them by a prop.
  const [selectedStyleIds, onVisualStyleIdsChange] = useState<string[]>([]);
  const [singleVisualStyle, onSingleVisualStyleChange] = useState(false);
  const [aiCreateVisualStyle, onAiCreateVisualStyleChange] = useState(false);
  return (
    <MemoryRouter>
      <AiMvSongStep
        {...untouched}
        {...{ selectedStyleIds, singleVisualStyle, aiCreateVisualStyle }}
        {...{ onVisualStyleIdsChange, onSingleVisualStyleChange, onAiCreateVisualStyleChange }}
        {...overrides}
      />
    </MemoryRouter>
  );
}

/**
 * Cleanup is registered before the first render, so it also happens when the heading never appears
 * and the wait below fails. `root.render` doesn't finish synchronously, hence the wait: a test
 * that reads `textContent` right after `show` would otherwise find an empty container.
 */
async function show(overrides: Partial<AiMvSongStepProps> = {}) {
  const container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);
  onTestFinished(() => {
    root.unmount();
    container.remove();
  });
  root.render(<Host {...overrides} />);
  await expect.element(page.getByRole('heading', { name: '歌曲&视觉' })).toBeVisible();
  return container;
}

const button = (name: string) => page.getByRole('button', { name });
const checkbox = (name: string) => page.getByRole('checkbox', { name });
/**
 * Takes the last child of each slot, which holds the name of the style. The list is read anew on
 * each call, so `expect.poll` can repeat it until React has rendered.
 */
const slots = () =>
  [...document.querySelectorAll('.mv-styles-slots li')].map((slot) => slot.lastChild?.textContent);

beforeAll(async () => {
  await signInAsNewAccount();
});

// The texts are looked up in the joined text of the step, where neighbouring elements have no
// space between them. '分析失败重试' is therefore the error directly followed by its retry button.
// 'ABCDEFGH情绪标签未返回' proves three things at once: the twelve instruments are cut to eight, the mood
// heading follows, and its empty list shows the fallback. 65_400 ms appear as 1:05.
test.each<[string, Partial<AiMvSongStepProps>, shown: string[], hidden: string[]]>([
  [
    'no song, after a failed upload',
    { songError: '上传失败' },
    ['选择歌曲后显示波形图', '上传失败'],
    ['音乐分析'],
  ],
  [
    'an instrumental',
    { song, musicMode: 'instrumental' },
    ['音乐仓库 · 时长 读取中', '音乐分析'],
    ['识别歌词'],
  ],
  ['a song without lyrics', { song, songDurationMs: 65_400 }, ['时长 1:05', '歌词', '识别歌词'], []],
  ['untimed lyrics', { song, songLyrics: '啦啦' }, ['2/5000', '识别歌词', '需要时间戳'], []],
  ['timed lyrics', { song, hasTimestampedLyrics: true }, ['已含时间戳'], ['识别歌词']],
  ['a failed structure analysis', { song, audioAnalysisError: '分析失败' }, ['分析失败重试'], []],
  [
    'a structure analysis that runs again',
    { song, audioAnalysisError: '分析失败', audioAnalysisRunning: true, audioAnalysisProgress: 40 },
    ['音频结构 40%'],
    ['分析失败'],
  ],
  [
    'a partial description',
    { song, hasAnalysisResult: true, analysis: normalizeSongAnalysis({ instrument: [...'ABCDEFGHIJKL'] }) },
    ['音乐风格未返回', 'ABCDEFGH情绪标签未返回', '未返回文本描述'],
    ['整体概述'],
  ],
])('shows what belongs to %s', async (_, props, shown, hidden) => {
  const { textContent } = await show(props);
  // Comparing the offending texts with an empty list makes a failure name them, where a boolean
  // would only say that something was wrong.
  expect(shown.filter((text) => !textContent?.includes(text))).toEqual([]);
  expect(hidden.filter((text) => textContent?.includes(text))).toEqual([]);
});

test('the lock leaves only what changes nothing', async () => {
  const container = await show({
    song,
    audioAnalysisError: '失败',
    songPageLocked: true,
  });
  // This wait has to come before the list of controls is taken. That list is read once without a
  // retry, and the play button belongs in it as soon as it is enabled.
  await expect.element(button('播放')).toBeEnabled();
  const usable = [...container.querySelectorAll(':is(button, input, textarea, select):not(:disabled)')];
  // The card of the MV type stays usable because it opens details and selects nothing, and the
  // last button just unfolds the style section. A new control that ignores the lock makes this
  // list longer and the test fail.
  expect(usable.map((control) => control.getAttribute('aria-label') ?? control.textContent)).toEqual([
    '播放',
    '节奏卡点型',
    '展开视觉风格模式',
  ]);
});

test('styles fill the script slots in order, and the two modes exclude each other', async () => {
  await show();
  await button('展开视觉风格模式').click();
  // Three choices fill the three slots, so a fourth style is disabled until one of them is taken
  // back.
  for (const name of ['原色情节剧', '心理悬疑窥视', '青绿山水长卷']) await checkbox(name).click();
  await expect.element(checkbox('月光暗黑童话')).toBeDisabled();
  // Taking back the first style moves the other two up, and the slot that becomes free at the end
  // shows the text for a style made from the script.
  await checkbox('取消第 1 个').click();
  await expect.poll(slots).toEqual(['心理悬疑窥视', '青绿山水长卷', '随剧本原创']);

  // In single style mode the first chosen style fills all three slots. The second one stays chosen
  // but can't be changed.
  await checkbox('单一风格创作').click();
  await expect.poll(slots).toEqual(Array(3).fill('心理悬疑窥视'));
  await expect.element(checkbox('青绿山水长卷')).toBeDisabled();

  // Turning on the AI mode ends the single style mode, and choosing a style then ends the AI mode.
  await checkbox('全部由AI创作').click();
  await expect.poll(slots).toEqual(Array(3).fill('随剧本原创'));
  await expect.element(checkbox('单一风格创作')).not.toBeChecked();
  await checkbox('月光暗黑童话').click();
  await expect.element(checkbox('全部由AI创作')).not.toBeChecked();
});

// A finger that moves 5 px still counts as a tap, while 9 px count as scrolling and must not
// choose the card. The same click follows in both cases, so the distance alone decides.
test.each([
  [5, true],
  [9, false],
])('after a move of %i px on a style card, chosen is %s', async (distance, isChosen) => {
  await show();
  await button('展开视觉风格模式').click();
  const box = (await checkbox('原色情节剧').findElement()) as HTMLInputElement;
  touch(box, 'down');
  touch(box, 'move', 0, distance);
  touch(box, 'up', 0, distance);
  box.click();
  expect(box.checked).toBe(isChosen);
});

test("a style's full image opens once the catalog is there, and Escape closes it", async () => {
  const container = await show();
  await button('展开视觉风格模式').click();
  // Waits for the images of all 40 cards, which appear once the catalog is loaded.
  await expect.poll(() => container.querySelectorAll('.mv-style-card img').length).toBe(40);
  await button('查看视觉风格原图：心理悬疑窥视').click();
  // `naturalWidth` is 0 until an image has loaded, so 1280 shows that the large image has arrived
  // and not just its element.
  await expect
    .poll(() => document.querySelector<HTMLImageElement>('[role=dialog] img')?.naturalWidth)
    .toBe(1280);
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('offers the retry of a failed analysis beside the refusal that it causes', async () => {
  const onRetryAudioAnalysis = vi.fn();
  // The search is limited to the footer because the song panel shows a retry button too, and a
  // locator that matches two elements can't be clicked. The script error has to be the exact text
  // that the step compares with, or the footer shows no button.
  const footer = await show({
    song,
    audioAnalysisError: '音频分析失败，请重试',
    scriptError: '音频结构计划尚未就绪',
    onRetryAudioAnalysis,
  }).then((step) => step.querySelector('footer')!);
  await page.elementLocator(footer).getByRole('button', { name: '重试' }).click();
  expect(onRetryAudioAnalysis).toHaveBeenCalledOnce();
});
