/*
 * Checks which source decides the time zone: the account's profile, the choice stored on the
 * device, or the device itself. The device's zone is faked through Intl and can be changed in the
 * middle of a test. A reader component exposes the context, and sign-ins are played by rendering
 * the provider again in the same root, so that its state survives them. Tests that write use a
 * real test account and read its row back.
 */
import { settle } from '@testing/react';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { restSelect } from '@/services/api/backendRest';
import { getEffectiveTimeZone } from '@/services/time/clientTimeZone';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { type TimeZoneState, useTimeZone } from '@/state/timeZone';
import { unsavedChoices } from '../account/storedProfile';
import { TimeZoneProvider } from './TimeZoneProvider';

let device = 'Europe/Berlin';
let root: Root;
let shown: TimeZoneState;

function Reader() {
  shown = useTimeZone();
  return null;
}

/** Renders the provider for a signed-in user with this profile, or for nobody. */
function show(id?: string, profile?: JsonRecord) {
  const auth = { user: id ? { id } : null, profile: profile ? { auth_id: id, ...profile } : null };
  root.render(
    <AuthContext value={auth as unknown as AuthContextValue}>
      <TimeZoneProvider>
        <Reader />
      </TimeZoneProvider>
    </AuthContext>,
  );
}

const showsZone = (zone: string) => expect.poll(() => shown?.effectiveTimeZone).toBe(zone);
const manual = (zone: string) => ({ timezone_mode: 'manual', preferred_timezone: zone });

const storedZones = (authUid: string) =>
  restSelect<JsonRecord>('user_profiles', {
    select: 'timezone_mode,preferred_timezone,last_detected_timezone',
    filters: { auth_id: `eq.${authUid}` },
    single: true,
  });

beforeEach(() => {
  localStorage.clear();
  device = 'Europe/Berlin';
  // Kept before the spy replaces it; calling the method by its name inside the mock would call the
  // mock again.
  const resolve = Intl.DateTimeFormat.prototype.resolvedOptions;
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockImplementation(function (
    this: Intl.DateTimeFormat,
  ) {
    return { ...resolve.call(this), timeZone: device };
  });
  // Otherwise a poll could succeed with the zone that the previous test left behind.
  shown = undefined as unknown as TimeZoneState;
  root = createRoot(document.createElement('div'));
});
afterEach(async () => {
  root.unmount();
  vi.restoreAllMocks();
  await world.clearFaults();
});

test("each account brings its own choice, and keeps this page's after a second sign-in", async () => {
  show();
  await showsZone('Europe/Berlin');
  // The stand-in for a profile that couldn't be read has no time zone.
  show('a', { display_name: 'A' });
  // The same user's first profile had no mode and was passed over, so this one still counts as the
  // first.
  show('a', manual('Asia/Tokyo'));
  await showsZone('Asia/Tokyo');
  expect(getEffectiveTimeZone()).toBe('Asia/Tokyo');
  // Tokyo was already applied for this user, and a sign-out doesn't forget that, so Seoul is
  // ignored here and after the second sign-in.
  await settle(() => show('a', manual('Asia/Seoul')));
  await settle(() => show());
  await settle(() => show('a', manual('Asia/Seoul')));
  await showsZone('Asia/Tokyo');
  // This profile names no zone, so the detected one, Berlin, stays.
  show('b', { timezone_mode: 'auto' });
  await showsZone('Europe/Berlin');
  // The last applied user is now b, so the profile of a is read afresh and Seoul wins.
  show('a', manual('Asia/Seoul'));
  await showsZone('Asia/Seoul');
  expect(JSON.parse(localStorage.getItem('vesaro-timezone')!)).toMatchObject({
    mode: 'manual',
    preferredTimeZone: 'Asia/Seoul',
  });
});

test('the profile follows the device and the choice', async () => {
  const { user } = (await signInAsNewAccount()).session;
  // The stored Dubai differs from the device, which in automatic mode corrects both the state and
  // the row.
  show(user.id, { timezone_mode: 'auto', last_detected_timezone: 'Asia/Dubai' });
  await showsZone('Europe/Berlin');
  await expect.poll(() => storedZones(user.id)).toMatchObject({ last_detected_timezone: 'Europe/Berlin' });

  // An invalid zone is refused before anything changes.
  await shown.setManualTimeZone('Mars/Olympus');
  expect(shown.mode).toBe('auto');
  await shown.setManualTimeZone('Asia/Tokyo');
  expect(await storedZones(user.id)).toEqual({
    timezone_mode: 'manual',
    preferred_timezone: 'Asia/Tokyo',
    last_detected_timezone: 'Europe/Berlin',
  });
  await showsZone('Asia/Tokyo');

  // The device moves while Tokyo is chosen; returning to automatic mode detects Paris and clears
  // the stored choice.
  device = 'Europe/Paris';
  await shown.setAutoMode();
  expect(await storedZones(user.id)).toEqual({
    timezone_mode: 'auto',
    preferred_timezone: null,
    last_detected_timezone: 'Europe/Paris',
  });
  await showsZone('Europe/Paris');

  // A failed write doesn't undo the choice on the page, and it remains among the unsaved choices.
  await world.addFault({ path: '/rest/v1/user_profiles', status: 500 });
  await shown.setManualTimeZone('Asia/Tokyo');
  await showsZone('Asia/Tokyo');
  expect(unsavedChoices(user.id, null)).toMatchObject(manual('Asia/Tokyo'));
});

test('before the sign-in, the choice stored on the device is used, field by field', async () => {
  // The invalid preferred zone is dropped, but the mode and the detected zone are kept. Manual
  // mode without a zone then falls back to the detected Tokyo, not to the device's Berlin.
  localStorage.setItem(
    'vesaro-timezone',
    JSON.stringify({ mode: 'manual', preferredTimeZone: 'Mars/Olympus', detectedTimeZone: 'Asia/Tokyo' }),
  );
  show();
  await showsZone('Asia/Tokyo');
  expect(shown).toMatchObject({ mode: 'manual', preferredTimeZone: null });
});
