import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { coverPage } from '@/lib/dom/coverPage';
import { useFrameLink } from '@/lib/react/useFrameLink';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { isNativePlatform } from '@/platform/bridge';
import { privateRouteState } from '@/services/account/routeState';
import type { MbtiRouteState } from '@/services/insight/mbtiResult';
import { type MbtiProfileFields, toMbtiProfileFields } from '@/services/insight/model/mbtiDimensions';
import { mbtiThemeForAppTheme } from '@/services/insight/model/mbtiThemes';
import { useAuth } from '@/state/auth';
import { useLocalWork } from '@/state/localWork';
import { useTheme } from '@/state/theme';
import { keepResult, type LogFailure } from './keepResult';
import { TestCover } from './TestCover';
import './MbtiTest.css';

const logMalformedResult: LogFailure = (error) => console.error('MBTI 结果格式异常:', error);
const logKeptLocally: LogFailure = (error) =>
  console.warn('MBTI 结果保存到数据库失败，降级为本地暂存:', error);
const logSaveFailure: LogFailure = (error) => console.error('保存 MBTI 结果失败:', error);

function readResult(data: unknown, logFailure: LogFailure): MbtiProfileFields | null {
  try {
    return toMbtiProfileFields(data);
  } catch (error) {
    logFailure(error);
    return null;
  }
}

/** Frames the standalone test page, and is the only place where a fresh result enters the app. */
function FramedTest({ onRetry }: { onRetry: () => void }) {
  const { t, i18n } = useTranslation('mbti');
  const navigate = useNavigate();
  const auth = useAuth();
  const urlOf = useLocalWork();
  const { displayTheme } = useTheme();
  const saves = useLatestOnly();
  const [isReady, setReady] = useState(false);
  const [error, setError] = useState<'test_result_incomplete' | 'test_result_save_failed' | null>(null);

  const leave = (path: string, state?: MbtiRouteState) =>
    navigate(path, { replace: true, state: state && privateRouteState(state) });

  async function showResult(data: unknown): Promise<void> {
    const fields = readResult(data, logMalformedResult);
    setError(fields ? null : 'test_result_incomplete');
    if (!fields) return;
    const isCurrent = saves.begin();
    const outcome = await keepResult(fields, auth, logKeptLocally);
    if (!isCurrent()) return;
    if (outcome) leave('/mbti-result', outcome);
    else setError('test_result_save_failed');
  }

  async function goBackWithResult(data: unknown): Promise<void> {
    const fields = readResult(data, logSaveFailure);
    setError(null);
    const isCurrent = saves.begin();
    const outcome = fields && (await keepResult(fields, auth, logSaveFailure));
    if (isCurrent()) leave('/soul-archive', outcome ?? { mbtiSaveError: t('test_result_save_failed') });
  }

  const { post, frameProps } = useFrameLink(
    ({ type, data }) => {
      if (type === 'MBTI_TEST_RESULT') void showResult(data);
      else if (type === 'MBTI_BACK_WITH_RESULT') void goBackWithResult(data);
      else if (type === 'MBTI_BACK') leave('/soul-archive');
      else if (type === 'MBTI_CHAT') leave('/mbti-chat?from=mbti-result');
      else if (type === 'MBTI_READY') showTest();
    },
    { coversErrorPages: true },
  );

  function showTest(): void {
    setReady(true);
    frameProps.ref.current?.focus({ preventScroll: true });
  }

  useEffect(() => post?.({ type: 'SET_LANG', lang: i18n.language }), [post, i18n.language]);

  const host = useRef<HTMLDivElement>(null);
  useEffect(() => coverPage(host.current!, '.mbti-test-host'), []);

  return (
    <div ref={host} className="mbti-test-host">
      <iframe
        {...frameProps}
        src={urlOf(
          `/mbti/test.html?forceTheme=${mbtiThemeForAppTheme(displayTheme)}${isNativePlatform() ? '&native=1' : ''}`,
        )}
        title={t('test_iframe_title')}
      />
      {!isReady && <TestCover isLoaded={post !== null} onRetry={onRetry} />}
      {error && (
        <p className="mbti-test-error" role="alert">
          {t(error)}
        </p>
      )}
    </div>
  );
}

export default function MbtiTest() {
  const [attempt, setAttempt] = useState(0);
  return <FramedTest key={attempt} onRetry={() => setAttempt(attempt + 1)} />;
}
