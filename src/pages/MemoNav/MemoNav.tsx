/*
 * Shows the entrances to the diary and to time travel, the latter behind a feature toggle. While
 * it is open, the page also loads the toggles, starts loading the diary and darkens the document's
 * body.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchRemoteFeatureToggles } from '@/services/config/featureToggles/resolution';
import { isFeatureStrictlyEnabled } from '@/services/config/featureToggles/rules';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import { LanguageSwitch } from './LanguageSwitch';
import { MemoScene } from './MemoScene';
import { DIARY_SCENE, TIME_TRAVEL_SCENE } from './scenes';
import '@/features/memo/memoTheme.css';
import './MemoNav.css';

const BODY_BACKGROUND = '#050505';

/** The memo module's home: one scene for each of its tools. */
export default function MemoNav() {
  const { t } = useTranslation('memo');
  const navigate = useNavigate();
  const { tip, showTip } = useTip();
  // The list is empty until the toggles have arrived.
  const { data: toggles = [] } = useLatestLoad('toggles', fetchRemoteFeatureToggles);

  // Runs when the page mounts. Neither load is awaited, and allSettled doesn't reject, so a failed
  // one can't cause an unhandled rejection or stop the other.
  useEffect(() => {
    // Preloads the memos for the vault and the editor; this page doesn't show them.
    void Promise.allSettled([loadDiaryEntries(), syncDiaryFromCloud(true)]);
    document.body.style.background = BODY_BACKGROUND;
    return () => {
      // An empty value removes the inline style, so the stylesheets decide again on the next page.
      document.body.style.background = '';
    };
  }, []);

  // The toggle is checked at the tap and not at render, so the scene looks the same either way;
  // without the feature, a tip appears instead.
  function enterTimeTravel(): void {
    if (isFeatureStrictlyEnabled(toggles, 'app_memo_time_travel')) navigate('/memo/time-travel');
    else showTip(t('coming_soon'));
  }

  return (
    <main className="memo-nav memo-theme">
      <header className="memo-nav-header">
        <div>
          <h1>
            D<b>O</b>Z<b>I</b> <small>{t('logo_cn')}</small>
          </h1>
          <p>Kept Moments</p>
        </div>
        <LanguageSwitch />
      </header>
      <MemoScene scene={DIARY_SCENE} onEnter={() => navigate('/memo/diary')} />
      <MemoScene scene={TIME_TRAVEL_SCENE} onEnter={enterTimeTravel} />
      <div className="memo-nav-bar" data-bottom-bar>
        <BackWithVault fixed={false} onBack={() => navigate('/discover-v2')} />
      </div>
      {tip}
    </main>
  );
}
