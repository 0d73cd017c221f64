/*
 * Plays short vibrations by name. `playHaptic` rounds and bounds the pattern, then hands it to the
 * native plugin on Android and to the browser elsewhere; if the plugin fails, the browser is tried
 * instead.
 */
import { isNativeAndroid } from '@/platform/bridge';
import { VesaroHaptics } from '@/platform/plugins/haptics';
import { allPerfectPattern, type HapticPattern, normalizeHapticPattern } from './model/hapticPatterns';

function vibrateWebView(pattern: HapticPattern): void {
  try {
    // Browsers without vibration skip the call. The copy turns the readonly list into the mutable
    // one that the API's type asks for.
    navigator.vibrate?.(typeof pattern === 'number' ? pattern : [...pattern]);
  } catch {
    // Feedback is optional.
  }
}

function playHaptic(pattern: HapticPattern): void {
  const durations = normalizeHapticPattern(pattern);
  const [first] = durations;
  // A pattern without any audible length, such as 0 or an empty list, plays nothing.
  if (first === undefined) return;
  if (isNativeAndroid()) VesaroHaptics.vibrate({ pattern: durations }).catch(() => vibrateWebView(pattern));
  else vibrateWebView(typeof pattern === 'number' ? first : durations);
}

export const discoverHaptics = {
  light: () => playHaptic(8),
  medium: () => playHaptic(18),
  heavy: () => playHaptic(32),
  success: () => playHaptic([14, 28, 18]),
  warning: () => playHaptic([18, 24, 18]),
  softWave: () => playHaptic([8, 24, 12]),
  allPerfect: (count = 8, totalMs = 1200) => playHaptic(allPerfectPattern(count, totalMs)),
};
