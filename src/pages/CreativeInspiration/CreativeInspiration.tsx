/*
 * Shows a row of tabs above the feed of the chosen one. The outer component works out the user and
 * keys the page by it; the inner one holds the active tab in state. Each choice goes through
 * openTab, which also writes it to a module-level map, so a later mount can start where the user
 * left off.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';
import { useAuth } from '@/state/auth';
import { InspirationBackdrop } from './InspirationBackdrop';
import { InspirationFeed } from './InspirationFeed';
import { INSPIRATION_TABS, type InspirationTab } from './tabs';
import './CreativeInspiration.css';

/** Each user's last tab, for as long as the app runs. */
const inspirationTabMemory = new Map<string, InspirationTab>();

export default function CreativeInspiration() {
  // Visitors without a user id share one remembered tab.
  const userKey = useAuth().user?.id ?? 'anonymous';
  // The key remounts the page when the user changes, so the initial state is read again for the
  // new user.
  return <InspirationPage key={userKey} userKey={userKey} />;
}

function InspirationPage({ userKey }: { userKey: string }) {
  const { t } = useTranslation('creativeInspiration');
  // A user with no entry starts on the first tab.
  const [activeTab, setActiveTab] = useState(inspirationTabMemory.get(userKey) ?? INSPIRATION_TABS[0]);

  function openTab(tab: InspirationTab): void {
    inspirationTabMemory.set(userKey, tab);
    setActiveTab(tab);
  }

  return (
    <main className="inspiration-page">
      <InspirationBackdrop />
      <header className="inspiration-header">
        <nav className="inspiration-tabs" aria-label="灵感分类">
          {INSPIRATION_TABS.map((tab) => (
            <button
              key={tab.key}
              type="button"
              aria-current={tab === activeTab ? 'page' : undefined}
              onClick={() => openTab(tab)}
            >
              {t(tab.label)}
            </button>
          ))}
        </nav>
        <ThemeToggleButton className="icon-button inspiration-theme-toggle" />
      </header>
      <InspirationFeed tab={activeTab} userKey={userKey} />
    </main>
  );
}
