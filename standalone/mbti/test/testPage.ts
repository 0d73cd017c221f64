import { copyTextToClipboard } from '@/lib/dom/copyText';
import { createElement } from '@/lib/dom/createElement';
import { createToast } from '@/lib/dom/createToast';
import { isFramed, postToParent } from '@/lib/dom/frameMessages';
import { onceStorageFull, STORAGE_NOTICE_MS } from '@/lib/storage/storageFull';
import { readText } from '@/lib/storage/storedRecord';
import { parseStoredSession, SESSION_STORAGE_KEY, userIdOf } from '@/platform/sessionShapes';
import { APP_WEB_HOST } from '@/platform/settings';
import { justTested, type MbtiPayload, toMbtiProfileFields } from '@/services/insight/model/mbtiDimensions';
import type { MbtiTheme } from '@/services/insight/model/mbtiThemes';
import { mbtiInvitationUrl, savePendingMbtiResult } from '@/services/insight/model/pendingMbtiResult';
import { asAnswer, buildMbtiPayload, type MbtiScoreResult } from '../engine/scoring';
import { createHeader } from '../shared/header';
import { startParticleBackground } from '../shared/particles';
import { POLE_NAMES } from '../shared/poleNames';
import { createResultView } from '../shared/resultView';
import { asLanguage, getT } from '../shared/texts';
import { createIntroCard, createVersionTabs } from './introScreen';
import { createProgressBar } from './progressBar';
import { createQuestionScreen } from './questionScreen';
import { createTestRun } from './testRun';
import './testPage.css';

const TOAST_MS = 3000;

/** The differences between the test page and its legacy version. */
interface TestPageOptions {
  startTheme: MbtiTheme;
  isShuffled: boolean;
  /** Whether the result messages contain the page's language. */
  reportsLanguage: boolean;
  keepsProgressWithResult: boolean;
  /** Opens the result elsewhere; without it the page shows the result itself. */
  openResult?: (payload: MbtiPayload, theme: MbtiTheme, lang: string) => void;
}

/** The app reads the result from there, and stores it for the account. False when the device's storage is full. */
const storeResult = (payload: MbtiPayload): boolean =>
  savePendingMbtiResult(
    justTested(toMbtiProfileFields(payload)),
    userIdOf(parseStoredSession(readText(SESSION_STORAGE_KEY))),
  );

export function startTestPage(options: TestPageOptions) {
  let lang: string = asLanguage(new URLSearchParams(location.search).get('lang')) ?? 'zh';
  let lastResult: MbtiScoreResult | undefined;

  const toast = createToast('toast', TOAST_MS);
  const run = createTestRun({
    isShuffled: options.isShuffled,
    onChange: render,
    onJump: (count, place) => toast.show(getT(lang)['toast.unanswered'](count, place)),
  });
  onceStorageFull(() => toast.show(getT(lang)['toast.notKept'], STORAGE_NOTICE_MS));
  const tabs = createVersionTabs(run);
  const header = createHeader({
    startTheme: options.startTheme,
    onBack: isFramed() ? goBack : undefined,
    onLanguageChange: applyLang,
    middle: tabs.element,
  });
  const progress = createProgressBar();
  const question = createQuestionScreen(run, handleFinish);
  const screens = {
    intro: createElement('div', 'screen'),
    question: question.element,
    result: createElement('div', 'screen'),
  };

  function render(): void {
    const state = run.state();
    const t = getT(lang);
    tabs.render(t);
    progress.render(state, t);
    progress.element.hidden =
      state.screen === 'intro' || (state.screen === 'result' && !options.keepsProgressWithResult);
    if (state.screen === 'intro') screens.intro.replaceChildren(createIntroCard(run, t));
    if (state.screen === 'question') question.render(lang);
    if (screens[state.screen].hidden) window.scrollTo(0, 0);
    for (const [name, element] of Object.entries(screens)) element.hidden = name !== state.screen;
  }

  function applyLang(code: string): void {
    if (!code || code === lang) return;
    lang = code;
    header.showLanguage(lang);
    if (run.state().screen === 'question') render();
    else run.showIntro();
  }

  function postMbtiResultMessage(type: string, result: MbtiScoreResult): void {
    postToParent({ type, data: buildMbtiPayload(result), ...(options.reportsLanguage && { lang }) });
  }

  function goBack(): void {
    if (lastResult) postMbtiResultMessage('MBTI_BACK_WITH_RESULT', lastResult);
    else postToParent({ type: 'MBTI_BACK' });
  }

  async function invite(): Promise<void> {
    const isCopied = await copyTextToClipboard(
      mbtiInvitationUrl(document.documentElement.classList.contains('native-app'), APP_WEB_HOST, lang),
    );
    toast.show(getT(lang)[isCopied ? 'toast.linkCopied' : 'toast.copyFailed']);
  }

  function renderResult(result: MbtiScoreResult): void {
    const t = getT(lang);
    screens.result.replaceChildren(
      createResultView(result, {
        lang,
        letterTheme: header.theme(),
        sectionTitle: '维度剖面 · Dimension Profile',
        poleNames: t['dim.nameMode'] === 'en' ? null : POLE_NAMES.zh,
        secondAction: { label: t['result.btnSwitch'], onClick: invite },
      }),
    );
  }

  function handleFinish(): void {
    const result = run.finish();
    if (!result) return;
    lastResult = result;
    postMbtiResultMessage('MBTI_TEST_RESULT', result);
    const isKept = isFramed() || storeResult(buildMbtiPayload(result));
    // Rendered even if the page is left: the browser may restore it from its back/forward cache.
    renderResult(result);
    if (!isKept) screens.result.prepend(createElement('p', 'result-notice', getT(lang)['result.notKept']));
    else if (options.openResult) options.openResult(buildMbtiPayload(result), header.theme(), lang);
  }

  function handleKey({ key, altKey, ctrlKey, metaKey }: KeyboardEvent): void {
    if (run.state().screen !== 'question' || altKey || ctrlKey || metaKey) return;
    const answer = asAnswer(key);
    if (answer) run.answerByKey(answer);
    else if (key === 'ArrowLeft') run.move(-1);
    else if (key === 'ArrowRight') run.move(1);
  }

  header.showLanguage(lang);
  render();
  document.body.append(
    createElement('main', 'mbti-column', header.element, progress.element, ...Object.values(screens)),
    toast.element,
  );
  document.addEventListener('keydown', handleKey);
  startParticleBackground();
  postToParent({ type: 'MBTI_READY' });
  return { applyLang };
}
