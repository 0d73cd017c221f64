import { useEffect, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import type { MvEditorProject } from '../model/editorProject';
import { type EditorView, viewOf } from '../model/editorState';
import { ToolPanels } from '../panels/ToolPanels';
import { watchChangesElsewhere } from '../store/autosave';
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
  /** Where an editor of the same cut was left; only read when mounted, too. */
  view?: EditorView;
  storyboardDisplayUrls: Readonly<Record<string, string>>;
  onChangedElsewhere: (view: EditorView) => void;
  onBack: () => void;
  onOpenVault: () => void;
}

export function MvTimelineEditor({
  project,
  view,
  storyboardDisplayUrls,
  onChangedElsewhere,
  onBack,
  onOpenVault,
}: MvTimelineEditorProps) {
  const [editor] = useState(() => createEditor(project, view));
  useEffect(() => editor.start(), [editor]);
  const changed = useLatest(onChangedElsewhere);
  useEffect(
    () => watchChangesElsewhere(editor, () => changed.current(viewOf(editor.get()))),
    [editor, changed],
  );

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
