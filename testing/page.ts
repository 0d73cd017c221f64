import { deleteDB } from 'idb';
import { inject } from 'vitest';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';

/**
 * Prepares the page for a test file as the build would: settings with its own test world, empty storage, the
 * texts, and an accepted privacy policy.
 */
const origin = `http://t${crypto.randomUUID().slice(0, 8)}.localhost:${inject('cloudPort')}`;
const settings = document.createElement('meta');
settings.name = 'vesaro-settings';
settings.content = JSON.stringify({
  BACKEND_URL: origin,
  BACKEND_ANON_KEY: LOCAL_ANON_KEY,
  API_BASE_URL: origin,
  APP_WEB_HOST: 'web.vesaro.invalid',
});
document.head.append(settings);

// Test files that run one after the other in a worker share its storage.
localStorage.clear();
sessionStorage.clear();
for (const { name } of await indexedDB.databases()) if (name) await deleteDB(name);
for (const name of await caches.keys()) await caches.delete(name);
localStorage.setItem('i18n_lang', 'zh-CN');

const { loadStartTexts } = await import('@/texts/setup');
await loadStartTexts();
const { openConsentBarrier } = await import('@/platform/consentBarrier');
openConsentBarrier();
