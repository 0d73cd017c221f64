import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { readPrivateRouteState } from '@/services/account/routeState';
import { hasMbtiResult, resolveMbtiResult } from '@/services/insight/mbtiResult';
import {
  type MbtiTheme,
  mbtiThemeForAppTheme,
  persistMbtiResultTheme,
} from '@/services/insight/model/mbtiThemes';
import { useAuth } from '@/state/auth';
import { useTheme } from '@/state/theme';
import { mbtiTestPath } from '../mbtiTestPath';
import { useMbtiSync } from '../useMbtiSync';
import { MbtiResultHeader } from './MbtiResultHeader';
import { ResultReport } from './ResultReport';
import './mbtiSurface.css';
import './resultCards.css';
import './MbtiResult.css';

/** How long to wait for a new result before the page says that there is none. */
const GRACE_MS = 4000;

function useGracePeriod(hasResult: boolean): boolean {
  const state = readPrivateRouteState(useLocation().state);
  const [isWaiting, setWaiting] = useState('mbtiUpdatedAt' in state || 'mbtiPendingAt' in state);
  if (isWaiting && hasResult) setWaiting(false);

  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setWaiting(false), GRACE_MS);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return isWaiting;
}

function NoResult({ isWaiting }: { isWaiting: boolean }) {
  const { t } = useTranslation('mbti');
  const navigate = useNavigate();
  return (
    <section className="card card-glow result-hero mbti-result-empty">
      <div className="result-hero-glow" />
      {isWaiting ? (
        <p className="result-summary" role="status">
          {t('result_loading')}
        </p>
      ) : (
        <>
          <h1 className="result-title">{t('empty_title')}</h1>
          <p className="result-summary">{t('empty_summary')}</p>
          <button type="button" className="mbti-btn is-primary" onClick={() => navigate(mbtiTestPath())}>
            {t('empty_action')}
          </button>
        </>
      )}
    </section>
  );
}

/** The result of the MBTI test. It fills its container and scrolls by itself. */
export function MbtiResult({ initialTheme }: { initialTheme?: MbtiTheme }) {
  const { t } = useTranslation('mbti');
  const navigate = useNavigate();
  const { displayTheme } = useTheme();
  const [theme, setTheme] = useState(initialTheme ?? mbtiThemeForAppTheme(displayTheme));
  const result = resolveMbtiResult(useAuth().profile);
  const hasResult = hasMbtiResult(result);
  const isWaiting = useGracePeriod(hasResult);
  const isUnsaved = useMbtiSync();

  useEffect(() => persistMbtiResultTheme(theme), [theme]);

  return (
    <div className={`mbti-result-page mbti-surface theme-${theme}`} data-theme={theme}>
      <div className="mbti-column">
        <MbtiResultHeader theme={theme} onThemeChange={setTheme} onBack={() => navigate('/soul-archive')} />
        {isUnsaved && (
          <p className="result-notice" role="status">
            {t('result_unsaved')}
          </p>
        )}
        {hasResult ? <ResultReport result={result} theme={theme} /> : <NoResult isWaiting={isWaiting} />}
      </div>
    </div>
  );
}
