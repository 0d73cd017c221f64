import { useMemo } from 'react';
import { COMMON_TIME_ZONES, formatTimeZoneLabel } from '@/services/time/timeZoneLabels';

interface TimeZoneSelectProps {
  label: string;
  value: string;
  className?: string;
  onChange: (zone: string) => void;
}

export function TimeZoneSelect({ label, value, className, onChange }: TimeZoneSelectProps) {
  // Memoised, because each label needs a date formatter.
  const options = useMemo(() => {
    // A zone that isn't in the list needs an option, or the select would show the first one.
    const zones = COMMON_TIME_ZONES.includes(value) ? COMMON_TIME_ZONES : [...COMMON_TIME_ZONES, value];
    return zones.map((zone) => (
      <option key={zone} value={zone}>
        {formatTimeZoneLabel(zone)}
      </option>
    ));
  }, [value]);

  return (
    <label className={className}>
      <span className="field-label">{label}</span>
      <select className="field" value={value} onChange={(event) => onChange(event.target.value)}>
        {options}
      </select>
    </label>
  );
}
