/*
 * Reads the user's membership account and the price rules from the API for display. Both loaders
 * go through `readOwnApi`, which turns a failure into null. The account is rebuilt field by field,
 * with defaults for unusable values, while the rules are only filtered and then shared through a
 * cache in this module.
 */
import { asList, asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import { apiJson } from '@/services/api/apiRequest';

interface GenerationQuotaSource {
  source_type: string;
  source_id: string;
  display_name: string;
  period_start: string;
  period_end: string;
  available: number;
  reserved: number;
  consumed: number;
  priority: number;
}

/**
 * The amounts are taken from the server as they are. Nothing here recomputes, for example,
 * `available_points` from the balance and the reserved points.
 */
export interface MembershipAccount {
  points_balance: number;
  points_reserved: number;
  available_points: number;
  grid_capacity_units: number;
  grid_used_units: number;
  grid_reserved_units: number;
  available_grid_units: number;
  music_generation_quota: {
    available: number;
    activity_available: number;
    membership_available: number;
    next_reset_at: string;
    sources: GenerationQuotaSource[];
  };
  status: string;
  /** Which of the user's songs may be downloaded. */
  music_download_scope: 'none' | 'saved' | 'published';
}

export interface MembershipActionRule {
  action_key: string;
  unit_points: number;
  pricing_multiplier: number;
}

export interface MembershipRules {
  actions: MembershipActionRule[];
}

/**
 * A missing or unusable number becomes 0, so callers can't tell it from a real zero.
 */
const numeric = (value: unknown): number => finiteNumber(value) ?? 0;

function quotaSource(value: unknown): GenerationQuotaSource {
  const source = asRecord(value);
  return {
    source_type: asText(source.source_type),
    source_id: asText(source.source_id),
    display_name: asText(source.display_name),
    period_start: asText(source.period_start),
    period_end: asText(source.period_end),
    available: numeric(source.available),
    reserved: numeric(source.reserved),
    consumed: numeric(source.consumed),
    priority: numeric(source.priority),
  };
}

/**
 * Anything but `none` or `saved` counts as `published`, including a missing value.
 */
function normalizeDownloadScope(value: unknown): MembershipAccount['music_download_scope'] {
  return value === 'none' || value === 'saved' ? value : 'published';
}

/**
 * The nested quota wins over the flat fields of the body, which are used only if the nested value
 * is null or undefined. A nested 0 with a flat 5 gives 0.
 */
export function normalizeMembershipAccount(body: JsonRecord): MembershipAccount {
  const quota = asRecord(body.music_generation_quota);
  return {
    points_balance: numeric(body.points_balance),
    points_reserved: numeric(body.points_reserved),
    available_points: numeric(body.available_points),
    grid_capacity_units: numeric(body.grid_capacity_units),
    grid_used_units: numeric(body.grid_used_units),
    grid_reserved_units: numeric(body.grid_reserved_units),
    available_grid_units: numeric(body.available_grid_units),
    music_generation_quota: {
      available: numeric(quota.available ?? body.music_generation_available),
      activity_available: numeric(quota.activity_available ?? body.marketing_generation_available),
      membership_available: numeric(quota.membership_available ?? body.membership_generation_available),
      next_reset_at: asText(quota.next_reset_at),
      sources: asList(quota.sources).map(quotaSource),
    },
    status: asText(body.status),
    music_download_scope: normalizeDownloadScope(body.music_download_scope),
  };
}

/** These reads are only for display, so a failure returns null, and the screen keeps its last values. */
async function readOwnApi(path: string): Promise<JsonRecord | null> {
  try {
    // The `await` is needed: without it, a rejected request would bypass the `catch`.
    return await apiJson(path, {}, { strict: true, ok: 'ignored' });
  } catch {
    return null;
  }
}

export async function loadMembershipAccount(): Promise<MembershipAccount | null> {
  const body = await readOwnApi('/api/membership/me');
  return body && normalizeMembershipAccount(body);
}

const RULES_FRESH_MS = 10_000;
/**
 * Replaced only after a successful read, so a failed one leaves the earlier rules in place.
 */
let membershipRulesCache: { data: MembershipRules; ts: number } | null = null;

/**
 * Tells whether rules were ever loaded, not whether they are still fresh.
 */
export const hasMembershipRules = (): boolean => membershipRulesCache !== null;

/** The price list, cached for a few seconds for all callers. */
export async function loadMembershipRules(force = false): Promise<MembershipRules | null> {
  // Taken before the request, so its duration counts towards the age: an answer that took 3
  // seconds stays fresh for 7 more.
  const ts = Date.now();
  if (!force && membershipRulesCache && ts - membershipRulesCache.ts < RULES_FRESH_MS) {
    return membershipRulesCache.data;
  }
  const body = await readOwnApi('/api/membership/rules');
  if (!body) return null;
  // Entries that aren't records are dropped, but the fields of the others are not checked; the
  // cast only asserts their type. Other fields of the body are kept.
  const data = { ...body, actions: asList(body.actions).filter(isRecord) } as unknown as MembershipRules;
  membershipRulesCache = { data, ts };
  return data;
}
