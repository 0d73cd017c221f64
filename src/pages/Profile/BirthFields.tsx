/*
 * Renders the inputs for birth date, time, calendar, gender and time zone. It holds no state:
 * values come from `form`, and each control reports just the field it changed through `onChange`,
 * for the parent to merge. The range of the day wheel follows the chosen calendar, year and month,
 * so a change there can move the day that is shown.
 */
import { useTranslation } from 'react-i18next';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { TimeZoneSelect } from '@/components/controls/TimeZoneSelect';
import { withLineBreaks } from '@/lib/dom/lineBreaks';
import { twoDigits } from '@/lib/numbers';
import type { TextKey } from '@/texts/keys';
import { type BirthForm, daysInMonth, effectiveDay } from './birthForm';
import { WheelPicker } from './WheelPicker';

/**
 * A stored year outside this range, such as 1930, stays in the form until the year wheel is turned
 * or stepped by key.
 */
const YEARS = { min: 1940, max: 2025 };

interface BirthFieldsProps {
  form: BirthForm;
  onChange: (fields: Partial<BirthForm>) => void;
}

export function BirthFields({ form, onChange }: BirthFieldsProps) {
  const { t } = useTranslation('profile');
  const isLunar = form.calendar === 'lunar';
  // The key is put together at run time, for example `lunar_month_3`, which the compiler can't
  // check, hence the cast. The texts need an entry for months 1 to 12 and days 1 to 30.
  const lunarName = (unit: 'month' | 'day') => (n: number) => t(`lunar_${unit}_${n}` as TextKey<'profile'>);
  // Gives the props that the wheels have in common. The day is shown shortened to the month, while
  // the form keeps the chosen one: 31 shows as 28 in February 2023 and as 31 again in March.
  const wheel = (field: 'year' | 'month' | 'day' | 'hour' | 'minute') => ({
    label: t(`${field}_label`),
    value: field === 'day' ? effectiveDay(form) : form[field],
    // The wheel reports nothing when it is merely moved to the shortened day, so the kept day
    // survives a change of month.
    onChange: (value: number) => onChange({ [field]: value }),
  });

  return (
    <>
      <div className="birth-switches">
        <ChoicePills
          choices={[
            { id: 'solar', label: t('solar_calendar_label') },
            { id: 'lunar', label: t('lunar_calendar_label') },
          ]}
          chosen={form.calendar}
          onChoose={(calendar) => onChange({ calendar })}
        />
        <ChoicePills
          choices={[
            { id: 'male', label: t('gender_male') },
            { id: 'female', label: t('gender_female') },
          ]}
          chosen={form.gender === 1 ? 'male' : 'female'}
          onChoose={(gender) => onChange({ gender: gender === 'male' ? 1 : 0 })}
        />
      </div>
      <section className="birth-wheels">
        <h2>{t('birth_date_section')}</h2>
        <WheelPicker {...wheel('year')} {...YEARS} />
        <WheelPicker
          {...wheel('month')}
          min={1}
          max={12}
          format={isLunar ? lunarName('month') : (n) => t('month_solar', { n })}
        />
        <WheelPicker
          {...wheel('day')}
          min={1}
          max={daysInMonth(form)}
          format={isLunar ? lunarName('day') : String}
        />
      </section>
      <section className="birth-wheels">
        <h2>{t('birth_time_section')}</h2>
        <WheelPicker {...wheel('hour')} min={0} max={23} format={twoDigits} disabled={form.isTimeUnknown} />
        <WheelPicker {...wheel('minute')} min={0} max={59} format={twoDigits} disabled={form.isTimeUnknown} />
        <button
          type="button"
          role="switch"
          className="birth-time-unknown"
          aria-checked={form.isTimeUnknown}
          onClick={() => onChange({ isTimeUnknown: !form.isTimeUnknown })}
        >
          {withLineBreaks(t('time_unknown'))}
        </button>
      </section>
      <div>
        <TimeZoneSelect
          label={t('birth_timezone_label')}
          value={form.timeZone}
          onChange={(timeZone) => onChange({ timeZone })}
        />
        <p className="birth-hint">{t('birth_timezone_hint')}</p>
      </div>
    </>
  );
}
