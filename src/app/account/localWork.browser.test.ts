import { expect, test } from 'vitest';
import { switchLocalWork } from './localWork';

test("an account's charts return with it, also after the account that used the device since was deleted", () => {
  localStorage.setItem('life_sim_data_v4', '["of a"]');
  switchLocalWork('a');
  switchLocalWork('b');
  expect(localStorage.getItem('life_sim_data_v4')).toBeNull();
  localStorage.removeItem('vesaro_local_work_owner');
  switchLocalWork('a');
  expect(localStorage.getItem('life_sim_data_v4')).toBe('["of a"]');
});
