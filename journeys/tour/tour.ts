/*
 * Defines one test for each kind of visitor, which walks through all chosen stops in a single page
 * and collects the flaws of each. The page is never reopened between stops, so music started at
 * the beginning can go on playing while the app runs. The flaws are asserted together at the end,
 * so one broken page doesn't hide the next.
 */
import { join } from 'node:path';
import { expect, it } from 'vitest';
import type { UiLanguage } from '@/texts/languages';
import type { CloudWorld, TestAccount } from '../../cloud/controls/client';
import { agreedEarlier, openPhone } from '../phone';
import { fillAccount, newcomerContent } from './accounts';
import { findSilentArrival } from './checks/arrival';
import { inspect } from './checks/inspect';
import { watchTraffic } from './checks/traffic';
import { takeScreenshots } from './screenshots';
import { isChosen, NARROW_PHONE, ownServices, TOUR_SHOTS, TOUR_THEME, TOUR_TIMEOUT_MS } from './setup';
import { appStops, documentStops, isDocument, panelStops, type Stop, signedOutStops } from './stops';
import { BLANK_PATH, playMusic, visit } from './visit';

interface Visitor {
  world: CloudWorld;
  /**
   * Missing for a guest, who stays signed out and gets no music.
   */
  account?: TestAccount;
  stops: Stop[];
}

const visitors: Record<string, (world: CloudWorld) => Promise<Visitor>> = {
  // Documents end each visitor's list, because loading one replaces the running app that the other
  // stops navigate in.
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

/** Defines the tour in one language and theme: for a visitor, a new account and one with content. */
export function testTour(language: UiLanguage, usualTheme: 'dark' | 'aurora' | 'light'): void {
  // `TOUR_THEME` wins whenever it is set, even to an empty string, since `??` only skips null and
  // undefined.
  const theme = TOUR_THEME ?? usualTheme;

  // Each call of `testTour` gets services of its own, shared by its three visitors, who each get a
  // new world.
  const newWorld = ownServices();

  it.for(Object.keys(visitors))(
    `%s visitor: no page has a flaw in ${language} and the ${theme} theme`,
    { timeout: TOUR_TIMEOUT_MS },
    async (visitor) => {
      const { world, account, stops } = await visitors[visitor]!(newWorld());
      const { page, open } = await openPhone({
        world,
        account,
        stored: { ...agreedEarlier, i18n_lang: language, 'vesaro-app-theme': theme },
        locale: language,
        ...NARROW_PHONE,
        // The player covers most of a short screen.
        viewport: { width: 360, height: 640 },
      });
      const traffic = watchTraffic(page);
      await open(BLANK_PATH);
      await page.locator('.unknown-address').waitFor();
      if (account) await playMusic(page);

      const flaws: string[] = [];
      for (const stop of stops.filter(isChosen)) {
        // A stop without content is still inspected, so its other flaws are reported as well.
        const missing = await visit(page, stop).then(
          () => [],
          (error: Error) => [`no content: ${error.message}`],
        );
        // Skipped for documents, which arrive by a page load, and after taps, which have already
        // changed the page.
        const silent = isDocument(stop) || stop.taps ? [] : await findSilentArrival(page);
        const found = [...missing, ...silent, ...(await inspect(page, traffic))];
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
