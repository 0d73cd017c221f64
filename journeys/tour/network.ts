import { existsSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Page } from 'playwright-core';
import type { CloudWorld, TestAccount } from '../../cloud/controls/client';
import { LOCAL_SITE_DIR } from '../../cloud/origin';

const GUARD_PATHS = ['/api/discover/modules/access', '/api/feature-toggles'];

const bundleFile = ({ pathname }: URL): string => join(LOCAL_SITE_DIR, decodeURIComponent(pathname));
const isInBundle = (url: URL): boolean => extname(url.pathname) !== '' && existsSync(bundleFile(url));
const isGuardCall = ({ pathname }: URL): boolean => GUARD_PATHS.includes(pathname);

/** Keeps the app's own files available without a network, as the phone's shell does. */
export async function keepBundleOnDevice(page: Page): Promise<void> {
  await page.route(isInBundle, (route) =>
    route.fulfill({ path: bundleFile(new URL(route.request().url())) }),
  );
}

/** Answers the route guards' calls without a network, as if it failed just after they let the user in. */
export async function answerGuards(page: Page, world: CloudWorld, account: TestAccount): Promise<void> {
  await page.route(isGuardCall, async (route) => {
    const request = route.request();
    const { pathname, search } = new URL(request.url());
    const body = request.postDataJSON() ?? undefined;
    await route.fulfill({ json: await world.callAs(account, request.method(), pathname + search, body) });
  });
}
