/*
 * Completes a profile in a single update, from fixed birth data, a chart calculated from it by the
 * service, a test result and a life chart.
 */
import { avatarUrl, imageUrl } from '../../../cloud/media/urls';
import type { Actor } from './actor';

const BIRTH = {
  birth_year: 1996,
  birth_month: 10,
  birth_day: 8,
  birth_hour: 6,
  birth_minute: 30,
  birth_calendar: 'solar',
  gender: 0,
};

/**
 * The share of the stronger side in percent; 72 leaves 28 for the other.
 */
const SHARES = { 'I/E': 72, 'N/S': 66, 'F/T': 61, 'J/P': 58 };

/** The profile fields of a finished personality test. */
export const MBTI_RESULT = {
  mbti_type: 'INFJ',
  mbti_dimensions: Object.entries(SHARES).map(([dimension, highPercent]) => ({
    dimension,
    highPercent,
    lowPercent: 100 - highPercent,
    isAmbiguous: false,
  })),
};

/**
 * The five points get x from 10 to 50, inside the range of 0 to 60.
 */
const LIFE_CHART = {
  id: 'music',
  name: '做音乐的这些年',
  type: 'normal',
  points: [10, 45, -20, 30, 70].map((y, index) => ({ x: 10 + index * 10, y })),
  rangeStart: 0,
  rangeEnd: 60,
  colorIdx: 0,
};

export async function fillProfile({ world, account, post }: Actor): Promise<void> {
  // `success` describes the call, so it is dropped before the rest is stored as profile fields.
  const { success: _, ...chart } = await post<{ success: boolean }>('/api/bazi/calculate', BIRTH);
  await world.updateProfile(account, {
    ...BIRTH,
    ...chart,
    ...MBTI_RESULT,
    life_simulator_data: { version: 1, charts: [LIFE_CHART], updated_at: new Date().toISOString() },
    title: '海边的写歌人',
    bio: '白天上班，晚上把潮声写进歌里。',
    avatar_url: avatarUrl('bob-21'),
    cover_url: imageUrl('sea-profile', '16:9'),
  });
}
