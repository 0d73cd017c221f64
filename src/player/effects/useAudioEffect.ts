import { useEffect } from 'react';
import { useStore } from 'zustand';
import { isNativeAndroid } from '@/platform/bridge';
import type { AudioEffectPreset } from '../model/audioEffects';
import {
  type AudioEffectState,
  audioEffectStore,
  reconcileAudioEffect,
  setEffectIntensity,
  setEffectPreset,
} from './audioEffectStore';

export interface AudioEffect extends AudioEffectState {
  /** Whether to show the control. */
  available: boolean;
  /** Whether the native player applies the effect. */
  nativeAvailable: boolean;
  setPreset(preset: AudioEffectPreset): void;
  setIntensity(intensity: number): void;
  clear(): void;
}

/** Only the Android player has effects, so they aren't available anywhere else. */
export function useAudioEffect(): AudioEffect {
  const state = useStore(audioEffectStore);
  const available = isNativeAndroid();

  useEffect(() => {
    if (available) void reconcileAudioEffect();
  }, [available]);

  const setPreset = (preset: AudioEffectPreset) => {
    if (available) void setEffectPreset(preset);
  };
  return {
    ...state,
    available,
    nativeAvailable: available,
    setPreset,
    setIntensity(intensity) {
      if (available) setEffectIntensity(intensity);
    },
    clear: () => setPreset('off'),
  };
}
