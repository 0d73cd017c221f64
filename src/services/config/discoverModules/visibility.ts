import { asList, finiteNumber } from '@/lib/values';
import { compareVersions } from '@/lib/versions';
import { normalizeVersionText } from '../runtimeInfo';
import type { VisibilityContext } from '../visibilityContext';
import type { AppVersionRules, DiscoverModuleConfig } from './config';

interface RangeRule {
  include: unknown;
  exclude: unknown;
  min: unknown;
  max: unknown;
}

export const compareVersionText = compareVersions;

/** Builds are mostly plain numbers; others compare as versions. */
export function compareBuildText(a: string, b: string): number {
  const left = finiteNumber(a);
  const right = finiteNumber(b);
  return left !== null && right !== null ? left - right : compareVersions(a, b);
}

const entriesOf = (list: unknown): string[] =>
  asList(list).flatMap((entry) => normalizeVersionText(entry) ?? []);

function matchesVersionRule(
  value: string | null,
  rule: RangeRule,
  compare: (a: string, b: string) => number,
): boolean {
  const include = entriesOf(rule.include);
  const exclude = entriesOf(rule.exclude);
  const min = normalizeVersionText(rule.min);
  const max = normalizeVersionText(rule.max);
  if (include.length === 0 && exclude.length === 0 && min === null && max === null) return true;
  if (!value) return false;
  return (
    (include.length === 0 || include.includes(value)) &&
    !exclude.includes(value) &&
    (min === null || compare(value, min) >= 0) &&
    (max === null || compare(value, max) <= 0)
  );
}

export function passesAppVersionRules(rules: AppVersionRules, context: VisibilityContext): boolean {
  const versions = {
    include: rules.include_versions,
    exclude: rules.exclude_versions,
    min: rules.min_version,
    max: rules.max_version,
  };
  const builds = {
    include: rules.include_builds,
    exclude: rules.exclude_builds,
    min: rules.min_build,
    max: rules.max_build,
  };
  return (
    matchesVersionRule(context.appVersion, versions, compareVersionText) &&
    matchesVersionRule(context.appBuild, builds, compareBuildText)
  );
}

/** The version rules are about installed apps; in a browser everybody runs the newest. */
export function isDiscoverModuleVisible(module: DiscoverModuleConfig, context: VisibilityContext): boolean {
  if (!module.is_enabled) return false;
  if (context.surface === 'web') return module.show_on_web;
  return module.show_on_app && passesAppVersionRules(module.app_version_rules, context);
}
