/*
 * Shows a column of shortcut buttons for the entries that the feature toggles allow. Both toggle
 * lists are loaded first, `visibleEntries` filters the fixed entries with them, and the component
 * renders what is left. Each entry supplies the variant that picks icon and style, the prefix of
 * its translation keys and its target path.
 */
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchFeatureToggles, fetchRemoteFeatureToggles } from '@/services/config/featureToggles/resolution';
import { visibleEntries } from './entries';
import { LotusBloomIcon } from './icons/LotusBloomIcon';
import { LoveResonanceIcon } from './icons/LoveResonanceIcon';
import { QuantumBondIcon } from './icons/QuantumBondIcon';
import { StardustForceIcon } from './icons/StardustForceIcon';
import './ExploreFloatingEntries.css';

/**
 * Keyed by the `variant` of an entry, so a new variant needs an icon here as well.
 */
const ICONS = {
  love: <LoveResonanceIcon />,
  quantum: <QuantumBondIcon />,
  stardust: <StardustForceIcon />,
  lotus: <LotusBloomIcon />,
};

/**
 * Promise.all keeps the order of its inputs, which has to match the parameters of
 * `visibleEntries`: resolved toggles first, remote ones second. If either request rejects, the
 * whole load rejects, and no partial list is produced.
 */
const loadEntries = async () =>
  visibleEntries(...(await Promise.all([fetchFeatureToggles(), fetchRemoteFeatureToggles()])));

/** Shortcuts in the corner of the explore page. On the match page, they all lead back to the explore page. */
export function ExploreFloatingEntries() {
  const { t } = useTranslation('explore');
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const { data: entries } = useLatestLoad('entries', loadEntries);
  // Covers the time before data arrives as well as an empty result, so no empty navigation
  // landmark is announced.
  if (!entries?.length) return null;

  return (
    <nav className="explore-floating-entries" aria-label={t('floatingEntriesAriaLabel')}>
      {entries.map(({ variant, textPrefix, to }) => (
        <button
          key={variant}
          type="button"
          className={`explore-entry-btn explore-entry-btn-${variant}`}
          aria-label={t(`${textPrefix}AriaLabel`)}
          onClick={() => navigate(pathname === '/match' ? '/explore' : to)}
        >
          <span className="explore-entry-icon" aria-hidden="true">
            {ICONS[variant]}
          </span>
          <span className="explore-entry-copy">
            <span className="explore-entry-title">{t(`${textPrefix}Title`)}</span>
            <span className="explore-entry-subtitle">{t(`${textPrefix}Subtitle`)}</span>
          </span>
        </button>
      ))}
    </nav>
  );
}
