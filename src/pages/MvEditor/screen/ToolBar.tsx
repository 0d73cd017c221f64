import { useTranslation } from 'react-i18next';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import type { EditorTextKey } from '../editorApi';
import { useEditor, useEditorFields } from '../store/useEditor';
import { MvEditorIcon, type MvEditorIconName } from './MvEditorIcon';
import './ToolBar.css';

const TOOLS = ['edit', 'transition', 'subtitle'] as const;
const EDIT_MODES = [
  { mode: 'split', labelKey: 'split_clip_short' },
  { mode: 'stretch', labelKey: 'stretch_clip' },
] as const;

export function ToolBar() {
  const { t } = useTranslation('aiMvVideo');
  const { openTool, set } = useEditor();
  const { tool, editMode } = useEditorFields('tool', 'editMode');

  const toolButton = (
    icon: MvEditorIconName,
    labelKey: EditorTextKey,
    isPressed: boolean,
    onClick: () => void,
  ) => (
    <button key={icon} type="button" className="mv-editor-tool" aria-pressed={isPressed} onClick={onClick}>
      <MvEditorIcon name={icon} />
      {t(labelKey)}
    </button>
  );

  return (
    <nav className="mv-editor-toolbar" aria-label={t('mv_editor_title')}>
      <BackButton label={t('editor_tools_back')} disabled={!tool} onClick={() => openTool(null)} />
      {tool === 'edit'
        ? EDIT_MODES.map(({ mode, labelKey }) =>
            toolButton(mode, labelKey, mode === editMode, () => set({ editMode: mode })),
          )
        : TOOLS.map((name) => toolButton(name, `editor_tool_${name}`, name === tool, () => openTool(name)))}
    </nav>
  );
}
