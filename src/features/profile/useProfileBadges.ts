import { useLazyModule } from '@/lib/react/useLazyModule';
import { hasLunarBirthDate, type ProfileBadges, profileBadges } from './profileBadges';

const loadCalendar = () => import('@/lib/calendar/lunarToSolar');

/**
 * The badges of a profile. The lunar calendar is loaded only for a lunar birthday, whose sign
 * appears afterwards.
 */
export function useProfileBadges(profile: object | null | undefined): ProfileBadges {
  const calendar = useLazyModule(loadCalendar, hasLunarBirthDate(profile));
  return profileBadges(profile, calendar?.lunarToSolar);
}
