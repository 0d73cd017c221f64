/*
 * Mounts one translated paragraph under the router in strict mode. The translations are passed
 * inline and suspense is off, so the text needs no request of its own before it can paint. The
 * store holds the client, the plugins and the database opener, and the paragraph reads it while
 * rendering.
 */
import { App } from '@capacitor/app';
import { CapacitorUpdater } from '@capgo/capacitor-updater';
import { createClient } from '@supabase/supabase-js';
import i18next from 'i18next';
import { openDB } from 'idb';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { initReactI18next, useTranslation } from 'react-i18next';
import { BrowserRouter, useRoutes } from 'react-router';
import { createStore } from 'zustand/vanilla';

/*
 * The app's first text, rendered with the libraries that the app starts with. The app itself can't start
 * faster than this.
 */

const libraries = createStore(() => ({
  client: createClient(window.location.origin, 'none'),
  plugins: [App, CapacitorUpdater],
  openDB,
}));

// Without `keySeparator: false`, i18next would read the dot in the key as a path into nested
// objects.
void i18next.use(initReactI18next).init({
  lng: 'zh-CN',
  defaultNS: 'common',
  resources: { 'zh-CN': { common: { 'privacy_gate.loading': '正在加载隐私政策…' } } },
  keySeparator: false,
  react: { useSuspense: false },
});

function Words() {
  const { t } = useTranslation();
  return <p data-libraries={Object.keys(libraries.getState()).length}>{t('privacy_gate.loading')}</p>;
}

const Routes = () => useRoutes([{ path: '*', element: <Words /> }]);

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <BrowserRouter>
      <Routes />
    </BrowserRouter>
  </StrictMode>,
);
