import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { ToolPage } from '@/features/audioTools/ToolPage';
import { useToolVisit } from '@/features/audioTools/useToolVisit';
import { useBottomNavHeight } from '@/lib/react/useBottomNavHeight';
import { EditorCard } from './screen/EditorCard';
import { ExportCard } from './screen/ExportCard';
import { Guide } from './screen/Guide';
import { SourceCard } from './screen/SourceCard';
import { openStemMixer } from './store/stemMixer';
import { TrackList } from './tracks/TrackList';
import './StemMixerPage.css';

const BOTTOM_BAR_PX = 64;

export default function StemMixerPage() {
  const { t } = useTranslation('stemMixer');
  const [query] = useSearchParams();
  const groupId = query.get('group_id')?.trim() ?? '';
  const mixer = useToolVisit(openStemMixer);
  useBottomNavHeight(BOTTOM_BAR_PX);
  useEffect(() => mixer?.sources.openLinkedGroup(groupId), [mixer, groupId]);

  if (!mixer) return null;
  return (
    <ToolPage title={t('page_title')} subtitle={t('page_title_sub')} accent="purple" headerAction={<Guide />}>
      <SourceCard mixer={mixer} />
      <EditorCard mixer={mixer} />
      <TrackList mixer={mixer} />
      <ExportCard mixer={mixer} />
    </ToolPage>
  );
}
