/*
 * Renders the first card of the mixer, where the user imports or uploads audio and starts its
 * separation into stems. It keeps no state of its own: it reads the mixer store field by field and
 * passes clicks to mixer.sources and mixer.separation. An import or upload leads to a
 * pendingSource, which brings up PendingSourceCard with the model choice and the start button.
 * Progress and errors come back through sepStatus, while a finished separation that must not
 * replace an edited mix appears as an offer to open.
 */
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useAudioChooser } from '@/components/audio/useAudioChooser';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { PricedButton } from '@/features/audioTools/PricedButton';
import { SeparationModelSelect } from '@/features/audioTools/SeparationModelSelect';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { canSeparate } from '@/services/music/model/separation';
import type { StemMixer } from '../store/stemMixer';
import { GroupPicker } from './GroupPicker';
import { StatusLine } from './StatusLine';
import './SourceCard.css';

/**
 * Holds the chosen source until its separation is started or cancelled. The cancel button
 * disappears while a separation runs, in line with cancelPending, which does nothing then.
 */
function PendingSourceCard({ mixer, title }: { mixer: StemMixer; title: string }) {
  const { t } = useTranslation('stemMixer');
  const { t: tCommon } = useTranslation('common');
  const capabilities = useMusicCapabilities();
  const models = useStore(mixer.store, (state) => state.models);
  const modelKey = useStore(mixer.store, (state) => state.modelKey);
  const separating = useStore(mixer.store, (state) => state.separating);
  const uploading = useStore(mixer.store, (state) => state.uploading);
  // isPaid is used as a selector but ignores the state passed to it: it builds the order from the
  // current pending source and model and looks that up in the separations. Choosing another model
  // can therefore show or hide the price.
  const isPaid = useStore(mixer.store, mixer.separation.isPaid);

  return (
    <div className="mixer-panel">
      <div className="mixer-pending">
        <strong dir="auto">{title}</strong>
        {!separating && (
          <button
            type="button"
            className="icon-button"
            aria-label={tCommon('btn.cancel')}
            onClick={mixer.sources.cancelPending}
          >
            ×
          </button>
        )}
      </div>
      <SeparationModelSelect
        label={t('sep_model')}
        models={models}
        value={modelKey}
        disabled={separating}
        onChange={(key) => mixer.set({ modelKey: key })}
      />
      <PricedButton
        label={t('sep_start')}
        action="audio.separate"
        unit={t('stem_unit')}
        showPrice={!isPaid}
        disabled={separating || uploading || !canSeparate(capabilities)}
        onClick={mixer.separation.executeSeparation}
      />
    </div>
  );
}

export function SourceCard({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const capabilities = useMusicCapabilities();
  const pendingSource = useStore(mixer.store, (state) => state.pendingSource);
  const separating = useStore(mixer.store, (state) => state.separating);
  const uploading = useStore(mixer.store, (state) => state.uploading);
  const sepStatus = useStore(mixer.store, (state) => state.sepStatus);
  const unreadGroupId = useStore(mixer.store, (state) => state.unreadGroupId);
  // A failed openGroup stores the id in unreadGroupId, and this repeats the call with it. Success
  // or a newly chosen source clears the id, which removes the error and ends the retries.
  const openUnread = () => mixer.sources.openGroup(unreadGroupId);
  useRetryOnWake(unreadGroupId !== '', openUnread);
  // Selects a boolean instead of the group, because the card only needs to know whether there is
  // something to open.
  const hasOffer = useStore(mixer.store, (state) => state.offeredGroup !== null);
  const showGroupPicker = useStore(mixer.store, (state) => state.showGroupPicker);
  // The hidden details of choosing a file stay in the hook; the chosen file goes to handleUpload.
  const chooser = useAudioChooser(mixer.sources.handleUpload);

  // A running separation blocks both source buttons, but an upload doesn't: a newer choice makes
  // the older upload's answer obsolete.
  return (
    <ToolCard number="01" title={t('section_source')}>
      <p className="audio-tool-hint">{t('source_hint')}</p>
      <div className="mixer-source-buttons">
        <button
          type="button"
          className="button button--small"
          disabled={separating}
          onClick={mixer.sources.openPicker}
        >
          {t('source_import')}
        </button>
        <button type="button" className="button button--small" disabled={separating} onClick={chooser.open}>
          {t('source_upload')}
        </button>
        <input {...chooser.inputProps} aria-label={t('source_upload')} />
      </div>
      {pendingSource && <PendingSourceCard mixer={mixer} title={pendingSource.title} />}
      {unreadGroupId && <LoadFailed small text={t('err_load')} onRetry={openUnread} />}
      <StatusLine text={sepStatus} busy={separating || uploading} />
      {hasOffer && (
        <button type="button" className="button button--small" onClick={mixer.sources.openOffer}>
          {t('sep_open')}
        </button>
      )}
      <MusicCapabilityStatus capability={capabilities.audio_stem_separation} />
      {showGroupPicker && <GroupPicker mixer={mixer} />}
    </ToolCard>
  );
}
