import { useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import { type PassageForm, type ToolSource, withSource } from '../passage/form';
import { useUserId } from '../useUserId';
import { recognizeSourceLyrics } from './recognition';
import { changePassage, openingRange } from './regionForm';
import { regionStore } from './regionStore';

/** The region tool's store, with the edits that move its passage. */
export function useRegionEditor() {
  const store = regionStore(useUserId());
  const tool = useStore(store);
  const [recognizingUrl, setRecognizingUrl] = useState('');
  /** Only a newly picked song gets the default range; a restored one keeps the user's. */
  const wantsDefaultRange = useRef(false);

  function change(patch: Partial<PassageForm>): void {
    const { form } = store.getState();
    const range = wantsDefaultRange.current ? openingRange({ ...form, ...patch }) : null;
    if (range) wantsDefaultRange.current = false;
    tool.update(changePassage(form, range ? { ...patch, range } : patch));
  }

  return {
    tool,
    isRecognizing: recognizingUrl === tool.form.source?.url,
    setRange: (range: AudioRange) => change({ range }),

    chooseSource(source: ToolSource | null): void {
      wantsDefaultRange.current = source !== null;
      change(withSource(source));
    },

    async recognize(source: ToolSource): Promise<void> {
      setRecognizingUrl(source.url);
      tool.update({ error: '' });
      const outcome = await recognizeSourceLyrics(source, tool.form.range.duration);
      setRecognizingUrl((url) => (url === source.url ? '' : url));
      if (store.getState().form.source?.url === source.url) change(outcome);
    },
  };
}
