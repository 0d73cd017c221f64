/*
 * Hands the time zone settings and the functions that change them down the React tree through a
 * context.
 */
import { createContext, useContext } from 'react';
import type { TimeZoneMode } from '@/services/time/timeZonePreference';

export interface TimeZoneState {
  mode: TimeZoneMode;
  detectedTimeZone: string | null;
  preferredTimeZone: string | null;
  /** The zone that dates are shown in; never empty. */
  effectiveTimeZone: string;
  setAutoMode(): Promise<void>;
  setManualTimeZone(zone: string): Promise<void>;
  refreshDetectedTimeZone(): Promise<void>;
}

/**
 * Outside a provider, readers get UTC in auto mode, and the three functions resolve without
 * changing anything, so no error is raised.
 */
export const TimeZoneContext = createContext<TimeZoneState>({
  mode: 'auto',
  detectedTimeZone: null,
  preferredTimeZone: null,
  effectiveTimeZone: 'UTC',
  setAutoMode: async () => {},
  setManualTimeZone: async () => {},
  refreshDetectedTimeZone: async () => {},
});

export const useTimeZone = (): TimeZoneState => useContext(TimeZoneContext);
