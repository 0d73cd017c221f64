/*
 * Checks how raw capability entries of the server are normalized, and what availability, label and
 * reason follow from them.
 */
import { expect, test } from 'vitest';
import {
  capabilityStateLabel,
  capabilityUnavailableReason,
  isCapabilityAvailable,
  normalizeCapabilities,
} from './capabilities';

// `null` is replaced by the unknown entry and gets its reason, whereas `true` counts as an entry
// without fields and gets the general one. A healthy entry has an empty reason, so asking for it
// gives the last fallback.
test.each([
  [{ state: 'healthy', enabled: true }, true, '正常', '能力状态暂不可用'],
  [{ state: 'healthy', enabled: 'true' }, false, '异常关闭', '该能力当前不可用'],
  [{ state: 'HEALTHY', enabled: true }, false, '异常关闭', '该能力当前不可用'],
  [{ state: 'degraded', enabled: true }, false, '异常关闭', '该能力当前不可用'],
  [{ state: 'manually_disabled', reason: '维护中' }, false, '关闭', '维护中'],
  [true, false, '异常关闭', '该能力当前不可用'],
  [null, false, '异常关闭', '能力状态暂不可用'],
])('the entry %j', (entry, isAvailable, label, reason) => {
  const snapshot = normalizeCapabilities({ capabilities: { m1: entry } });
  expect(isCapabilityAvailable(snapshot, 'm1')).toBe(isAvailable);
  expect(capabilityStateLabel(snapshot.m1)).toBe(label);
  expect(capabilityUnavailableReason(snapshot, 'm1')).toBe(reason);
});

test('the map may stand under `models`, but not bare, and foreign keys are dropped', () => {
  const map = { m0: { state: 'healthy', enabled: true, version: '7', updated_at: 1 }, other: {} };
  const snapshot = normalizeCapabilities({ models: map });
  expect(snapshot.m0).toMatchObject({ enabled: true, version: 7, updated_at: null });
  expect(snapshot).not.toHaveProperty('other');
  // Without one of the two wrapping keys nothing is found, so even a healthy `m0` becomes unknown.
  expect(normalizeCapabilities(map).m0.reason_code).toBe('CAPABILITY_UNKNOWN');
});
