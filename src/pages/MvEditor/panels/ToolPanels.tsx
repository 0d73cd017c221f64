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
  const { tool, editMode, cueHeld } = useEditorFields('tool', 'editMode', 'cueHeld');
  const area = useRef<HTMLElement>(null);
  const revealedTool = useRef<typeof tool>(null);

  useEffect(() => {
    // While a subtitle is touched, scrolling would move the stage away from the finger.
    if (cueHeld || revealedTool.current === tool) return;
    revealedTool.current = tool;
    if (tool)
      return afterTwoFrames(() => area.current?.scrollIntoView({ behavior: 'smooth', block: 'start' }));
  }, [tool, cueHeld]);

  if (!tool) return null;
  const Panel = PANELS[tool === 'edit' ? editMode : tool];
  return (
    <section ref={area} className="mv-editor-panel" data-tool={tool}>
      <Panel />
    </section>
  );
}
