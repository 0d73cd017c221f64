import { reportStorageFull } from '@/lib/storage/storageFull';
import { orderQuestionsByIds, type PresetId, shuffleQuestions, VERSION_PRESETS } from '../engine/presets';
import type { MbtiQuestion } from '../engine/questions';
import { type Answer, type Answers, computeMBTI, type MbtiScoreResult } from '../engine/scoring';
import { snapshotOf } from './snapshot';

/** How long the chosen answer is shown. */
const ADVANCE_DELAY_MS = 300;

export interface RunState {
  screen: 'intro' | 'question' | 'result';
  size: PresetId;
  questions: MbtiQuestion[];
  answers: Answers;
  currentIndex: number;
  startedAt: string | null;
}

interface TestRunOptions {
  isShuffled: boolean;
  onChange(): void;
  /** The run has moved to the first unanswered question; `place` counts from 1. */
  onJump(unansweredCount: number, place: number): void;
}

const emptyRun = (size: PresetId): RunState => ({
  screen: 'intro',
  size,
  questions: VERSION_PRESETS[size].getQuestions(),
  answers: {},
  currentIndex: 0,
  startedAt: null,
});

export const countUnanswered = ({ questions, answers }: RunState): number =>
  questions.filter(({ id }) => !answers[id]).length;

/** The questionnaire's logic. Each preset's unfinished run is saved after every answer and move. */
export function createTestRun({ isShuffled, onChange, onJump }: TestRunOptions) {
  let state = emptyRun('short');
  let pendingAdvance: ReturnType<typeof setTimeout> | undefined;

  function cancelAdvance(): void {
    clearTimeout(pendingAdvance);
    pendingAdvance = undefined;
  }

  /** Also cancels a pending advance, which belongs to the previous question. */
  function enter(next: RunState): void {
    cancelAdvance();
    state = next;
    onChange();
  }

  function save(): void {
    const { size, answers, currentIndex, startedAt, questions } = state;
    const questionOrder = isShuffled ? questions.map(({ id }) => id) : undefined;
    const isKept = snapshotOf(size).write({ size, answers, currentIndex, startedAt, questionOrder });
    if (!isKept) reportStorageFull();
  }

  /** Returns false if there is no such question. */
  function moveTo(currentIndex: number): boolean {
    if (!state.questions[currentIndex]) return false;
    enter({ ...state, currentIndex });
    save();
    return true;
  }

  /** Returns false if all are answered. */
  function jumpToUnanswered(): boolean {
    const index = state.questions.findIndex(({ id }) => !state.answers[id]);
    if (!moveTo(index)) return false;
    onJump(countUnanswered(state), index + 1);
    return true;
  }

  function autoAdvance(): void {
    cancelAdvance();
    if (!moveTo(state.currentIndex + 1)) jumpToUnanswered();
  }

  function answer(value: Answer): void {
    const { id } = state.questions[state.currentIndex]!;
    state = { ...state, answers: { ...state.answers, [id]: value } };
    save();
    onChange();
    pendingAdvance ??= setTimeout(autoAdvance, ADVANCE_DELAY_MS);
  }

  return {
    state: () => state,
    hasSnapshot: () => snapshotOf(state.size).read() !== null,
    choosePreset: (size: PresetId) => enter(emptyRun(size)),
    showIntro: () => enter({ ...state, screen: 'intro' }),
    move: (step: 1 | -1) => moveTo(state.currentIndex + step),

    /** A key may still correct the answer during the pause. */
    answerByKey: answer,
    /** Ignores a second tap during the pause, which is probably unintended. */
    answerByTap(value: Answer): void {
      if (pendingAdvance === undefined) answer(value);
    },

    startNew(): void {
      const run = emptyRun(state.size);
      snapshotOf(run.size).remove();
      const questions = isShuffled ? shuffleQuestions(run.questions) : run.questions;
      enter({ ...run, screen: 'question', questions, startedAt: new Date().toISOString() });
    },

    resume(): void {
      const run = emptyRun(state.size);
      const snapshot = snapshotOf(run.size).read();
      if (!snapshot) return;
      const { answers, currentIndex, startedAt, questionOrder = [] } = snapshot;
      const savedOrder = isShuffled ? orderQuestionsByIds(run.questions, questionOrder) : null;
      enter({
        ...run,
        screen: 'question',
        questions: savedOrder ?? run.questions,
        answers,
        currentIndex,
        startedAt: startedAt ?? new Date().toISOString(),
      });
    },

    /** Returns null while a question is unanswered, and moves to it. */
    finish(): MbtiScoreResult | null {
      if (jumpToUnanswered()) return null;
      snapshotOf(state.size).remove();
      enter({ ...state, screen: 'result' });
      return computeMBTI(state.questions, state.answers);
    },
  };
}

export type TestRun = ReturnType<typeof createTestRun>;
