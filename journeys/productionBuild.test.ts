/*
 * Checks the finished production build in two ways: by reading its files from disk, and by running
 * it in a browser. For the second, no web server is needed: page routes answer the site's address
 * from the build folder and pass API requests on to the local cloud.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, inject, test } from 'vitest';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';
import { LOCAL_ORIGIN } from '../cloud/origin';
import { TRIAL_BUILD_DIR, TRIAL_SETTINGS } from '../scripts/trialBuild';
import { openPhone, press } from './phone';

const SITE = 'https://app.vesaro.invalid';

/**
 * Names are relative to the folder and include subfolders, so lists from two folders can be
 * compared directly.
 */
const filesIn = (folder: string, pattern: RegExp): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => pattern.test(name))
    .sort();

test('the production build contains every document and nothing of the local services', () => {
  // The joined list is sorted again, as index.html needn't come first in the order of filesIn.
  expect(filesIn(TRIAL_BUILD_DIR, /\.html$/)).toEqual(
    ['index.html', ...filesIn('standalone', /\.html$/)].sort(),
  );
  // The names of offending files are collected, so that a failure tells where a trace was found.
  const leaks = filesIn(TRIAL_BUILD_DIR, /\.(?:html|js|css)$/).filter((name) => {
    const text = readFileSync(join(TRIAL_BUILD_DIR, name), 'utf8');
    return [LOCAL_ORIGIN, LOCAL_ANON_KEY, 'cloud-controls'].some((trace) => text.includes(trace));
  });
  expect(leaks).toEqual([]);
});

test('the production build starts on a static host, with its API on another origin', async () => {
  const { page, crashes } = await openPhone();
  await page.route(`${SITE}/**`, (route) => {
    // A path with a dot is taken for a file, and any other gets the app's document: / becomes
    // index.html, while /mbti/test.html is read as it stands.
    const path = decodeURI(new URL(route.request().url()).pathname);
    return route.fulfill({ path: join(TRIAL_BUILD_DIR, path.includes('.') ? path : 'index.html') });
  });
  await page.route(`${TRIAL_SETTINGS.API_BASE_URL}/**`, async (route) => {
    const { pathname, search } = new URL(route.request().url());
    // Only the path and the query are passed on; the request to the cloud is a plain GET without
    // the page's headers or body.
    const reply = await fetch(`http://127.0.0.1:${inject('cloudPort')}${pathname}${search}`);
    await route.fulfill({ status: reply.status, contentType: 'application/json', body: await reply.text() });
  });

  await page.goto(SITE);
  await press(page, '同意并继续');
  await page.getByRole('heading', { name: 'VESARO', exact: true }).waitFor();
  await page.getByRole('button').click();
  await page.getByRole('button', { name: '本机号码一键登录 / 注册' }).waitFor();

  await page.goto(`${SITE}/mbti/test.html`);
  await page.getByRole('button').first().waitFor();
  expect(crashes).toEqual([]);
});
