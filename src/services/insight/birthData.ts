import type { JsonRecord } from '@/lib/values';
import type { RestFilters } from '@/services/api/backendRest';

const BIRTH_COLUMNS = [
  'birth_year',
  'birth_month',
  'birth_day',
  'birth_hour',
  'birth_minute',
  'birth_calendar',
  'gender',
];

export const birthDataOf = (profile: JsonRecord): JsonRecord =>
  Object.fromEntries(BIRTH_COLUMNS.map((column) => [column, profile[column] ?? null]));

/** Filters that match the account's row only while it has these birth data. */
export const sameBirthData = (profile: JsonRecord): RestFilters =>
  Object.fromEntries(
    Object.entries(birthDataOf(profile)).map(([column, value]) => [
      column,
      value === null ? 'is.null' : `eq.${value}`,
    ]),
  );
