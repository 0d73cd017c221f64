/*
 * Shows an animated button whose target, texts and class all depend on whether the current path is
 * the archive. The drawing and the position are independent: the canvas hook runs the aurora,
 * while the measured lift shifts the button upwards.
 */
import { useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';
import { createAurora } from './aurora';
import { useLift } from './useLift';
import './SoulArchiveFab.css';

const ARCHIVE_PATH = '/soul-archive';

/**
 * Switches between the soul archive and the user's own page. It floats in its nearest positioned ancestor.
 */
export function SoulArchiveFab() {
  const { t } = useTranslation('soulArchive');
  const navigate = useNavigate();
  const { isSunMode } = useTheme();
  // The match is exact, so `/soul-archive/` with a trailing slash counts as outside the archive.
  const isInArchive = useLocation().pathname === ARCHIVE_PATH;
  // Each aurora is random. Without the memo, a render caused by a new lift would make the ribbons
  // jump; now only a change of theme does.
  const draw = useMemo(() => createAurora(isSunMode), [isSunMode]);
  const { ref } = useCanvas({ draw });
  const button = useRef<HTMLButtonElement>(null);
  const lift = useLift(button);

  return (
    <button
      ref={button}
      type="button"
      style={{ translate: `0 -${lift}px` }}
      className={isInArchive ? 'soul-archive-fab is-archive' : 'soul-archive-fab'}
      aria-label={t(isInArchive ? 'fab_back_to_my_aria' : 'fab_open_archive_aria')}
      onClick={() => navigate(isInArchive ? '/my' : ARCHIVE_PATH)}
    >
      <span className="soul-archive-fab-aurora">
        <canvas ref={ref} />
        <span className="soul-archive-fab-core" />
      </span>
      <span className="soul-archive-fab-label">{t(isInArchive ? 'fab_back_to_my' : 'fab_archive')}</span>
    </button>
  );
}
