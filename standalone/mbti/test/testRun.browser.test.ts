import { fillStorage } from '@testing/fullStorage';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createTestRun } from './testRun';

const SHORT_KEY = 'mbti_short_state_v4';

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function openRun(isShuffled = true) {
  const onJump = vi.fn();
  const run = createTestRun({ isShuffled, onChange: () => {}, onJump });
  return { ...run, onJump, ids: () => run.state().questions.map(({ id }) => id) };
}

function startRun() {
  const run = openRun();
  run.startNew();
  return run;
}

test('during the pause a tap is ignored and a key corrects the answer; the run advances once', () => {
  const run = startRun();
  const first = run.ids()[0]!;
  run.answerByTap(1);
  run.answerByTap(2);
  expect(run.state().answers).toEqual({ [first]: 1 });
  run.answerByKey(5);
  vi.runAllTimers();
  expect(run.state()).toMatchObject({ currentIndex: 1, answers: { [first]: 5 } });
});

test('moving on by hand during the pause skips no question', () => {
  const run = startRun();
  run.answerByTap(1);
  run.move(1);
  vi.runAllTimers();
  expect(run.state().currentIndex).toBe(1);
});

test("the pause doesn't reach into the other preset's saved run", () => {
  localStorage.setItem('mbti_full_state_v4', '{"currentIndex":90}');
  const run = startRun();
  run.answerByTap(4);
  run.choosePreset('full');
  vi.runAllTimers();
  run.resume();
  expect(run.state().currentIndex).toBe(90);
});

test('a run is saved from its first answer on, and resumed in its order unless the page never shuffles', () => {
  const run = startRun();
  expect(run.hasSnapshot()).toBe(false);
  run.answerByTap(4);
  vi.runAllTimers();

  const [resumed, legacy] = [openRun(), openRun(false)];
  resumed.resume();
  legacy.resume();
  expect(resumed.state()).toEqual(run.state());
  expect(legacy.ids()).toEqual(run.ids().sort((a, b) => a - b));
  expect(legacy.ids()).not.toEqual(run.ids());
});

test('only the finish button ends a run, once every question is answered', () => {
  const run = startRun();
  expect(run.finish()).toBeNull();
  expect(run.onJump).toHaveBeenLastCalledWith(76, 1);
  for (let place = 1; place <= 76; place++) {
    if (place === 12) run.move(1);
    else run.answerByTap(3);
    vi.runAllTimers();
  }
  expect(run.onJump).toHaveBeenLastCalledWith(1, 12);

  run.answerByTap(3);
  expect(run.finish()?.type).toBe('ENFJ');
  vi.runAllTimers();
  expect(localStorage.getItem(SHORT_KEY)).toBeNull();
});

test('a damaged saved run and a full storage stop nothing; the full storage is reported', () => {
  localStorage.setItem(SHORT_KEY, '{"answers":{"2":9,"3":"4"},"currentIndex":400,"questionOrder":"x"}');
  const report = fillStorage();
  const run = openRun();
  run.resume();
  run.answerByTap(2);
  vi.runAllTimers();
  expect(run.state().answers).toEqual({ 3: 4, 290: 2 });
  expect(run.onJump).toHaveBeenCalledWith(74, 1);
  expect(report).toHaveBeenCalled();
});
