import { useTranslation } from 'react-i18next';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { isExportUnderWay } from '../model/placement';
import { useEditor, useEditorState } from '../store/useEditor';
import { IconButton } from './IconButton';
import { MvEditorIcon } from './MvEditorIcon';
import './EditorHeader.css';

export function EditorHeader({ onBack, onOpenVault }: { onBack: () => void; onOpenVault: () => void }) {
  const { t } = useTranslation('aiMvVideo');
  const { exportMv } = useEditor();
  const isExporting = useEditorState(({ exporting, tasks }) => exporting || isExportUnderWay(tasks));
  const hasClips = useEditorState(({ clips }) => clips.length > 0);

  return (
    <header className="mv-editor-header">
      <BackButton label={t('back')} onClick={onBack} />
      <button
        type="button"
        className="button button--small button--primary"
        disabled={isExporting || !hasClips}
        aria-busy={isExporting}
        onClick={exportMv}
      >
        <MvEditorIcon name="export" />
        {t(isExporting ? 'exporting' : 'export')}
      </button>
      <IconButton icon="archive" labelKey="creative_vault" onClick={onOpenVault} />
    </header>
  );
}
