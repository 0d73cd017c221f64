import type { Scenario } from '../scenario';

/** The project list is part of the workspace's script, and so has the same script budget. */
export default { path: '/ai-mv-video', scriptBudgetKb: 160 } satisfies Scenario;
