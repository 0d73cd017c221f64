import type { Context } from 'hono';
import { MUSIC_CAPABILITY_KEYS, type MusicCapabilityKey } from '@/services/music/model/capabilities';
import { type CloudEnv, HttpError } from '../../../contract';

function capabilityOf(c: Context<CloudEnv>, key: MusicCapabilityKey) {
  const state = c.get('capabilityStates').get(key) ?? 'healthy';
  if (state === 'healthy') return { state, enabled: true, source: 'probe' };
  return state === 'manually_disabled'
    ? { state, enabled: false, source: 'operator', reason: '该功能维护中，暂时关闭' }
    : { state, enabled: false, source: 'probe', reason: '服务暂时不稳定，请稍后重试' };
}

export const capabilitiesOf = (c: Context<CloudEnv>) =>
  Object.fromEntries(MUSIC_CAPABILITY_KEYS.map((key) => [key, capabilityOf(c, key)]));

export function requireCapability(c: Context<CloudEnv>, key: MusicCapabilityKey): void {
  const { reason } = capabilityOf(c, key);
  // The code marks a deliberate refusal: after a plain 503 the app would retry.
  if (reason) throw new HttpError(503, reason, 'CAPABILITY_UNAVAILABLE');
}
