import { afterAll, beforeAll, expect, it } from 'vitest';
import { openServices, type Services } from './services';

let services: Services;
beforeAll(async () => {
  services = await openServices({});
});
afterAll(() => services.db.close());

/** Every own-API call with an address that fits it. */
function calls(): { method: string; path: string; address: string }[] {
  const some = crypto.randomUUID();
  return services.routes.routes
    .filter(({ method, path }) => method !== 'ALL' && path.startsWith('/api/'))
    .map(({ method, path }) => {
      // ":id", ":id{<pattern>}", and ":source{one|other}", which takes its first word.
      const address = path.replace(/:\w+(?:\{(\w+)\|[^/]+\}|\{[^/]+\})?/g, (_, word) => word ?? some);
      return { method, path, address };
    });
}

it('answers visitors only the calls that are meant for everybody', async () => {
  const open: string[] = [];
  for (const { method, path, address } of calls()) {
    const body = method === 'GET' ? undefined : '{}';
    const reply = await services.routes.request(address, {
      method,
      body,
      headers: { host: 'app.localhost' },
    });
    if (reply.status !== 401) open.push(`${method} ${path}`);
  }
  expect(open.sort()).toEqual([
    'GET /api/app/agreements',
    'GET /api/app/bundle-version',
    'GET /api/app/bundles/:channel/:version',
    'GET /api/app/legal-qualifications',
    'GET /api/app/privacy-policy.html',
    'GET /api/app/publisher-key',
    'GET /api/app/version',
    'GET /api/feature-toggles',
    'GET /api/music-library/:id/audio',
    'GET /api/music-library/list',
    'GET /api/mv-visual-styles/catalog',
    'GET /api/platform-ads/discover-carousel',
    'GET /api/platform-ads/inspiration-carousel',
    'GET /api/role/music-journey/beat-catcher-demo/snail-champion.mp3',
    'GET /api/role/music-journey/beat-catcher-demo/snail-champion.txt',
    'POST /api/invitations/validate-code',
    'POST /api/music-library/:id/play',
    'POST /api/phone-auth/password-login',
    'POST /api/public/cooperation-applications',
  ]);
});

it('hides no call behind another one', () => {
  for (const { method, path, address } of calls()) {
    const [matches] = services.routes.router.match(method, address);
    const found = matches.map(([[, route]]) => route.path).find((match) => !match.endsWith('*'));
    expect(found, `${method} ${path}`).toBe(path);
  }
});

it('has row-level security policies that ask who is there, but for what everybody may see', async () => {
  const open = await services.db.query<{ name: string }>(`
    select distinct tablename::text as name from pg_policies
      where schemaname = 'public'
        and (roles && array['public', 'anon']::name[] or qual !~ 'auth\\.' or with_check !~ 'auth\\.')
    union select viewname from pg_views where schemaname = 'public'
    union select relname from pg_class
      where relnamespace = 'public'::regnamespace and relkind = 'r' and not relrowsecurity
    order by name`);
  expect(open.map(({ name }) => name)).toEqual([
    'circle_members',
    'circles',
    'comment_threads',
    'content',
    'feature_toggles',
    // Its rows are seen with those of `playlists`.
    'playlist_songs',
    'post_categories',
    'post_comments',
    'post_media',
    'proposal_contributions',
    'public_profiles',
    'thread_comments',
    'user_follows',
    'user_posts',
    // With those of `vault_image_groups`.
    'vault_image_group_items',
  ]);
});

it('lets visitors call no procedure', async () => {
  const open = await services.db.query(`
    select proname from pg_proc
    where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')`);
  expect(open).toEqual([]);
});
