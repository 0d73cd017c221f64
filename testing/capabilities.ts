import { MUSIC_CAPABILITY_KEYS, normalizeCapabilities } from '@/services/music/model/capabilities';

export const allHealthy = () =>
  normalizeCapabilities({
    capabilities: Object.fromEntries(
      MUSIC_CAPABILITY_KEYS.map((key) => [key, { state: 'healthy', enabled: true }]),
    ),
  });
