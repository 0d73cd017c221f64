/**
 * Returns the fixed route of the MBTI test, without parameters.
 */
export const mbtiTestPath = (): string => '/mbti-test';
