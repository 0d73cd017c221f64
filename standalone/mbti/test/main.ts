import { isFramed, onParentMessage } from '@/lib/dom/frameMessages';
import '@/lib/gestures/guardDoubleTaps';
import { asText } from '@/lib/values';
import type { MbtiPayload } from '@/services/insight/model/mbtiDimensions';
import { asMbtiTheme, type MbtiTheme, savedMbtiTheme } from '@/services/insight/model/mbtiThemes';
import { asLanguage } from '../shared/texts';
import { startTestPage } from './testPage';

function openResultPage(payload: MbtiPayload, theme: MbtiTheme, lang: string): void {
  location.assign(`/mbti/result.html?${new URLSearchParams({ data: JSON.stringify(payload), theme, lang })}`);
}

const { applyLang } = startTestPage({
  startTheme:
    asMbtiTheme(new URLSearchParams(location.search).get('forceTheme')) ?? savedMbtiTheme() ?? 'neris',
  isShuffled: true,
  reportsLanguage: true,
  keepsProgressWithResult: false,
  openResult: isFramed() ? undefined : openResultPage,
});

onParentMessage(({ type, lang }) => {
  if (type === 'SET_LANG') applyLang(asLanguage(lang) ?? asText(lang));
});
