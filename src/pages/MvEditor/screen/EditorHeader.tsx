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
  const exporting = useEditorState((state) => state.exporting);
  const canExport = useEditorState(({ clips, tasks }) => clips.length > 0 && !isExportUnderWay(tasks));

  return (
    <header className="mv-editor-header">
      <BackButton label={t('back')} onClick={onBack} />
      <button
        type="button"
        className="button button--small button--primary"
        disabled={exporting || !canExport}
        aria-busy={exporting}
        onClick={exportMv}
      >
        <MvEditorIcon name="export" />
        {t('export')}
      </button>
      <IconButton icon="archive" labelKey="creative_vault" onClick={onOpenVault} />
    </header>
  );
}
