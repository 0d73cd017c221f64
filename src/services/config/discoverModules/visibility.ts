import type { VisibilityContext } from '../visibilityContext';
import type { DiscoverModuleConfig } from './config';
import { passesAppVersionRules } from './model/versionRules';

/** The version rules apply only to installed apps; in a browser everybody has the newest version. */
export function isDiscoverModuleVisible(module: DiscoverModuleConfig, context: VisibilityContext): boolean {
  if (!module.is_enabled) return false;
  if (context.surface === 'web') return module.show_on_web;
  return module.show_on_app && passesAppVersionRules(module.app_version_rules, context);
}
