/*
 * Turns the server's loosely typed health report into a snapshot with a complete entry for each
 * known capability, and answers from it whether a tool can be used and, if not, why. Anything
 * missing or malformed counts as unusable, so a tool is only offered after an explicit healthy
 * report. The queries accept partial snapshots, too, and treat a missing entry as unknown.
 */
import { asList, asRecord, finiteNumber, isRecord } from '@/lib/values';

/** The server-side music tools whose health the server reports. */
export const MUSIC_CAPABILITY_KEYS = [
  'm0',
  'm1',
  'm2',
  'm3',
  'm3_song',
  'm3_bgm',
  'f1',
  'f2',
  'cover_preprocess',
  'lyrics_v0',
  'lyrics_v1',
  'lyrics_v2',
  'cover_lyrics',
  'region_edit',
  'single_track',
  'audio_export',
  'audio_preview',
  'audio_stems',
  'audio_stem_separation',
  'audio_mastering',
] as const;

const STATES = [
  'healthy',
  'degraded',
  'half_open',
  'manually_disabled',
  'abnormal_closed',
  'unknown',
] as const;

export type MusicCapabilityKey = (typeof MUSIC_CAPABILITY_KEYS)[number];
export type MusicCapabilityState = (typeof STATES)[number];

export interface MusicCapability {
  state: MusicCapabilityState;
  enabled: boolean;
  reason: string;
  reason_code: string;
  source: string;
  updated_at: string | null;
  version: number;
  queue_names: string[];
  probe_submission_allowed: false;
}

export type MusicCapabilitySnapshot = Readonly<Record<MusicCapabilityKey, MusicCapability>>;

const UNKNOWN_REASON = '能力状态暂不可用';

/**
 * "healthy" and "unknown" have no text here and fall back to `UNKNOWN_REASON`.
 */
const STATE_REASONS: Partial<Record<MusicCapabilityState, string>> = {
  manually_disabled: '该能力已关闭',
  abnormal_closed: '该能力因服务异常已关闭',
  degraded: '该能力当前不稳定，请稍后重试',
  half_open: '该能力正在恢复验证中',
};

function normalizeCapability(value: unknown): MusicCapability {
  const entry = asRecord(value);
  // The comparison is exact: "HEALTHY" becomes "unknown", and the capability is then off.
  const state = STATES.find((known) => known === entry.state) ?? 'unknown';
  // Both must agree. The string "true" isn't enough, nor is `enabled: true` in the state
  // "degraded".
  const enabled = entry.enabled === true && state === 'healthy';
  // The `||` also replaces empty strings, so an entry that is off has a reason and a code even if
  // the server sends blank ones.
  return {
    state,
    enabled,
    reason: String(entry.reason || (enabled ? '' : '该能力当前不可用')),
    reason_code: String(entry.reason_code || (enabled ? '' : 'CAPABILITY_UNAVAILABLE')),
    source: String(entry.source || 'unknown'),
    updated_at: typeof entry.updated_at === 'string' ? entry.updated_at : null,
    version: finiteNumber(entry.version) ?? 0,
    queue_names: asList(entry.queue_names).map(String).filter(Boolean),
    probe_submission_allowed: false,
  };
}

/**
 * It has no state, which `normalizeCapability` reads as "unknown".
 */
const UNKNOWN_ENTRY = { reason: UNKNOWN_REASON, reason_code: 'CAPABILITY_UNKNOWN' };

/** The snapshot that a reply or a stream event describes; a capability that it leaves out is unknown. */
export function normalizeCapabilities(document: unknown): MusicCapabilitySnapshot {
  const { capabilities, models } = asRecord(document);
  const reported = isRecord(capabilities) ? capabilities : asRecord(models);
  // Going through the known keys, not the reported ones, is what drops foreign keys and fills in
  // missing ones. The cast below relies on it.
  const entries = MUSIC_CAPABILITY_KEYS.map((key) => [
    key,
    normalizeCapability(reported[key] || UNKNOWN_ENTRY),
  ]);
  return Object.fromEntries(entries) as MusicCapabilitySnapshot;
}

/** `reason` says why the state is unknown, such as a lost connection. */
export function unknownCapabilities(reason = UNKNOWN_REASON): MusicCapabilitySnapshot {
  // An empty `reason` doesn't bring back the default of the parameter: `normalizeCapability` puts
  // its general text in its place.
  const entry = { ...UNKNOWN_ENTRY, reason };
  return normalizeCapabilities({
    capabilities: Object.fromEntries(MUSIC_CAPABILITY_KEYS.map((key) => [key, entry])),
  });
}

const isUsable = (capability?: MusicCapability): boolean =>
  capability?.enabled === true && capability.state === 'healthy';

export const isCapabilityAvailable = (
  snapshot: Partial<MusicCapabilitySnapshot>,
  key: MusicCapabilityKey,
): boolean => isUsable(snapshot[key]);

/** The error of an action whose capability is off. It is the same in every language. */
export function capabilityUnavailableReason(
  snapshot: Partial<MusicCapabilitySnapshot>,
  key: MusicCapabilityKey,
): string {
  const capability = snapshot[key];
  return capability?.reason || STATE_REASONS[capability?.state ?? 'unknown'] || UNKNOWN_REASON;
}

/** Not for display: it is the end of a text key, `music_capability_state_…`. */
export function capabilityStateLabel(capability: MusicCapability): '正常' | '关闭' | '异常关闭' {
  // The order matters: a healthy entry that isn't enabled gets past this line and is labelled as
  // abnormally closed.
  if (isUsable(capability)) return '正常';
  return capability.state === 'manually_disabled' ? '关闭' : '异常关闭';
}
