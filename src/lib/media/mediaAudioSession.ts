/** Only iPhones have one. */
declare global {
  interface Navigator {
    audioSession?: { type: 'auto' | 'playback' };
  }
}

/**
 * Lets Web Audio sound like any music on an iPhone whose switch is on silent. Returns a cleanup function: with this
 * setting left on, recording may fail.
 */
export function soundDespiteSilentSwitch(): () => void {
  const { audioSession } = navigator;
  if (!audioSession) return () => {};
  audioSession.type = 'playback';
  return () => {
    audioSession.type = 'auto';
  };
}
