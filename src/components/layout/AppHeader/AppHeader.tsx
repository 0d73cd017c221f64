import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';
import type { AppTheme } from '@/state/theme';
import './AppHeader.css';

const EXPLORE_EXCLUDES: readonly AppTheme[] = ['light'];

function AppLogo() {
  return (
    <div className="logo-wrap">
      <svg
        width="32"
        height="30"
        viewBox="0 0 32 32"
        fill="none"
        stroke="var(--logo-color)"
        strokeWidth="2.2"
        strokeLinecap="round"
        aria-hidden="true"
      >
        <path d="M16 16Q16 13 19 13Q22 13 22 16.5Q22 21 16.5 21Q10.5 21 10.5 15Q10.5 8.5 18 8.5Q26.5 8.5 26.5 17Q26.5 26.5 16 26.5Q5 26.5 5 14.5Q5 7 11 3.5" />
        <circle cx="16" cy="16" r="1.8" fill="var(--logo-color)" stroke="none" />
      </svg>
      <span className="logo-text">
        <span className="logo-main">VESARO</span>
      </span>
    </div>
  );
}

function LogoDivider() {
  return <div className="logo-divider" />;
}

interface SidebarTriggerButtonProps {
  onClick: () => void;
  className?: string;
}

export function SidebarTriggerButton({
  onClick,
  className = 'discover-sidebar-trigger',
}: SidebarTriggerButtonProps) {
  const { t } = useTranslation();
  return (
    <button
      type="button"
      className={className}
      title={t('header.settings')}
      aria-label={t('header.settings')}
      onClick={onClick}
    >
      ☰
    </button>
  );
}

interface AppHeaderProps {
  /** Themes that the page doesn't support. By default, only the explore page excludes the light one. */
  excludeThemes?: readonly AppTheme[];
  /** Opens the settings; without it, the settings button is hidden. */
  onSettingsClick?: () => void;
}

export function AppHeader({ excludeThemes, onSettingsClick }: AppHeaderProps) {
  const isExplore = useLocation().pathname === '/explore';
  return (
    <div className="header">
      <AppLogo />
      <div className="header-actions">
        <ThemeToggleButton excludeThemes={excludeThemes ?? (isExplore ? EXPLORE_EXCLUDES : undefined)} />
        {onSettingsClick && <SidebarTriggerButton onClick={onSettingsClick} className="header-btn" />}
      </div>
      <LogoDivider />
    </div>
  );
}
