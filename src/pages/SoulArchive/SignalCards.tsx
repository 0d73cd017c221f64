/*
 * Shows up to three cards drawn from a profile's birth data: the western sign, the zodiac animal
 * and the element. The sign comes from the month and day, after a lunar date is converted, while
 * the animal and the element both come from one two-character year pillar. Each card falls back to
 * an "unknown" text by itself, so a failed conversion of the date doesn't hide the other two.
 */
import { useTranslation } from 'react-i18next';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { asRecord, asText } from '@/lib/values';
import { elementOf, pillarOfYear, zodiacAnimalOf } from '@/services/insight/model/birthYearSigns';
import { type Zodiac, zodiacForDate } from '@/services/insight/zodiac';
import type { AccountProfile } from '@/state/auth';

/** Null when there is none; undefined while the lunar calendar is being fetched. */
function useWesternSign(profile: AccountProfile): Zodiac | null | undefined {
  const [year, month, day] = [
    Number(profile.birth_year),
    Number(profile.birth_month),
    Number(profile.birth_day),
  ];
  // A missing year gives 0 or NaN, and neither passes `year > 0`, so such a lunar date is not
  // converted.
  const isLunar = profile.birth_calendar === 'lunar' && year > 0;
  const solar = useLatestLoad(isLunar ? `${year}-${month}-${day}` : null, async () => {
    const { lunarToSolar } = await import('@/lib/calendar/lunarToSolar');
    return lunarToSolar(year, month, day);
  });
  // This check has to follow the hook above, which must run on every render. A solar date needs
  // only month and day from here on, so a sign can appear without a year.
  if (!month || !day) return null;
  if (solar.loading) return undefined;
  const date = isLunar ? solar.data : { month, day };
  return date ? zodiacForDate(date.month, date.day) : null;
}

function SignalCard({ icon = '☯', name, detail }: { icon?: string; name?: string; detail?: string }) {
  return (
    <li className="soul-signal">
      <span className="soul-signal-icon" aria-hidden="true">
        {icon}
      </span>
      <b>{name}</b>
      {detail}
    </li>
  );
}

export function SignalCards({ profile }: { profile: AccountProfile }) {
  const { t } = useTranslation('soulArchive');
  const sign = useWesternSign(profile);
  const year = Number(profile.birth_year);
  // While a lunar date loads, the sign is undefined but the year is above 0, so the list already
  // shows.
  if (!sign && !year) return null;

  // The saved chart takes precedence; its first two characters serve as the year pillar. The birth
  // year is used only if that text is empty.
  const chartPillar = asText(asRecord(profile.bazi_data).八字).slice(0, 2);
  const yearPillar = chartPillar || (year ? pillarOfYear(year) : '');
  const animal = yearPillar ? zodiacAnimalOf(yearPillar) : null;
  const element = yearPillar ? elementOf(yearPillar) : null;
  const unknown = (name: string) => <SignalCard name={name} detail={t('date_cannot_convert')} />;
  // Only null means "unknown". An undefined sign renders a card with the default icon and no text
  // until the conversion ends.
  return (
    <ul className="soul-signals">
      {sign === null ? (
        unknown(t('unknown_zodiac'))
      ) : (
        <SignalCard icon={sign?.i} name={sign?.n} detail={sign && `${sign.e} · ${sign.d}`} />
      )}
      {animal ? (
        <SignalCard
          icon={animal.icon}
          name={t(`zodiac_animal_${animal.key}`)}
          detail={t(`zodiac_animal_element_${animal.element}`)}
        />
      ) : (
        unknown(t('unknown_zodiac_animal'))
      )}
      {element ? (
        <SignalCard
          icon={element.icon}
          name={t(`wuxing_element_${element.key}`)}
          detail={t('wuxing_section_label')}
        />
      ) : (
        unknown(t('unknown_wuxing'))
      )}
    </ul>
  );
}
