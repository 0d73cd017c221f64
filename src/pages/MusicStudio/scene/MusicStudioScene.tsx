import { useEffect, useState } from 'react';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { STAGE } from '../model/stage';
import { STUDIO_TOOLS, type StudioTool } from '../model/tools';
import { MusicStudioEntry } from './MusicStudioEntry';
import { StudioBackdrop } from './StudioBackdrop';
import './MusicStudioScene.css';

/** The poster of the four tools, drawn at a fixed size and scaled by the page's `--stage-scale`. */
export function MusicStudioScene({ onNav }: { onNav: (tool: StudioTool) => void }) {
  // The pieces have to be drawn scattered once for their transitions to start from there.
  const [entering, setEntering] = useState(true);
  useEffect(() => {
    const frame = requestAnimationFrame(() => setEntering(false));
    return () => cancelAnimationFrame(frame);
  }, []);

  return (
    <div className="studio-stage" style={STAGE}>
      <StudioBackdrop />
      <span className="studio-label">Tamiro</span>
      {STUDIO_TOOLS.map((tool, index) => (
        <MusicStudioEntry
          key={tool.id}
          tool={tool}
          seed={index + 1}
          entering={entering}
          onOpen={() => onNav(tool)}
        />
      ))}
      <BackButton className="studio-back" data-bottom-bar icon={<BackIcon size={14} />}>
        BACK
      </BackButton>
    </div>
  );
}
