import type { Scenario } from '../scenario';

/** The list of projects ships with the workspace, and shares its script budget. */
export default { path: '/ai-mv-video', scriptBudgetKb: 160 } satisfies Scenario;
