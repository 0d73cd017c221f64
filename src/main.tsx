import '@/app/styles/tokens.css';
import '@/app/styles/base.css';
import '@/app/styles/column.css';
import '@/app/styles/controls.css';
import '@/app/styles/dialogs.css';
import '@/app/styles/keyframes.css';
import { renderApp } from '@/app/renderApp';
import { succeeds } from '@/lib/async/succeeds';
import { pause } from '@/lib/async/timeLimit';
import '@/lib/gestures/guardDoubleTaps';
import { isNativePlatform } from '@/platform/bridge';
import { APP_WEB_HOST } from '@/platform/settings';
import { getBackendConfigError } from '@/platform/urls';
import { loadStartTexts } from '@/texts/setup';

// A wrong URL must stop the start: a half-working app would lose what its users write.
const configError = getBackendConfigError();
if (configError) throw new Error(configError);

if (isNativePlatform()) document.documentElement.classList.add('native-app');
// The public web app's bare URL is where people come to get the app.
else if (window.location.hostname === APP_WEB_HOST && window.location.pathname === '/') {
  window.location.replace('/download/');
}

const TEXTS_RETRY_MS = 2000;

async function start(): Promise<void> {
  // Without texts not even the failure could be told.
  while (!(await succeeds(loadStartTexts()))) await pause(TEXTS_RETRY_MS, null, ['online']);
  await renderApp();
}
void start();
