/*
 * Lets the user pick a song or video from the loaded candidates, adjust the excerpt and confirm
 * it. The candidates and the shot's clip settings yield an initial selection, which then lives in
 * this component until it is confirmed or the dialog is closed. Choosing another row replaces the
 * whole selection, and the excerpt fields edit it in place. Confirmation hands it to
 * confirmReferenceMedia together with the settings it was made for.
 */
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { Dialog } from '@/components/overlays/Dialog';
import { imageLoadingProps } from '@/features/mv/imageLoading';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { formatDurationMs } from '@/services/mv/model/formatters';
import type { MvMediaType } from '@/services/mv/model/generation/referenceAssets';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { settingFor, videoModelOf } from '../clips/selectors';
import { ActionButton } from '../controls/ActionButton';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { ExcerptFields } from './ExcerptFields';
import {
  initialSelection,
  type MvReferenceMediaCandidate,
  type ReferenceMediaSelection,
  selectCandidate,
  suggestedMaxSeconds,
} from './excerpts';
import { closeMaterialPicker } from './materialRequests';
import { confirmReferenceMedia, loadReferenceMediaCandidates } from './referenceMedia';
import './materialDialogs.css';

/**
 * The keys are the source types a candidate can have. A new source type needs a label here, since
 * the rows look theirs up without a fallback.
 */
const SOURCE_LABELS = {
  project_song: 'video_project_song',
  music_vault: 'music_vault',
  mv_material: 'video_mv_material_vault',
  mv_work: 'video_mv_work_vault',
} as const;

interface CandidateRowProps {
  candidate: MvReferenceMediaCandidate;
  /**
   * A symbol shown in place of the poster when the candidate has none. It is hidden from screen
   * readers, as is the poster.
   */
  sign: string;
  isChosen: boolean;
  onChoose(): void;
}

function CandidateRow({ candidate, sign, isChosen, onChoose }: CandidateRowProps) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <button type="button" className="mv-material-row" aria-pressed={isChosen} onClick={onChoose}>
      <span className="mv-material-sign" aria-hidden="true">
        {candidate.posterUrl ? <img src={candidate.posterUrl} alt="" {...imageLoadingProps()} /> : sign}
      </span>
      <span>
        <strong>{candidate.title}</strong>
        <small>
          {t(SOURCE_LABELS[candidate.sourceType])} · {formatDurationMs(candidate.durationMs)}
        </small>
      </span>
    </button>
  );
}

/** For choosing a song or a video, and the excerpt of it that guides a clip. */
export function ReferenceMediaPicker({
  storyboard,
  mediaType,
}: {
  storyboard: MvStoryboard;
  mediaType: MvMediaType;
}) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { song, videoModels, storyboardAssetBusy, storyboardError } = useCells(
    'song',
    'videoModels',
    'storyboardAssetBusy',
    'storyboardError',
  );
  const setting = useWorkspaceState((state) => settingFor(state, storyboard));
  // The memo matters for more than speed: the effect below depends on this object. If it were new
  // on each render, the effect would keep resetting the selection and undo what the user has just
  // typed.
  const use = useMemo(
    () => ({ mediaType, storyboard, setting, model: videoModelOf({ videoModels }, setting) }),
    [mediaType, storyboard, setting, videoModels],
  );
  const {
    data: candidates,
    loading,
    error,
    reload,
  } = useLatestLoad(mediaType, () => loadReferenceMediaCandidates(mediaType, song));
  // Null until there is a candidate, which hides the excerpt fields and disables the confirm
  // button. The chosen row is found by comparing objects, so the selection must hold a candidate
  // from the loaded list and not a copy.
  const [selection, setSelection] = useState<ReferenceMediaSelection | null>(null);

  // Starts over when the candidates arrive, and also when the shot, its setting or the video
  // models change, because the suggested length depends on them. Edits made before such a change
  // are dropped.
  useEffect(() => setSelection(initialSelection(use, candidates ?? [])), [use, candidates]);

  const close = () => closeMaterialPicker(workspace);
  // This is the suggested limit for the hint and the fields, not the one by which an excerpt is
  // judged; see allowedSeconds.
  const maxSeconds = suggestedMaxSeconds(use);
  // The retry is offered only if no list has been loaded, so a list that is present stays usable
  // after an error. Confirming is blocked while a material of any shot is being changed, as the
  // busy state holds a single material.
  return (
    <Dialog title={t(`video_select_reference_${mediaType}`)} closeLabel={t('close')} onClose={close}>
      <div className="dialog-body mv-material-dialog">
        <div className="mv-material-list">
          {candidates?.map((candidate) => (
            <CandidateRow
              key={`${candidate.sourceType} ${candidate.id}`}
              candidate={candidate}
              sign={mediaType === 'audio' ? '♪' : '▶'}
              isChosen={candidate === selection?.candidate}
              onChoose={() => setSelection(selectCandidate(use, candidate))}
            />
          ))}
          {Boolean(error) && !candidates && (
            <LoadFailed small text={t('video_reference_media_load_failed')} onRetry={reload} />
          )}
          {!candidates?.length && !error && (
            <p className="ai-mv-hint" role="status">
              {t(loading ? 'video_reference_media_loading' : 'video_reference_media_empty')}
            </p>
          )}
        </div>
        {selection && (
          <ExcerptFields
            mediaType={mediaType}
            selection={selection}
            maxSeconds={maxSeconds}
            onChange={setSelection}
          />
        )}
        <small>
          {use.model?.label || setting.model} · {t('video_reference_media_max', { max: maxSeconds })}
        </small>
        {/* The step's own error line is hidden by this dialog. */}
        <ErrorLine text={storyboardError} />
      </div>
      <div className="dialog-actions">
        <ActionButton onClick={close}>{t('cancel')}</ActionButton>
        <ActionButton
          primary
          disabled={!selection || storyboardAssetBusy !== null}
          onClick={() => selection && confirmReferenceMedia(workspace, use, selection)}
        >
          {t('video_use_material')}
        </ActionButton>
      </div>
    </Dialog>
  );
}
