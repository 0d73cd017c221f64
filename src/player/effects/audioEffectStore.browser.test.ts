/*
 * Checks how the stored preset, the native player's preset and the store come to agree. The
 * simulations are set up before the dynamic imports, because static ones would run first and the
 * store reads its preset as soon as it is loaded.
 */
import { simulateNativePlayer } from '@testing/nativePlayer';
import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test } from 'vitest';

const shell = simulatePhoneShell();
const native = simulateNativePlayer({ silent: true });
const { VesaroMusicPlayer } = await import('@/platform/plugins/musicPlayer');
const effects = await import('./audioEffectStore');

const PRESET_KEY = 'vesaro_android_audio_effect_preset';
const INTENSITY_KEY = 'vesaro_android_audio_effect_intensity_map';
const lastSent = () => shell.calls('VesaroMusicPlayer.setAudioEffectPreset').at(-1);

// The stored 5 for bass is clamped to 1.8, the text "0.2" for night is dropped in favour of 1, and
// the unknown preset loud becomes off.
test.each([
  { stored: 'bass', applied: 'off', expected: { preset: 'bass', intensity: 1.8 } },
  { stored: 'off', applied: 'night', expected: { preset: 'night', intensity: 1 } },
  { stored: 'loud', applied: 'off', expected: { preset: 'off', intensity: 1 } },
])('stored $stored and native $applied settle on $expected.preset', async ({ stored, applied, expected }) => {
  localStorage.setItem(PRESET_KEY, stored);
  localStorage.setItem(INTENSITY_KEY, '{"bass":5,"night":"0.2"}');
  await VesaroMusicPlayer.setAudioEffectPreset({ preset: applied, intensity: 1 });

  await effects.reconcileAudioEffect();
  expect(effects.audioEffectStore.getState()).toMatchObject(expected);
  // In the last two cases reconciling sends nothing, as both sides agree, so this finds the test's
  // own call from above.
  expect(lastSent()).toEqual(expected);
  expect(localStorage.getItem(PRESET_KEY)).toBe(expected.preset);
});

test('each preset keeps its intensity, and a refused choice stays chosen', async () => {
  await effects.setEffectPreset('warm');
  effects.setEffectIntensity(0.5);
  await effects.setEffectPreset('vocal');
  expect(lastSent()).toEqual({ preset: 'vocal', intensity: 1 });

  native.failNext('setAudioEffectPreset');
  await effects.setEffectPreset('warm');
  expect(effects.audioEffectStore.getState()).toEqual({ preset: 'warm', intensity: 0.5, busy: false });
});
