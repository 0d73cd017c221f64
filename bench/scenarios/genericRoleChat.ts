import type { Scenario } from '../scenario';

export default { path: '/generic-chat/guardian', content: '.generic-role-panel' } satisfies Scenario;
