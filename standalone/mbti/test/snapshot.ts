import { clamp } from '@/lib/numbers';
import { asList, asRecord, asText, finiteNumber, isRecord } from '@/lib/values';
import { localWorkRecord } from '@/services/account/model/localWorkStorage';
import { type PresetId, VERSION_PRESETS } from '../engine/presets';
import { type Answers, asAnswer } from '../engine/scoring';

/** An unfinished run. */
interface MbtiTestSnapshot {
  size: PresetId;
  answers: Answers;
  currentIndex: number;
  startedAt: string | null;
  /** Missing for a run in bank order. */
  questionOrder?: unknown[];
}

/** Keeps the usable parts of a damaged snapshot. */
export const snapshotOf = (size: PresetId) =>
  localWorkRecord<MbtiTestSnapshot>(VERSION_PRESETS[size].storageKey, (stored) => {
    if (!isRecord(stored)) return null;
    const questions = VERSION_PRESETS[size].getQuestions();
    const answers = asRecord(stored.answers);
    return {
      size,
      answers: Object.fromEntries(questions.map(({ id }) => [id, asAnswer(answers[id])])),
      currentIndex: clamp(Math.trunc(finiteNumber(stored.currentIndex) ?? 0), 0, questions.length - 1),
      startedAt: asText(stored.startedAt) || null,
      questionOrder: asList(stored.questionOrder),
    };
  });
