import type { Scenario } from '../scenario';

/** Its text stands in a frame. */
export default { path: '/cooperation-view', content: '.cooperation-view iframe' } satisfies Scenario;
