import type { Scenario } from '../scenario';

/** All its text is inside the frame. */
export default { path: '/mbti-test', content: '.mbti-test-host iframe' } satisfies Scenario;
