/*
 * Names the guardian's role chat and its composer, without an interaction.
 */
import type { Scenario } from '../scenario';

export default { path: '/role-chat/guardian', content: '.role-composer' } satisfies Scenario;
