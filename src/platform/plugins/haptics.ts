import { registerPlugin } from '../bridge';

/** Android's vibration motor. A pattern alternates between vibration and pause, in milliseconds. */
export const VesaroHaptics = registerPlugin<{
  vibrate(options: { pattern: number[] }): Promise<void>;
}>('VesaroHaptics');
