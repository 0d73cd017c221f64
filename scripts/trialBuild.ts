import { requireTool } from './steps';

export const TRIAL_BUILD_DIR = '.cache/production';

/** Placeholders in the reserved `.invalid` domain, where nothing answers. */
export const TRIAL_SETTINGS = {
  BACKEND_URL: 'https://backend.vesaro.invalid',
  BACKEND_ANON_KEY: 'placeholder',
  API_BASE_URL: 'https://api.vesaro.invalid',
  APP_WEB_HOST: 'web.vesaro.invalid',
};

/** Does the same as `npm run build`, but doesn't touch `dist/`. */
export function buildForProduction(): Promise<void> {
  const options = ['--logLevel', 'warn', '--outDir', TRIAL_BUILD_DIR, '--emptyOutDir'];
  return requireTool('tsx', ['scripts/build.ts', ...options], TRIAL_SETTINGS);
}
