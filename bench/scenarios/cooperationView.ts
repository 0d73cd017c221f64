import type { Scenario } from '../scenario';

/** Its text is inside an iframe. */
export default { path: '/cooperation-view', content: '.cooperation-view iframe' } satisfies Scenario;
