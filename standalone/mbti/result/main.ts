import { createElement } from '@/lib/dom/createElement';
import { onWake } from '@/lib/dom/wakeEvents';
import '@/lib/gestures/guardDoubleTaps';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { asRecord } from '@/lib/values';
import { savedMbtiTheme } from '@/services/insight/model/mbtiThemes';
import { createHeader } from '../shared/header';
import { startParticleBackground } from '../shared/particles';
import { POLE_NAMES } from '../shared/poleNames';
import { createResultView } from '../shared/resultView';
import { asLanguage, type Language } from '../shared/texts';
import { LOCAL_DEMO, resultFromAccount, resultFromUrl } from './resultSources';
import './resultPage.css';

const LANGUAGE_KEY = 'mbti-language';
const RETEST_URL = encodeURI('/mbti/test简繁英V3.html');

const TEXTS: Record<Language, Record<'result.section' | 'result.btnRetest', string>> = {
  zh: { 'result.section': '维度剖面 · Dimension Profile', 'result.btnRetest': '重新测试' },
  zh_tw: { 'result.section': '維度剖面 · Dimension Profile', 'result.btnRetest': '重新測試' },
  en: { 'result.section': 'Dimension Profile', 'result.btnRetest': 'Retake Test' },
};

const query = new URLSearchParams(location.search);
const handedOver = resultFromUrl(query.get('data'));
let result = handedOver ?? LOCAL_DEMO;
let lang = asLanguage(query.get('lang')) ?? asLanguage(readText(LANGUAGE_KEY)) ?? 'zh';

const content = createElement('div', 'result-page');
const header = createHeader({
  startTheme: savedMbtiTheme() ?? 'cosmos',
  onBack: () => (history.length > 1 ? history.back() : location.assign('/soul-archive')),
  onThemeChange: renderResult,
  onLanguageChange(language) {
    lang = language;
    writeText(LANGUAGE_KEY, lang);
    renderResult();
  },
});

function renderResult(): void {
  header.showLanguage(lang);
  content.replaceChildren(
    createResultView(result, {
      lang,
      letterTheme: header.theme(),
      sectionTitle: TEXTS[lang]['result.section'],
      poleNames: POLE_NAMES[lang],
      secondAction: {
        label: TEXTS[lang]['result.btnRetest'],
        onClick: () => location.assign(`${RETEST_URL}?lang=${lang}`),
      },
    }),
  );
}

async function showAccountResult(): Promise<void> {
  try {
    const stored = await resultFromAccount();
    if (!stored) return;
    result = stored;
    renderResult();
  } catch (error) {
    console.warn('网络数据获取失败，使用本地演示数据:', asRecord(error).message);
    const stop = onWake(['online', 'visible'], () => {
      stop();
      void showAccountResult();
    });
  }
}

renderResult();
document.body.replaceChildren(createElement('main', 'mbti-column', header.element, content));
startParticleBackground();
if (!handedOver) void showAccountResult();
