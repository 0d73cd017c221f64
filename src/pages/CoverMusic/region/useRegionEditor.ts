/*
 * Connects the region store to the page and routes range and source edits through changePassage,
 * so the lyrics follow the passage. Recognition runs in between as an asynchronous edit that must
 * still fit the form when it ends.
 */
import { useState } from 'react';
import { useStore } from 'zustand';
import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import { type PassageForm, type ToolSource, withSource } from '@/features/generation/passageForm';
import { useUserId } from '../useUserId';
import { recognizeSourceLyrics } from './recognition';
import { changePassage } from './regionForm';
import { regionStore } from './regionStore';

/** The region tool's store, with the edits that move its passage. */
export function useRegionEditor() {
  const store = regionStore(useUserId());
  const tool = useStore(store);
  const [recognizingUrl, setRecognizingUrl] = useState('');

  // Reads the store at the moment of the call. After the wait in recognize, tool.form could be
  // older than what the user has typed since.
  const change = (patch: Partial<PassageForm>) => tool.update(changePassage(store.getState().form, patch));

  return {
    tool,
    isRecognizing: recognizingUrl === tool.form.source?.url,
    setRange: (range: AudioRange) => change({ range }),
    chooseSource: (source: ToolSource | null) => change(withSource(source)),

    async recognize(source: ToolSource): Promise<void> {
      setRecognizingUrl(source.url);
      tool.setError('');
      const { source: recognized, error } = await recognizeSourceLyrics(source, tool.form.range.duration);
      // Clears the marker only if it is still this song's; a recognition started later keeps its
      // own.
      setRecognizingUrl((url) => (url === source.url ? '' : url));
      // If another song was chosen during the wait, both the lyrics and the error are dropped.
      if (store.getState().form.source?.url !== source.url) return;
      tool.setError(error);
      if (recognized) change({ source: recognized });
    },
  };
}
