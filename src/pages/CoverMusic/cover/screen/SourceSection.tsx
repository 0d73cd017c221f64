/*
 * Lets the user pick the reference song, plays it in a waveform whose range is fixed, and shows
 * what went wrong with it. A pick isn't applied directly: it is parked in a ref and passes through
 * useDiscardQuestion, because replacing the song also discards typed lyrics. Errors of the picker
 * and of the analysis share the field sourceError.
 */
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { AudioRangeWaveform } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import { AudioSourcePicker } from '@/components/audio/AudioSourcePicker/AudioSourcePicker';
import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { COVER_FILE_TYPES, validateCoverFile } from '../../audioFiles';
import { sourcePickerLabels, waveformLabels } from '../../labels';
import { hasTypedLyrics } from '../form/jobResults';
import { isAnalysisMissing } from '../store/analysis';
import { useActions, useCover, useField } from '../store/hooks';

export function SourceSection() {
  const { t } = useTranslation('coverMusic');
  const { chooseCoverSource, setSourceError, retryAnalysis } = useActions();
  const url = useField('audioUrl');
  // A source without a title is shown under the general label.
  const title = useField('audioTitle') || t('tool_choose_source');
  const vaultItemId = useField('audioVaultItemId');
  const error = useCover(({ sourceError }) => sourceError);
  // Separates the two kinds of error: a retry is offered only if the analysis was started, isn't
  // running and is still needed. Any other error is a plain line.
  const canRetry = useCover(isAnalysisMissing);
  const hasTyped = useCover(({ form }) => hasTypedLyrics(form));
  // Keeps the pick while the question is open. A ref is enough, because nothing on the screen
  // depends on it.
  const picked = useRef<AudioSource | null>(null);
  // The lyrics belong to the song, and go with it.
  const [replaceSource, discardQuestion] = useDiscardQuestion(hasTyped, () =>
    chooseCoverSource(picked.current),
  );

  return (
    <ToolCard number="01" title={t('step1_title')}>
      <AudioSourcePicker
        value={url ? { url, title, vaultItemId, murekaSongId: '' } : null}
        onChange={(source) => {
          // Must be set before replaceSource, whose callback reads the ref and would otherwise
          // apply the previous pick.
          picked.current = source;
          replaceSource();
        }}
        onError={setSourceError}
        labels={{ ...sourcePickerLabels(t), formatHint: t('upload_hint') }}
        accept={COVER_FILE_TYPES}
        validateFile={validateCoverFile}
        candidateListStyle="vault"
        excludeStemTracks
      />
      {url && (
        <AudioRangeWaveform
          sourceUrl={url}
          title={title}
          rangeEditable={false}
          labels={{ ...waveformLabels(t), play: t('cover_waveform_play') }}
        />
      )}
      {error && canRetry ? (
        <LoadFailed small text={error} onRetry={retryAnalysis} />
      ) : (
        <ErrorLine text={error} />
      )}
      {discardQuestion}
    </ToolCard>
  );
}
