import { afterAll, beforeAll } from 'vitest';
import { type CloudWorld, cloudWorld } from '../../cloud/controls/client';
import { LOCAL_SITE_DIR } from '../../cloud/origin';
import { type RunningCloud, startCloud } from '../../cloud/server';
import type { PhoneOptions } from '../phone';
import type { Stop } from './stops';

export const TOUR_TIMEOUT_MS = 900_000;

export const NARROW_PHONE: PhoneOptions = {
  viewport: { width: 360, height: 780 },
  deviceScaleFactor: 1,
  reducedMotion: 'reduce',
};

export const { TOUR_SHOTS, TOUR_THEME } = process.env;
const { TOUR_STOPS } = process.env;

export const isChosen = ({ name }: Stop): boolean => !TOUR_STOPS || TOUR_STOPS.split(',').includes(name);

/**
 * Starts services for the calling file only, since the feeds of the shared ones show what other tests have
 * published. Returns a function that creates a world in them.
 */
export function ownServices(): () => CloudWorld {
  let cloud: RunningCloud;
  beforeAll(async () => {
    cloud = await startCloud({ controls: true, siteDir: LOCAL_SITE_DIR });
  });
  afterAll(() => cloud.close());
  return () => cloudWorld(cloud.port);
}
