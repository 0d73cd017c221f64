/*
 * Names the guardian's generic chat and its composer, without an interaction.
 */
import type { Scenario } from '../scenario';

export default { path: '/generic-chat/guardian', content: '.role-composer' } satisfies Scenario;
