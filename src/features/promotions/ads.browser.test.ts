/*
 * Checks where a tapped ad leads and which ads become slides. The link cases collect both ways
 * out, the `navigate` callback and a stubbed `window.open`, in one list, so an expected empty list
 * proves that neither was used. The slide cases run the filter and the comparison on ads built
 * from blank defaults.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { PlatformAdItem } from '@/services/config/platformAds';
import { openAdLink } from './adLinks';
import { filterCarouselItems, sameCarouselItems } from './carouselItems';

const ad = (fields: Partial<PlatformAdItem>): PlatformAdItem => ({
  id: 'ad',
  title: '',
  image_url: '',
  link_url: '',
  link_type: 'internal',
  sort_order: 0,
  render_type: '',
  component_key: '',
  ...fields,
});

test.each([
  ['internal', ' task-center ', ['route /task-center']],
  ['unknown', '//elsewhere.invalid', ['route /elsewhere.invalid']],
  ['none', '/task-center', []],
  ['external', 'https://example.invalid/a', ['window https://example.invalid/a']],
  ['external', ' javascript:alert(1)', []],
  ['external', 'data:text/html,hello', []],
])('the %s link %j opens %j', (link_type, link_url, expected) => {
  const opened: string[] = [];
  const open = vi.spyOn(window, 'open').mockImplementation((url) => {
    opened.push(`window ${url}`);
    return null;
  });
  // The stub replaces a global function, so it has to be restored even when an expectation fails.
  onTestFinished(() => open.mockRestore());
  openAdLink({ link_type, link_url }, (path) => opened.push(`route ${path}`));
  expect(opened).toEqual(expected);
});

test('slides need an image or a component, and a disabled journey has no slide', () => {
  // `blank` has neither an image nor a component and drops out. `legacy` has no component key and
  // gets in by its title and link together. The rest is ordered by `sort_order`: 1, 2, 3.
  const feed = [
    ad({ id: 'image', image_url: '/a.png', sort_order: 3 }),
    ad({ id: 'blank' }),
    ad({ id: 'legacy', title: '音乐之旅', link_url: '/music-journey', sort_order: 1 }),
    ad({ id: 'invite', component_key: 'invitation_reward', sort_order: 2 }),
  ];
  const shown = (journeyEnabled: boolean) => filterCarouselItems(feed, journeyEnabled).map(({ id }) => id);
  expect(shown(true)).toEqual(['legacy', 'invite', 'image']);
  expect(shown(false)).toEqual(['invite', 'image']);
});

test("a renewed image signature doesn't count as a change of the slides", () => {
  const shown = [ad({ image_url: '/a.png?sig=1' })];
  expect(sameCarouselItems(shown, [ad({ image_url: '/a.png?sig=2' })])).toBe(true);
  expect(sameCarouselItems(shown, [ad({ image_url: '/b.png?sig=1' })])).toBe(false);
});
