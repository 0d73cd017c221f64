import { useEffect, useRef, useState } from 'react';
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
  // While a subtitle is touched, revealing its panel would move the picture away from the finger.
  const [revealedTool, setRevealedTool] = useState<typeof tool>(null);
  if (!cueHeld && revealedTool !== tool) setRevealedTool(tool);

  useEffect(() => {
    if (!revealedTool) return;
    return afterTwoFrames(() => area.current?.scrollIntoView({ behavior: 'smooth', block: 'start' }));
  }, [revealedTool]);

  if (!tool) return null;
  const Panel = PANELS[tool === 'edit' ? editMode : tool];
  return (
    <section ref={area} className="mv-editor-panel" data-tool={revealedTool ?? undefined}>
      <Panel />
    </section>
  );
}
