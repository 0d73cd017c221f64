/*
 * Lays out the archive page: a login prompt for visitors, a notice about the MBTI result, the
 * chart and MBTI sections, and the birth sign cards. The notice depends on two sources, the state
 * passed along with the route and the result stored as pending. The route state also triggers a
 * profile update after a new result.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { WarningIcon } from '@/components/media/WarningIcon';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';
import { SoulArchiveFab } from '@/features/insight/SoulArchiveFab/SoulArchiveFab';
import { useMbtiSync } from '@/features/insight/useMbtiSync';
import { succeeds } from '@/lib/async/succeeds';
import { readPrivateRouteState } from '@/services/account/routeState';
import { loadPendingMbtiResult, type MbtiRouteState } from '@/services/insight/mbtiResult';
import { useAuth } from '@/state/auth';
import { isEnglish } from '@/texts/languages';
import { ArchiveLink } from './ArchiveSection';
import { BaziSection } from './BaziSection';
import { MbtiSection } from './MbtiSection';
import { SignalCards } from './SignalCards';
import './SoulArchive.css';

export default function SoulArchive() {
  const { t, i18n } = useTranslation('soulArchive');
  const { user, profile, loading, updateProfile } = useAuth();
  // The route state carries what the previous page reported: an error text, and the times at which
  // a result was left pending or updated.
  const { mbtiSaveError, mbtiPendingAt, mbtiUpdatedAt }: MbtiRouteState = readPrivateRouteState(
    useLocation().state,
  );
  useMbtiSync();
  // Both conditions are needed. The route state may still name a pending result after the stored
  // one has been cleared, and the notice should then go away.
  const isResultPending = Boolean(mbtiPendingAt) && loadPendingMbtiResult() !== null;
  // The update has no fields, so it changes no value by itself. `succeeds` takes the promise, and
  // its outcome is deliberately ignored because nothing here depends on it.
  useEffect(() => {
    if (mbtiUpdatedAt) void succeeds(updateProfile({}));
  }, [mbtiUpdatedAt, updateProfile]);

  // The login prompt waits for `loading` to end, so that a signed-in user doesn't see it flash by.
  // A save error wins over the pending notice when both apply.
  return (
    <div className="soul-archive">
      <div className="soul-archive-content">
        <div className="soul-archive-tools">
          <ThemeToggleButton />
        </div>
        <header className="soul-archive-header">
          <h1>{t('header_title')}</h1>
          {!isEnglish(i18n.language) && <p>{t('header_subtitle')}</p>}
        </header>
        {!user && !loading && (
          <div className="soul-section">
            <p>{t('login_prompt')}</p>
            <ArchiveLink path="/auth" isPrimary>
              {t('login_button')}
            </ArchiveLink>
          </div>
        )}
        {(mbtiSaveError || isResultPending) && (
          <p className={`soul-notice ${mbtiSaveError ? 'is-failed' : 'is-pending'}`} role="status">
            {mbtiSaveError || t('mbti_pending_notice')}
          </p>
        )}
        <BaziSection />
        <MbtiSection saveError={mbtiSaveError} />
        {profile && <SignalCards profile={profile} />}
        <p className="soul-archive-warning">
          <WarningIcon />
          {t('archive_warning')}
        </p>
      </div>
      <SoulArchiveFab />
    </div>
  );
}
