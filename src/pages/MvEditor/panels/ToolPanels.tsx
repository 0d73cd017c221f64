import { useEffect, useRef } from 'react';
import { afterTwoFrames } from '@/lib/async/frames';
import { useEditorFields } from '../store/useEditor';
import { MvClipEditPanel } from './MvClipEditPanel';
import { MvStretchPanel } from './MvStretchPanel';
import { MvSubtitlePanel } from './MvSubtitlePanel';
import { MvTransitionPanel } from './MvTransitionPanel';
import './ToolPanels.css';

const PANELS = {
  split: MvClipEditPanel,
  stretch: MvStretchPanel,
  transition: MvTransitionPanel,
  subtitle: MvSubtitlePanel,
};

export function ToolPanels() {
  const { tool, editMode } = useEditorFields('tool', 'editMode');
  const area = useRef<HTMLElement>(null);

  useEffect(() => {
    if (tool)
      return afterTwoFrames(() => area.current?.scrollIntoView({ behavior: 'smooth', block: 'start' }));
  }, [tool]);

  if (!tool) return null;
  const Panel = PANELS[tool === 'edit' ? editMode : tool];
  return (
    <section ref={area} className="mv-editor-panel" data-tool={tool}>
      <Panel />
    </section>
  );
}
