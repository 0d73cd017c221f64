/*
 * Renders the top bar of the full screen: the back button, the page tabs and the share button with
 * its sheet. The chosen tab belongs to the caller, which hears of clicks through `onTab` and
 * `onBack`; the one state kept here is whether the sheet is open.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { isShareable } from '../../model/shownTrack';
import { IconButton } from '../Controls/IconButton';
import { usePlayerView } from '../viewContext';
import type { FullTab } from './useFullScreen';
import './FullHeader.css';

/**
 * Defined outside the component so that the hook gets the same function on each render.
 */
const loadSharing = () => import('@/components/share/ShareSheet/ShareSheet');

interface FullHeaderProps {
  tab: FullTab;
  hasComments: boolean;
  onTab(tab: FullTab): void;
  onBack(): void;
}

export function FullHeader({ tab, hasComments, onTab, onBack }: FullHeaderProps) {
  const { t } = useTranslation('common');
  const { track } = usePlayerView();
  const [isSharing, setSharing] = useState(false);
  // `sharing` is falsy until the module has loaded, so the first click only sets `isSharing`, and
  // the sheet appears, already open, when the import is done.
  const sharing = useLazyModule(loadSharing, isSharing);
  // Each name is used three times: as the tab, in the translation key (`player.lyrics`) and in the
  // `data-assembly` key (`tab-lyrics`). A new tab therefore also needs a delay in `assembly.ts`,
  // where the flight looks it up by that key.
  const tabs: FullTab[] = hasComments ? ['list', 'lyrics', 'comments'] : ['list', 'lyrics'];

  return (
    <header className="gmp-full-header">
      <IconButton
        className="gmp-full-header-btn"
        icon="chevronDown"
        size={24}
        label={t('player.back_to_playlist')}
        assemblyKey="dismiss"
        onClick={onBack}
      />
      <nav className="gmp-full-tabs" aria-label={t('player.pages_label')}>
        {tabs.map((page) => (
          <button
            key={page}
            type="button"
            className={page === tab ? 'active' : undefined}
            aria-current={page === tab}
            data-assembly={`tab-${page}`}
            onClick={() => onTab(page)}
          >
            {t(`player.${page}`)}
          </button>
        ))}
      </nav>
      <IconButton
        className="gmp-full-header-btn gmp-full-share-btn"
        icon="share"
        size={22}
        label={t('player.share')}
        disabled={!isShareable(track)}
        onClick={() => setSharing(true)}
      />
      {sharing && (
        <sharing.ShareSheet
          open={isSharing}
          targetId={track?.profileWorkId}
          canShare={isShareable(track)}
          onClose={() => setSharing(false)}
        />
      )}
    </header>
  );
}
