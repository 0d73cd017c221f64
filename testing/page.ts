import { inject } from 'vitest';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';

/**
 * Gives each test file the page that the build would: settings that name a test world of its own, the texts, and
 * an open consent barrier.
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
localStorage.setItem('i18n_lang', 'zh-CN');

const { loadStartTexts } = await import('@/texts/setup');
await loadStartTexts();
const { openConsentBarrier } = await import('@/platform/consentBarrier');
openConsentBarrier();
