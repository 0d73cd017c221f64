import { authorizedApiFetch } from '@/services/music/audioTools';
import { createWaveformLoader } from '../waveform';

const PEAKS = { percentile: 0.99, contrast: 1.4, peakWeight: 0.3, outputScale: 0.88 };

export const loadWaveformSource = createWaveformLoader(PEAKS, authorizedApiFetch);
