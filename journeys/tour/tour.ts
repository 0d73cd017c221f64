import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { UiLanguage } from '@/texts/dictionary';
import { type CloudWorld, cloudWorld, type TestAccount } from '../../cloud/controls/client';
import { LOCAL_SITE_DIR } from '../../cloud/origin';
import { type RunningCloud, startCloud } from '../../cloud/server';
import { agreedEarlier, openPhone } from '../phone';
import { fillAccount, newcomerContent } from './accounts';
import { inspect } from './checks/inspect';
import { watchTraffic } from './checks/traffic';
import { takeScreenshots } from './screenshots';
import { appStops, documentStops, panelStops, type Stop, signedOutStops } from './stops';
import { BLANK_PATH, visit } from './visit';

const NARROW_SCREEN = { width: 360, height: 780 };
const TOUR_TIMEOUT_MS = 900_000;

const { TOUR_SHOTS, TOUR_STOPS, TOUR_THEME } = process.env;

const isChosen = ({ name }: Stop): boolean => !TOUR_STOPS || TOUR_STOPS.split(',').includes(name);

interface Visitor {
  world: CloudWorld;
  account?: TestAccount;
  stops: Stop[];
}

const visitors: Record<string, (world: CloudWorld) => Promise<Visitor>> = {
  guest: async (world) => ({ world, stops: [...signedOutStops, ...documentStops] }),

  async new(world) {
    const account = await world.createAccount({ displayName: '叶知秋' });
    return { world, account, stops: [...appStops(await newcomerContent(world, account)), ...documentStops] };
  },

  async filled(world) {
    const account = await world.createAccount({ displayName: '夏听澜' });
    const content = await fillAccount(world, account);
    return { world, account, stops: [...appStops(content), ...panelStops(content), ...documentStops] };
  },
};

/** Declares the tour in one language and theme: for a guest, a new account and one with content. */
export function testTour(language: UiLanguage, usualTheme: 'dark' | 'aurora' | 'light'): void {
  const theme = TOUR_THEME ?? usualTheme;

  // Services of its own: the shared ones' feeds show whatever other tests have just published.
  let cloud: RunningCloud;
  beforeAll(async () => {
    cloud = await startCloud({ controls: true, siteDir: LOCAL_SITE_DIR });
  });
  afterAll(() => cloud.close());

  it.for(Object.keys(visitors))(
    `%s visitor: no page has a flaw in ${language} and the ${theme} theme`,
    { timeout: TOUR_TIMEOUT_MS },
    async (visitor) => {
      const { world, account, stops } = await visitors[visitor]!(cloudWorld(cloud.port));
      const { page, open } = await openPhone({
        world,
        account,
        stored: { ...agreedEarlier, i18n_lang: language, 'vesaro-app-theme': theme },
        locale: language,
        viewport: NARROW_SCREEN,
        deviceScaleFactor: 1,
        reducedMotion: 'reduce',
      });
      const traffic = watchTraffic(page);
      await open(BLANK_PATH);

      const flaws: string[] = [];
      for (const stop of stops.filter(isChosen)) {
        const missing = await visit(page, stop).then(
          () => [],
          (error: Error) => [`no content: ${error.message}`],
        );
        const found = [...missing, ...(await inspect(page, traffic))];
        flaws.push(...found.map((flaw) => `${stop.name}: ${flaw}`));
        if (TOUR_SHOTS) {
          await takeScreenshots(
            page,
            traffic,
            join(TOUR_SHOTS, `${language}-${theme}-${visitor}`),
            stop.name,
          );
        }
      }
      expect(flaws).toEqual([]);
    },
  );
}
