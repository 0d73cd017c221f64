import type { Scenario } from '../scenario';

export default { path: '/guardian', content: '.question-sphere' } satisfies Scenario;
