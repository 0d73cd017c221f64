import { useEffect, useRef, useState } from 'react';
import { asText, finiteNumber } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { type RestFilters, restUpdate } from '@/services/api/backendRest';
import { calculateBazi } from '@/services/insight/baziCalculation';
import { sameBirthData } from '@/services/insight/birthData';
import type { BaziCalculationRequest } from '@/services/insight/model/baziData';
import { type AccountProfile, hasBirthDate, useAuth } from '@/state/auth';

export type CalculationStatus = 'idle' | 'loading' | 'failed';

const UNKNOWN_BIRTH_HOUR = 12;

const calculationRequest = (profile: AccountProfile): BaziCalculationRequest => ({
  birth_year: Number(profile.birth_year),
  birth_month: Number(profile.birth_month),
  birth_day: Number(profile.birth_day),
  birth_hour: finiteNumber(profile.birth_hour) ?? UNKNOWN_BIRTH_HOUR,
  birth_minute: finiteNumber(profile.birth_minute) ?? 0,
  birth_calendar: profile.birth_calendar === 'lunar' ? 'lunar' : 'solar',
  birth_timezone: asText(profile.birth_timezone) || undefined,
  gender: profile.gender === 0 ? 0 : 1,
});

/** Matches the row only while it lacks a chart and has the birth data that this one is made from. */
const unchangedProfile = (profile: AccountProfile): RestFilters => ({
  auth_id: `eq.${profile.auth_id}`,
  bazi_data: 'is.null',
  ...sameBirthData(profile),
});

/**
 * Requests and saves the missing chart of a profile with a birth date, once for each visit. This continues
 * when the page is left.
 */
export function useMissingChart(): CalculationStatus {
  const { profile, updateProfile } = useAuth();
  const [status, setStatus] = useState<CalculationStatus>('idle');
  const wasTried = useRef(false);

  useEffect(() => {
    if (!profile || profile.bazi_data || !hasBirthDate(profile) || wasTried.current) return;
    wasTried.current = true;
    setStatus('loading');
    calculateBazi(calculationRequest(profile))
      .then((fields) => restUpdate('user_profiles', unchangedProfile(profile), fields))
      // Another user may have signed in meanwhile.
      .then(() => (getAuthUid() === profile.auth_id ? updateProfile({}) : undefined))
      .then(
        () => setStatus('idle'),
        () => setStatus('failed'),
      );
  }, [profile, updateProfile]);

  return status;
}
