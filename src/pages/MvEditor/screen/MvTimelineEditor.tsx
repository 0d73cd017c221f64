import { useEffect, useState } from 'react';
import { ErrorLine } from '@/components/controls/ErrorLine';
import type { MvEditorProject } from '../model/editorProject';
import { ToolPanels } from '../panels/ToolPanels';
import { createEditor } from '../store/editor';
import { EditorContext, useEditorState } from '../store/useEditor';
import { Timeline } from '../timeline/Timeline';
import { EditorHeader } from './EditorHeader';
import { Monitor } from './Monitor';
import { ToolBar } from './ToolBar';
import './MvTimelineEditor.css';

interface MvTimelineEditorProps {
  /** Read once: another branch needs another editor. */
  project: MvEditorProject;
  storyboardDisplayUrls: Readonly<Record<string, string>>;
  onBack: () => void;
  onOpenVault: () => void;
}

function EditorError() {
  const error = useEditorState((state) => state.error || state.saveError);
  return <ErrorLine text={error} className="mv-editor-error" />;
}

export function MvTimelineEditor({
  project,
  storyboardDisplayUrls,
  onBack,
  onOpenVault,
}: MvTimelineEditorProps) {
  const [editor] = useState(() => createEditor(project));
  useEffect(() => editor.start(), [editor]);

  return (
    <EditorContext value={editor}>
      <main className="mv-editor">
        <div className="mv-editor-body">
          <EditorHeader onBack={onBack} onOpenVault={onOpenVault} />
          <Monitor storyboardDisplayUrls={storyboardDisplayUrls} />
          <Timeline storyboardDisplayUrls={storyboardDisplayUrls} />
          <EditorError />
          <ToolPanels />
        </div>
        <ToolBar />
      </main>
    </EditorContext>
  );
}
