/*
 * Previews the western sign, the zodiac animal and the element that belong to the entered birth
 * date. A solar date is tried first with the light functions of `birthYearSigns`. The calendar
 * module serves lunar dates and the solar ones for which `pillarOfDate` gives nothing. Until it
 * has arrived, the cards that depend on it show a loading text.
 */
import { useTranslation } from 'react-i18next';
import { useLazyModule } from '@/lib/react/useLazyModule';
import {
  elementOf,
  pillarOfDate,
  pillarOfYear,
  zodiacAnimalOf,
} from '@/services/insight/model/birthYearSigns';
import { type Zodiac, zodiacForDate } from '@/services/insight/zodiac';
import { type BirthForm, effectiveBirth, effectiveDay } from './birthForm';

const SIGN_ELEMENTS = {
  aquarius: 'air',
  pisces: 'water',
  aries: 'fire',
  taurus: 'earth',
  gemini: 'air',
  cancer: 'water',
  leo: 'fire',
  virgo: 'earth',
  libra: 'air',
  scorpio: 'water',
  sagittarius: 'fire',
  capricorn: 'earth',
} as const satisfies Record<Zodiac['key'], string>;

type Calendar = typeof import('@/lib/calendar/lunarToSolar');

/**
 * The import is dynamic, so the calendar code is fetched when this is called and not along with
 * the page. The type above is erased and loads nothing.
 */
const loadCalendar = (): Promise<Calendar> => import('@/lib/calendar/lunarToSolar');

function SignCard({ glyph, name, caption }: { glyph: string; name: string; caption?: string }) {
  return (
    <li>
      <span aria-hidden="true">{glyph}</span>
      <strong>{name}</strong>
      <small>{caption}</small>
    </li>
  );
}

function WesternSign({ form, calendar }: { form: BirthForm; calendar?: Calendar }) {
  const { t } = useTranslation('profile');
  const isLunar = form.calendar === 'lunar';
  // A solar date needs no conversion and gets its sign without waiting for the module.
  if (isLunar && !calendar) return <SignCard glyph="☯" name={t('loading')} />;

  const day = effectiveDay(form);
  // Signs go by the solar date, so a lunar one is converted first. If that gives no date, the card
  // says so instead of showing a wrong sign.
  const date = isLunar ? calendar?.lunarToSolar(form.year, form.month, day) : { month: form.month, day };
  const sign = date && zodiacForDate(date.month, date.day);
  if (!sign) return <SignCard glyph="☯" name={t('unknown_zodiac')} caption={t('date_cannot_convert')} />;
  return (
    <SignCard
      glyph={sign.i}
      name={t(`zodiac_name_${sign.key}`)}
      caption={t(`zodiac_element_${SIGN_ELEMENTS[sign.key]}`)}
    />
  );
}

export function SignPreview({ form }: { form: BirthForm }) {
  const { t } = useTranslation('profile');
  const birth = effectiveBirth(form);
  // False for a lunar form, so the module is requested whenever `WesternSign` needs it for a
  // conversion.
  const knownPillar = form.calendar === 'solar' && pillarOfDate(birth.year, birth.month, birth.day);
  const calendar = useLazyModule(loadCalendar, !knownPillar);
  // The exact pillar comes first. If the module can't give one for this date, that of the entered
  // year stands in.
  const yearPillar =
    knownPillar || (calendar && (calendar.birthYearPillar(birth) ?? pillarOfYear(form.year)));
  const animal = yearPillar && zodiacAnimalOf(yearPillar);
  const element = yearPillar && elementOf(yearPillar);
  return (
    <ul className="birth-signs">
      <WesternSign form={form} calendar={calendar} />
      <SignCard
        glyph={animal ? animal.icon : '☯'}
        name={t(animal ? `zodiac_animal_${animal.key}` : 'loading')}
      />
      <SignCard
        glyph={element ? element.icon : '☯'}
        name={t(element ? `wuxing_element_${element.key}` : 'loading')}
        caption={t('wuxing_section_label')}
      />
    </ul>
  );
}
