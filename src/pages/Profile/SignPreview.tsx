import { useTranslation } from 'react-i18next';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { elementOfYear, zodiacAnimalOfYear } from '@/services/insight/model/birthYearSigns';
import { type Zodiac, zodiacForDate } from '@/services/insight/zodiac';
import { type BirthForm, effectiveDay } from './birthForm';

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

const loadCalendar = () => import('@/lib/calendar/lunarToSolar');

function SignCard({ glyph, name, caption }: { glyph: string; name: string; caption?: string }) {
  return (
    <li>
      <span aria-hidden="true">{glyph}</span>
      <strong>{name}</strong>
      <small>{caption}</small>
    </li>
  );
}

function WesternSign({ form }: { form: BirthForm }) {
  const { t } = useTranslation('profile');
  const isLunar = form.calendar === 'lunar';
  const calendar = useLazyModule(loadCalendar, isLunar);
  if (isLunar && !calendar) return <SignCard glyph="☯" name={t('loading')} />;

  const day = effectiveDay(form);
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
  const animal = zodiacAnimalOfYear(form.year);
  const element = elementOfYear(form.year);
  return (
    <ul className="birth-signs">
      <WesternSign form={form} />
      <SignCard glyph={animal.icon} name={t(`zodiac_animal_${animal.key}`)} />
      <SignCard
        glyph={element.icon}
        name={t(`wuxing_element_${element.key}`)}
        caption={t('wuxing_section_label')}
      />
    </ul>
  );
}
