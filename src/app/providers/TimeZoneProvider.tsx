/*
 * Decides which time zone the app uses and keeps the choice in step with the account's profile,
 * localStorage and the code outside React. The choice starts from what is known at the first
 * render, is replaced once when a user's profile arrives, and then changes through the actions or
 * a newly detected device zone. Effects follow from the state: they set the client's override and
 * store the choice on the device. Writes to the profile come after the state change and don't hold
 * it back.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import type { JsonRecord } from '@/lib/values';
import { detectDeviceTimeZone, setClientTimeZoneOverride } from '@/services/time/clientTimeZone';
import {
  readTimeZonePreference,
  resolveEffectiveTimeZone,
  saveTimeZonePreference,
  type TimeZoneMode,
  timeZoneMode,
  validZone,
} from '@/services/time/timeZonePreference';
import { type AccountProfile, useAuth } from '@/state/auth';
import { TimeZoneContext, type TimeZoneState } from '@/state/timeZone';
import { saveChoices } from '../account/storedProfile';

type Choice = Pick<TimeZoneState, 'mode' | 'preferredTimeZone' | 'detectedTimeZone'>;

/**
 * Falls back field by field, so one invalid value doesn't discard the others. A profile without a
 * mode and a stored "manual" give "manual"; with neither, the mode is "auto".
 */
function choiceAtStart(profile: AccountProfile | null): Choice {
  const stored = readTimeZonePreference();
  return {
    mode: timeZoneMode(profile?.timezone_mode) ?? stored?.mode ?? 'auto',
    preferredTimeZone: validZone(profile?.preferred_timezone) ?? validZone(stored?.preferredTimeZone),
    detectedTimeZone: validZone(stored?.detectedTimeZone) ?? detectDeviceTimeZone(),
  };
}

/** The account's choice. Its last known zone replaces the present one only if it has one. */
const choiceOfProfile = (profile: AccountProfile, present: Choice): Choice => ({
  mode: timeZoneMode(profile.timezone_mode) ?? 'auto',
  preferredTimeZone: validZone(profile.preferred_timezone),
  detectedTimeZone: validZone(profile.last_detected_timezone) ?? present.detectedTimeZone,
});

/**
 * Catches a failed save and logs it, so callers may ignore the promise. Does nothing while nobody
 * is signed in.
 */
async function writeToProfile(authUid: string | undefined, patch: JsonRecord, failure: string) {
  if (!authUid) return;
  try {
    await saveChoices(authUid, patch);
  } catch (error) {
    console.warn(failure, error);
  }
}

/** Provides the time zone in which dates are shown and in which the server computes days. */
export function TimeZoneProvider({ children }: { children: ReactNode }) {
  const { user, profile } = useAuth();
  const authUid = user?.id;
  // The initialiser runs for the first render; a profile that arrives later is applied by the
  // effect below.
  const [choice, setChoice] = useState(() => choiceAtStart(profile));
  const { mode, preferredTimeZone, detectedTimeZone } = choice;
  // The user whose profile was last taken over. It isn't cleared on sign-out, so the same user
  // signing in again keeps the choice made on this page, while another user brings their own.
  const appliedUser = useRef<string | null>(null);

  useEffect(() => {
    if (!authUid || !profile || appliedUser.current === authUid) return;
    // The stand-in for an unread profile doesn't contain the account's choice.
    if (profile.timezone_mode === undefined) return;
    // Marked at once, so that a later profile object of the same user, such as a reloaded one,
    // doesn't overwrite a newer choice.
    appliedUser.current = authUid;
    setChoice((present) => choiceOfProfile(profile, present));
  }, [authUid, profile]);

  // In automatic mode the device wins over the stored zone. With Dubai stored and the device in
  // Berlin, the state becomes Berlin and is written; the effect then runs again, finds both equal
  // and stops.
  useEffect(() => {
    if (!authUid || mode !== 'auto') return;
    const device = detectDeviceTimeZone();
    if (!device || device === detectedTimeZone) return;
    setChoice((present) => ({ ...present, detectedTimeZone: device }));
    void writeToProfile(
      authUid,
      { last_detected_timezone: device },
      '[TimeZone] 写回 last_detected_timezone 失败:',
    );
  }, [authUid, mode, detectedTimeZone]);

  // The device's zone is read inside and is no dependency, so it is read again when one of the
  // three values changes.
  const effectiveTimeZone = useMemo(
    () =>
      resolveEffectiveTimeZone({
        mode,
        preferredTimeZone,
        lastDetectedTimeZone: detectedTimeZone,
        deviceTimeZone: detectDeviceTimeZone(),
      }),
    [mode, preferredTimeZone, detectedTimeZone],
  );

  // Code that can't use the context, such as getEffectiveTimeZone, gets the zone this way.
  useEffect(() => setClientTimeZoneOverride(effectiveTimeZone), [effectiveTimeZone]);

  // Also runs without a sign-in; the next start reads this before a profile is there.
  useEffect(() => {
    saveTimeZonePreference({
      mode,
      preferredTimeZone,
      detectedTimeZone,
      updatedAt: new Date().toISOString(),
    });
  }, [mode, preferredTimeZone, detectedTimeZone]);

  const actions = useTimeZoneActions(authUid, mode, setChoice);
  const state = useMemo(
    () => ({ mode, detectedTimeZone, preferredTimeZone, effectiveTimeZone, ...actions }),
    [mode, detectedTimeZone, preferredTimeZone, effectiveTimeZone, actions],
  );
  return <TimeZoneContext value={state}>{children}</TimeZoneContext>;
}

function useTimeZoneActions(
  authUid: string | undefined,
  mode: TimeZoneMode,
  setChoice: (change: (present: Choice) => Choice) => void,
): Pick<TimeZoneState, 'setAutoMode' | 'setManualTimeZone' | 'refreshDetectedTimeZone'> {
  // The actions look up the user and mode when they run, so they needn't be rebuilt after a
  // sign-in or a change of mode.
  const latest = useLatest({ authUid, mode });
  return useMemo(
    () => ({
      async setAutoMode() {
        const device = detectDeviceTimeZone();
        // The preferred zone stays in the state, though the profile's is cleared; in automatic
        // mode it isn't used.
        setChoice((present) => ({ ...present, mode: 'auto', detectedTimeZone: device }));
        const patch = { timezone_mode: 'auto', last_detected_timezone: device, preferred_timezone: null };
        await writeToProfile(latest.current.authUid, patch, '[TimeZone] setAutoMode 写 DB 失败:');
      },
      async setManualTimeZone(zone) {
        // Checked first, so that an unknown zone reaches neither the state nor the profile.
        if (!validZone(zone)) {
          console.warn('[TimeZone] setManualTimeZone 收到无效时区:', zone);
          return;
        }
        setChoice((present) => ({ ...present, mode: 'manual', preferredTimeZone: zone }));
        const patch = {
          timezone_mode: 'manual',
          preferred_timezone: zone,
          last_detected_timezone: detectDeviceTimeZone(),
        };
        await writeToProfile(latest.current.authUid, patch, '[TimeZone] setManualTimeZone 写 DB 失败:');
      },
      async refreshDetectedTimeZone() {
        const device = detectDeviceTimeZone();
        setChoice((present) => ({ ...present, detectedTimeZone: device }));
        // In manual mode the new zone stays on this device. An undetected zone isn't written, so
        // the last known one remains in the profile.
        if (latest.current.mode !== 'auto' || !device) return;
        await writeToProfile(
          latest.current.authUid,
          { last_detected_timezone: device },
          '[TimeZone] refreshDetectedTimeZone 写 DB 失败:',
        );
      },
    }),
    [latest, setChoice],
  );
}
