import { Fragment, type ReactNode, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AudioSourcePicker } from '@/components/audio/AudioSourcePicker/AudioSourcePicker';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import type { PassageForm, ToolSource } from '@/features/generation/passageForm';
import type { PassageStore } from '@/features/generation/passageStore';
import { useActionPrice } from '@/services/membership/useActionPrice';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { TOOL_FILE_TYPES, validateToolAudioFile } from '../audioFiles';
import { sourcePickerLabels } from '../labels';
import { ActionRow } from '../layout/ActionRow';
import { Guide } from '../layout/Guide';
import { ResultsSection } from './ResultsSection';
import { useResultUrlRefresh } from './useResultUrlRefresh';

const TOOLS = {
  region: {
    capability: 'region_edit',
    price: 'music.region.edit',
    hint: 'region_source_hint',
    fileName: 'region-edit',
  },
  track: {
    capability: 'single_track',
    price: 'music.track.generate',
    hint: 'tool_audio_format',
    fileName: 'single-track',
  },
} as const;

interface PassagePanelProps {
  name: keyof typeof TOOLS;
  tool: PassageStore<PassageForm>;
  canSubmit?: boolean;
  /** Whether a reset would lose what the user has written. */
  hasTypedText: boolean;
  onSourceChange: (source: ToolSource | null) => void;
  /** Follows the source picker. */
  sourceExtra?: ReactNode;
  /** The tool's own sections for the chosen song. */
  children: ReactNode;
}

/** The layout of a tool that works on one passage: source, error, results and buttons. */
export function PassagePanel({
  name,
  tool,
  canSubmit = true,
  hasTypedText,
  onSourceChange,
  sourceExtra,
  children,
}: PassagePanelProps) {
  const { t } = useTranslation('coverMusic');
  const { capability, price, hint, fileName } = TOOLS[name];
  const { form, error, update, setError, resume } = tool;
  const capabilities = useMusicCapabilities();
  const cost = useActionPrice(price);
  const isBusy = tool.run !== null;
  const [reset, discardQuestion] = useDiscardQuestion(hasTypedText, tool.reset);
  // Picking the same song again must reload its waveform, since only that reports the duration.
  const [pickCount, setPickCount] = useState(0);

  useEffect(() => resume(), [resume]);
  useResultUrlRefresh(form.results, (results) => update({ results }));

  function pick(source: ToolSource | null): void {
    setPickCount((count) => count + 1);
    setError('');
    onSourceChange(source);
  }

  return (
    <>
      <div>
        <MusicCapabilityStatus capability={capabilities[capability]} />
      </div>
      <Guide title={t(`tab_${name}`)} text={t(`${name}_guide`)} />
      <ToolCard number="01" title={t('tool_source_title')}>
        <AudioSourcePicker
          value={form.source}
          onChange={pick}
          onError={setError}
          labels={{ ...sourcePickerLabels(t), formatHint: t(hint) }}
          accept={TOOL_FILE_TYPES}
          uploadPolicy="mureka_audio"
          validateFile={validateToolAudioFile}
          candidateListStyle="vault"
          excludeStemTracks
        />
        {sourceExtra}
      </ToolCard>
      <Fragment key={pickCount}>{children}</Fragment>
      <ErrorLine text={error} reveal />
      {form.results.length > 0 && (
        <ResultsSection results={form.results} songTitle={form.resultsOf} fileName={fileName} />
      )}
      <ActionRow
        secondaryLabel={t(isBusy ? 'cancel' : 'reset')}
        onSecondary={isBusy ? tool.cancel : reset}
        label={t(isBusy ? 'tool_processing' : `${name}_submit`)}
        cost={isBusy ? '' : cost}
        disabled={isBusy || !canSubmit || !form.source || !isCapabilityAvailable(capabilities, capability)}
        onSubmit={() => tool.submit(capabilities)}
      />
      {discardQuestion}
    </>
  );
}
