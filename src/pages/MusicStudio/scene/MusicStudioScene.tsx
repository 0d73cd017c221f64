import { useEffect, useState } from 'react';
import { STAGE } from '../model/stage';
import { STUDIO_TOOLS, type StudioTool } from '../model/tools';
import { MusicStudioEntry } from './MusicStudioEntry';
import { StudioBackdrop } from './StudioBackdrop';
import './MusicStudioScene.css';

interface MusicStudioSceneProps {
  onNav: (tool: StudioTool) => void;
  onBack: () => void;
}

/** The poster of the four tools, drawn at a fixed size and scaled by the page's `--stage-scale`. */
export function MusicStudioScene({ onNav, onBack }: MusicStudioSceneProps) {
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
      <button type="button" className="studio-back" data-bottom-bar onClick={onBack}>
        <svg width="6" height="10" fill="none" stroke="currentColor" strokeWidth="1.2" aria-hidden="true">
          <path d="M5 1 1 5l4 4" />
        </svg>
        BACK
      </button>
    </div>
  );
}
