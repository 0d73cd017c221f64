import { createStore } from 'zustand/vanilla';
import { succeeds } from '@/lib/async/succeeds';
import { VesaroMusicPlayer } from '@/platform/plugins/musicPlayer';
import { type AudioEffectPreset, clampEffectIntensity, toAudioEffectPreset } from '../model/audioEffects';
import { readIntensity, readPreset, saveIntensity, savePreset } from './effectStorage';

export interface AudioEffectState {
  preset: AudioEffectPreset;
  intensity: number;
  /** A preset change is being sent. */
  busy: boolean;
}

const withIntensity = (preset: AudioEffectPreset) => ({ preset, intensity: readIntensity(preset) });

/** Shared, so that the controls in the bar and in the full-screen view agree. */
export const audioEffectStore = createStore<AudioEffectState>(() => ({
  ...withIntensity(readPreset()),
  busy: false,
}));

function showPreset(preset: AudioEffectPreset): void {
  audioEffectStore.setState(withIntensity(preset));
  savePreset(preset);
}

function sendToNativePlayer() {
  const { preset, intensity } = audioEffectStore.getState();
  return VesaroMusicPlayer.setAudioEffectPreset({ preset, intensity });
}

/** The stored preset wins over the native player's, unless it is "off". */
export async function reconcileAudioEffect(): Promise<void> {
  const native = await VesaroMusicPlayer.getAudioEffectPreset().then(
    ({ preset }) => toAudioEffectPreset(preset),
    () => null,
  );
  const stored = readPreset();
  const preset = stored === 'off' && native ? native : stored;
  showPreset(preset);
  if (preset !== native) await succeeds(sendToNativePlayer());
}

export async function setEffectPreset(preset: AudioEffectPreset): Promise<void> {
  if (audioEffectStore.getState().busy) return;
  showPreset(preset);
  audioEffectStore.setState({ busy: true });
  try {
    showPreset(toAudioEffectPreset((await sendToNativePlayer()).preset));
  } catch {
    // After a failure the choice stays stored, and the next reconciliation sends it again.
  } finally {
    audioEffectStore.setState({ busy: false });
  }
}

export function setEffectIntensity(value: number): void {
  const intensity = clampEffectIntensity(value);
  const { preset } = audioEffectStore.getState();
  audioEffectStore.setState({ intensity });
  if (preset === 'off') return;
  saveIntensity(preset, intensity);
  void succeeds(sendToNativePlayer());
}
