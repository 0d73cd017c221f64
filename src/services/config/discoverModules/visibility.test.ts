/*
 * Checks the visibility decision with a table of version rules and a separate test of the
 * switches. The raw modules are normalised first, so the defaults for omitted fields take part in
 * the result.
 */
import { expect, test } from 'vitest';
import type { VisibilityContext } from '../visibilityContext';
import { normalizeDiscoverModule } from './config';
import { isDiscoverModuleVisible } from './visibility';

/**
 * An omitted build becomes "120", while an explicit null stays null and stands for an unknown
 * build.
 */
const app = (appVersion: string | null, appBuild: string | null = '120'): VisibilityContext => ({
  surface: 'app',
  appVersion,
  appBuild,
});
const web: VisibilityContext = { surface: 'web', appVersion: null, appBuild: null };

// Version 1.10 must rank above 1.4.0, although it would sort before it as text. An unknown build
// is hidden even by a mere exclusion, and the last rule is ignored because it is no list.
test.each([
  [{ min_version: '1.4.0' }, app('1.3.9'), false],
  [{ min_version: '1.4.0' }, app('1.4.0'), true],
  [{ min_version: '1.4.0' }, app('1.10'), true],
  [{ min_version: '1.4.0' }, app(null), false],
  [{ min_version: '1.4.0' }, web, true],
  [{ max_version: ' 2 ' }, app('2.0'), true],
  [{ max_version: '2' }, app('2.0.1'), false],
  [{ include_versions: ['1.4.0', ''] }, app('1.4'), false],
  [{ include_versions: [' ', null], min_version: '' }, app(null), true],
  [{ exclude_builds: [120] }, app('1.0', '120'), false],
  [{ exclude_builds: [120] }, app('1.0', null), false],
  [{ exclude_builds: [120] }, app('1.0', '121'), true],
  [{ min_build: 99, max_build: 1000 }, app('1.0', '120'), true],
  [{ include_builds: '120' }, app('1.0', '7'), true],
])('rules %j for %j: %s', (rules, context, visible) => {
  const module = normalizeDiscoverModule({ module_key: 'm1', app_version_rules: rules });
  expect(isDiscoverModuleVisible(module, context)).toBe(visible);
});

test('app and web have separate switches, and a disabled module is hidden on both', () => {
  const module = normalizeDiscoverModule({ module_key: 'm1', show_on_web: false });
  expect([app('1.0'), web].map((context) => isDiscoverModuleVisible(module, context))).toEqual([true, false]);
  expect(isDiscoverModuleVisible({ ...module, is_enabled: false }, app('1.0'))).toBe(false);
});
