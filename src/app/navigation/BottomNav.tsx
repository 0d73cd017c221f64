import { type CSSProperties, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { formatBadgeCount } from '@/lib/numbers';
import { isEmptyToggleList } from '@/services/config/featureToggles/rules';
import { useAuth } from '@/state/auth';
import { useAppBootstrap } from '@/state/bootstrap';
import { tabAppearance, visibleItems } from './tabs';
import { useMyUnreadCount } from './useMyUnreadCount';
import { usePublishedHeight } from './usePublishedHeight';
import './BottomNav.css';

interface BottomNavProps {
  visible?: boolean;
  className?: string;
}

export function BottomNav({ visible = true, className = '' }: BottomNavProps) {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const profileId = useAuth().profile?.id;
  const { snapshot, loading, ensureBootstrap } = useAppBootstrap();
  const unreadCount = useMyUnreadCount(profileId);
  const nav = useRef<HTMLElement>(null);
  const bar = useRef<HTMLDivElement>(null);

  const toggles = snapshot?.featureToggles ?? [];
  const items = snapshot ? visibleItems(toggles) : [];
  usePublishedHeight(nav, bar, visible, items.length);

  useEffect(() => {
    // Nothing can be loaded before the account is known.
    if (profileId && visible && !snapshot && !loading) void ensureBootstrap();
  }, [profileId, visible, snapshot, loading, ensureBootstrap]);

  useEffect(() => {
    console.info('[BottomNav] visibility state:', {
      loaded: snapshot !== null,
      toggleCount: toggles.length,
      visibleItems: items.map((item) => item.id),
      usingDefaultNav: isEmptyToggleList(toggles),
    });
  });

  if (!snapshot) return null;
  return (
    <nav ref={nav} className={`bottom-nav ${className}`.trim()} hidden={!visible}>
      <div
        ref={bar}
        className="nav-bar"
        style={{ '--nav-columns': Math.max(items.length, 1) } as CSSProperties}
      >
        {items.map((item) => {
          const { label, icon, isActive } = tabAppearance(item, pathname);
          return (
            <button
              key={item.id}
              type="button"
              className={isActive ? 'nav-item active' : 'nav-item'}
              aria-current={isActive ? 'page' : undefined}
              onClick={() => navigate(item.path, { replace: item.path === pathname })}
            >
              <span className="nav-icon nav-icon-svg">
                {icon}
                {item.id === 'my' && unreadCount > 0 && (
                  <UnreadBadge count={unreadCount} tabLabel={t(label)} />
                )}
              </span>
              <span className="nav-label">{t(label)}</span>
            </button>
          );
        })}
      </div>
      {items.length === 0 && <span className="sr-only">导航配置为空，当前已按默认策略展示。</span>}
    </nav>
  );
}

function UnreadBadge({ count, tabLabel }: { count: number; tabLabel: string }) {
  return (
    <span className="profile-tab-dot nav-my-unread-badge" role="img" aria-label={`${tabLabel} ${count}`}>
      {formatBadgeCount(count)}
    </span>
  );
}
