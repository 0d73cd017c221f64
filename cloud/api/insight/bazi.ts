/*
 * Turns posted birth data into a BaZi chart. The date, solar or lunar, first becomes a solar time,
 * from which the chart is computed. The time zone doesn't shift that time; it only yields the
 * offset in the reply. Dates that don't exist and unknown zones are refused with 422.
 */
import { Lunar, Solar } from 'lunar-typescript';
import { z } from 'zod';
import type { BaziCalculationRequest } from '@/services/insight/model/baziData';
import { HttpError, type RouteModule } from '../../contract';
import { readBody } from '../../input';
import { requireCaller } from '../../requests';
import { computeChart } from './baziChart/chart';

const DEFAULT_TIME_ZONE = 'Asia/Shanghai';

/** The local time at the place of birth. */
function birthTime(birth: BaziCalculationRequest): Solar {
  const {
    birth_year: year,
    birth_month: month,
    birth_day: day,
    birth_hour: hour,
    birth_minute: minute,
  } = birth;
  const noSuchDate = new HttpError(422, '出生日期不存在，请重新选择');
  if (birth.birth_calendar === 'solar') {
    // Date.UTC rolls over days that a month lacks: February 30, 1990 becomes March 2, and 2
    // differs from 30.
    if (new Date(Date.UTC(year, month - 1, day)).getUTCDate() !== day) throw noSuchDate;
    return Solar.fromYmdHms(year, month, day, hour, minute, 0);
  }
  // The library itself throws for a lunar day that the month doesn't have.
  try {
    return Lunar.fromYmdHms(year, month, day, hour, minute, 0).getSolar();
  } catch {
    throw noSuchDate;
  }
}

/** Such as "+09:00", including daylight saving time on that day. */
function utcOffset(timeZone: string, time: Solar): string {
  try {
    const format = new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' });
    // The text ends in a form such as "GMT+09:00", and the part after "GMT" is the offset. At zero
    // offset it is a bare "GMT", which leaves an empty part, hence the fallback. The date is taken
    // at noon UTC, not at the hour of birth.
    return format.format(new Date(`${time.toYmd()}T12:00Z`)).split('GMT')[1] || '+00:00';
  } catch {
    throw new HttpError(422, '出生地时区无效，请重新选择');
  }
}

export const bazi: RouteModule = (routes) => {
  routes.post('/api/bazi/calculate', async (c) => {
    requireCaller(c);
    const birth = await readBody(c, {
      birth_year: z.int().min(1900).max(2100),
      birth_month: z.int().min(1).max(12),
      birth_day: z.int().min(1).max(31),
      birth_hour: z.int().min(0).max(23),
      birth_minute: z.int().min(0).max(59),
      birth_calendar: z.enum(['solar', 'lunar']),
      birth_timezone: z.string().default(DEFAULT_TIME_ZONE),
      gender: z.literal([0, 1]),
    });
    const time = birthTime(birth);
    return c.json({
      success: true,
      bazi_data: computeChart(time, birth.gender),
      birth_timezone: birth.birth_timezone,
      birth_utc_offset: utcOffset(birth.birth_timezone, time),
    });
  });
};
