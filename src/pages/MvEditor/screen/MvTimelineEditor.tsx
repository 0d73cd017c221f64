import { useEffect, useState } from 'react';
import type { MvEditorProject } from '../model/editorProject';
import { ToolPanels } from '../panels/ToolPanels';
import { createEditor } from '../store/editor';
import { EditorContext } from '../store/useEditor';
import { Timeline } from '../timeline/Timeline';
import { EditorHeader } from './EditorHeader';
import { EditorNotice } from './EditorNotice';
import { Monitor } from './Monitor';
import { ToolBar } from './ToolBar';
import './MvTimelineEditor.css';

interface MvTimelineEditorProps {
  /** Only read when mounted: another branch needs another editor. */
  project: MvEditorProject;
  storyboardDisplayUrls: Readonly<Record<string, string>>;
  onBack: () => void;
  onOpenVault: () => void;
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
      <main className="mv-editor" data-ratio={project.ratio}>
        <EditorHeader onBack={onBack} onOpenVault={onOpenVault} />
        <div className="mv-editor-body">
          <Monitor storyboardDisplayUrls={storyboardDisplayUrls} />
          <Timeline storyboardDisplayUrls={storyboardDisplayUrls} />
          <ToolPanels />
        </div>
        <EditorNotice onOpenVault={onOpenVault} />
        <ToolBar />
      </main>
    </EditorContext>
  );
}
