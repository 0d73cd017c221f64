/*
 * Decides whether an installed app's version and build satisfy a module's rules. Both are brought
 * into the same form of lists and limits and go through one matcher, each with its own comparison,
 * and both must pass. Rule values are normalised at each evaluation, and unusable ones count as
 * not configured.
 */
import { asList, finiteNumber } from '@/lib/values';
import { compareVersions, normalizeVersionText } from '@/lib/versions';

/** Which app versions and builds show a module; the fields are read leniently where they are applied. */
export interface AppVersionRules {
  include_versions?: unknown;
  exclude_versions?: unknown;
  min_version?: unknown;
  max_version?: unknown;
  include_builds?: unknown;
  exclude_builds?: unknown;
  min_build?: unknown;
  max_build?: unknown;
}

interface InstalledApp {
  appVersion: string | null;
  appBuild: string | null;
}

interface RangeRule {
  include: unknown;
  exclude: unknown;
  min: unknown;
  max: unknown;
}

const compareVersionText = compareVersions;

/** Builds are usually plain numbers; others are compared as versions. */
function compareBuildText(a: string, b: string): number {
  // Only the sign of the result matters: 120 against 99 gives 21, so 120 is the higher build.
  const left = finiteNumber(a);
  const right = finiteNumber(b);
  return left !== null && right !== null ? left - right : compareVersions(a, b);
}

/**
 * Entries without usable text are dropped, and a value that is no list yields no entries.
 */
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
  // Must precede the check for a missing value: without rules an unknown version passes, but with
  // any rule, even a mere exclusion, it fails.
  if (include.length === 0 && exclude.length === 0 && min === null && max === null) return true;
  if (!value) return false;
  // Lists match by text and limits by order, so "1.4" isn't found in ["1.4.0"], while a maximum of
  // "2" admits "2.0".
  return (
    (include.length === 0 || include.includes(value)) &&
    !exclude.includes(value) &&
    (min === null || compare(value, min) >= 0) &&
    (max === null || compare(value, max) <= 0)
  );
}

export function passesAppVersionRules(rules: AppVersionRules, app: InstalledApp): boolean {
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
    matchesVersionRule(app.appVersion, versions, compareVersionText) &&
    matchesVersionRule(app.appBuild, builds, compareBuildText)
  );
}
