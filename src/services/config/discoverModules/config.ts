/*
 * Turns an unknown value into a complete module configuration, filling gaps with defaults. Server
 * replies and stored entries both pass through it, so a module that is already normalised must
 * come out unchanged.
 */
import { asRecord, asText } from '@/lib/values';
import type { AppVersionRules } from './model/versionRules';

/** A module of the discover home as the operators configured it. */
export interface DiscoverModuleConfig {
  /** "m1" to "m9". */
  module_key: string;
  module_name: string;
  default_sort_order: number;
  /**
   * The three switches are on unless the raw value is exactly false, so a missing or null field
   * doesn't hide a module.
   */
  is_enabled: boolean;
  show_on_web: boolean;
  show_on_app: boolean;
  app_version_rules: AppVersionRules;
  /** The module's comment thread. */
  thread_type: string;
  /**
   * The module's own key if none is configured.
   */
  thread_key: string;
  route_path: string | null;
  description: string | null;
}

export function normalizeDiscoverModule(value: unknown): DiscoverModuleConfig {
  const raw = asRecord(value);
  const key = asText(raw.module_key);
  // Zero is kept as a position; a text such as "3" isn't converted and gives 999.
  const order = raw.default_sort_order;
  return {
    module_key: key,
    module_name: asText(raw.module_name) || key,
    default_sort_order: typeof order === 'number' && Number.isFinite(order) ? order : 999,
    is_enabled: raw.is_enabled !== false,
    show_on_web: raw.show_on_web !== false,
    show_on_app: raw.show_on_app !== false,
    app_version_rules: asRecord(raw.app_version_rules),
    thread_type: asText(raw.thread_type) || 'discover_module',
    thread_key: asText(raw.thread_key) || key,
    route_path: asText(raw.route_path) || null,
    description: asText(raw.description) || null,
  };
}
