/*
 * Checks the labels of rewards and reward nodes with a stub translator that returns the text's key
 * and count, so each expected value shows which text was chosen.
 */
import { expect, test } from 'vitest';
import { formatTaskNodeTitle, formatTaskReward, type TranslateTask } from './taskRewards';

const translate: TranslateTask = (key, values) => (values ? `${key}:${values.count}` : key);

// The pattern also takes the spaces around the note, which is why "A 7天 B" closes up to "AB".
test.each([
  [null, ''],
  [{ type: 'generation_count', value: 5 }, 'reward_generation:5'],
  [{ type: 'points', value: 100 }, 'reward_points:100'],
  [{ key: 'desktop_pet_bundle', display_name: '桌宠礼包（7天有效）' }, 'reward_pet'],
  [{ key: 'other', display_name: '桌宠礼包' }, '桌宠礼包'],
  [{ display_name: 'Badge (7 days valid)' }, 'Badge'],
  [{ display_name: 'Badge 7 days' }, 'Badge'],
  [{ display_name: 'A 7天 B' }, 'AB'],
  [{ display_name: ' Two  words ' }, 'Two words'],
  [{ display_name: '（7天有效）' }, 'reward_pet'],
  [{ type: 'voucher', display_name: '（7天有效）' }, ''],
])('the reward %j reads "%s"', (reward, label) => {
  // The default type comes first so that a row's own type replaces it; a null reward stays null.
  expect(formatTaskReward(reward && { type: 'entitlement_marker', ...reward }, translate)).toBe(label);
});

test('a reward node is labelled with its threshold, else with its title', () => {
  expect(formatTaskNodeTitle({ threshold: 3, title: 'x' }, translate)).toBe('node_title:3');
  // A threshold of 0 counts as none.
  expect(formatTaskNodeTitle({ threshold: 0, title: '首邀（7天有效）' }, translate)).toBe('首邀');
});
