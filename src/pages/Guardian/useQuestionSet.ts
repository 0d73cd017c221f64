/*
 * Chooses the questions for the guardian page and remembers them in session storage for the next
 * mount. The stored texts are read once, before the first write, and passed to the selection as
 * the ones to avoid. Each newly chosen set is then stored in turn.
 */
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { storedRecord } from '@/lib/storage/storedRecord';
import { asList } from '@/lib/values';
import { hasBalancedQuestionPool, selectBalancedQuestions } from '@/services/insight/guardianQuestions';
import { fetchGuardianQuestions } from '@/services/social/discoverQuotes';

const QUESTION_COUNT = 10;

const GUARDIAN_FALLBACK_QUESTIONS = [
  ['fallback_q1', 'guide'],
  ['fallback_q2', 'guide'],
  ['fallback_q3', 'explore'],
  ['fallback_q4', 'explore'],
  ['fallback_q5', 'explore'],
  ['fallback_q6', 'growth'],
  ['fallback_q7', 'growth'],
  ['fallback_q8', 'resonance'],
  ['fallback_q9', 'resonance'],
  ['fallback_q10', 'resonance'],
] as const;

const lastQuestionSet = storedRecord<string[]>(
  'guardian:last-question-set:v6',
  (parsed) => asList(parsed).filter((text) => typeof text === 'string'),
  () => sessionStorage,
);
const readLastQuestionSet = (): string[] => lastQuestionSet.read() ?? [];

/** The built-in questions at once, then a set from the editors' pool that avoids those of the last visit. */
export function useQuestionSet(): string[] {
  const { t, i18n } = useTranslation('guardian');
  const language = i18n.language;
  // Kept in state because the effect below overwrites the record. Read again on a later render, it
  // would hold the questions now on screen, and the selection would avoid those.
  const [previousTexts] = useState(readLastQuestionSet);
  const { data: pool } = useLatestLoad(language, () => fetchGuardianQuestions(language));

  // The memo also keeps the array's identity: the sphere sets up its tags and loop again whenever
  // it gets a new one.
  const questions = useMemo(() => {
    const source =
      pool && hasBalancedQuestionPool(pool, QUESTION_COUNT)
        ? pool
        : GUARDIAN_FALLBACK_QUESTIONS.map(([key, category]) => ({ text: t(key), category }));
    return selectBalancedQuestions(source, QUESTION_COUNT, { previousTexts }).map(({ text }) => text);
  }, [pool, previousTexts, t]);

  useEffect(() => {
    lastQuestionSet.write(questions);
  }, [questions]);
  return questions;
}
