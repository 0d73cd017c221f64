import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { hasLunarBirthDate, type ProfileBadges, profileBadges } from './profileBadges';

/** The badges of a profile. The lunar calendar is fetched only for a lunar birthday, whose sign follows later. */
export function useProfileBadges(profile: object | null | undefined): ProfileBadges {
  const { data: calendar } = useLatestLoad(
    hasLunarBirthDate(profile) ? 'lunar' : null,
    () => import('@/lib/calendar/lunarToSolar'),
  );
  return profileBadges(profile, calendar?.lunarToSolar);
}
