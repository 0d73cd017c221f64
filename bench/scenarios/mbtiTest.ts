import type { Scenario } from '../scenario';

/** All of its text is inside the iframe. */
export default { path: '/mbti-test', content: '.mbti-test-host iframe' } satisfies Scenario;
