/*
 * Assembles the stem mixer page around one mixer object that all cards share. The mixer comes from
 * the tool visit and may be null at first, in which case nothing is rendered. A `group_id` in the
 * address is handed to the mixer's sources once the mixer exists.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { useStore } from 'zustand';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { ToolPage } from '@/features/audioTools/ToolPage';
import { useToolVisit } from '@/features/audioTools/useToolVisit';
import { useBottomNavHeight } from '@/lib/react/useBottomNavHeight';
import { EditorCard } from './screen/EditorCard';
import { ExportCard } from './screen/ExportCard';
import { Guide } from './screen/Guide';
import { SourceCard } from './screen/SourceCard';
import { openStemMixer, type StemMixer } from './store/stemMixer';
import { TrackList } from './tracks/TrackList';
import './StemMixerPage.css';

const BOTTOM_BAR_PX = 64;

/**
 * The store holds the open question, including the action that waits for an answer. Confirming
 * runs that action through `proceed`, while cancelling just sets the question to null, which
 * closes the dialog and drops the action.
 */
function ReplaceQuestion({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const { t: tCommon } = useTranslation('common');
  const question = useStore(mixer.store, (state) => state.question);
  return (
    <ConfirmDialog
      open={question !== null}
      title={t('discard_title')}
      message={t('discard_message')}
      confirmLabel={tCommon('dialog.discard')}
      danger
      onConfirm={() => question?.proceed()}
      onCancel={() => mixer.set({ question: null })}
    />
  );
}

export default function StemMixerPage() {
  const { t } = useTranslation('stemMixer');
  const [query] = useSearchParams();
  const groupId = query.get('group_id')?.trim() ?? '';
  const mixer = useToolVisit(openStemMixer);
  useBottomNavHeight(BOTTOM_BAR_PX);
  // This runs again when the mixer or the id changes, and whatever `openLinkedGroup` returns
  // becomes the effect's cleanup. It stands before the early return because hooks must run in the
  // same order on each render.
  useEffect(() => mixer?.sources.openLinkedGroup(groupId), [mixer, groupId]);

  if (!mixer) return null;
  return (
    <ToolPage title={t('page_title')} subtitle={t('page_title_sub')} accent="purple" headerAction={<Guide />}>
      <SourceCard mixer={mixer} />
      <EditorCard mixer={mixer} />
      <TrackList mixer={mixer} />
      <ExportCard mixer={mixer} />
      <ReplaceQuestion mixer={mixer} />
    </ToolPage>
  );
}
