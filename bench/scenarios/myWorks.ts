/*
 * Prepares the page through the API: it fills the vault, lists the songs, and saves and then
 * publishes up to 60 pending ones, one at a time.
 */
import type { Scenario } from '../scenario';

const WORKS = 60;

type Songs = { items: { id: string; metadata: { status: string } }[] };

/** Opens and scrolls the user's own page with a full list of published songs. */
export default {
  covers: ['/my'],
  async path(world, account) {
    await world.fillVault(account, WORKS);
    const { items } = await world.callAs<Songs>(account, 'GET', '/api/role/music/list');
    const drafts = items.filter(({ metadata }) => metadata.status === 'pending');
    // The index counts only the pending songs, so the titles run from `Song 0` without gaps.
    for (const [index, { id }] of drafts.slice(0, WORKS).entries()) {
      await world.callAs(account, 'POST', '/api/role/music/save', { item_id: id });
      await world.callAs(account, 'POST', '/api/role/music/publish', { item_id: id, title: `Song ${index}` });
    }
    return '/my';
  },
  content: '.work-card',
} satisfies Scenario;
