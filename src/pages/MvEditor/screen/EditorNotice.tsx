import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { useEditorFields } from '../store/useEditor';
import './EditorNotice.css';

/** Placed above the tools, so that it stays visible while a panel is scrolled. */
export function EditorNotice({ onOpenVault }: { onOpenVault: () => void }) {
  const { t } = useTranslation('aiMvVideo');
  const { error, saveError, exported } = useEditorFields('error', 'saveError', 'exported');
  const failure = error || saveError;
  if (failure) return <ErrorLine text={failure} className="mv-editor-notice" />;
  if (!exported) return null;
  return (
    <p className="mv-editor-notice" role="status">
      {t('mv_exported')}
      <button type="button" className="button button--small" onClick={onOpenVault}>
        {t('view_in_vault')}
      </button>
    </p>
  );
}
