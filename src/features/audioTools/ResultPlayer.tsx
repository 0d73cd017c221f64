import type { ComponentProps, ReactNode } from 'react';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import './ResultPlayer.css';

interface ResultPlayerProps extends Pick<ComponentProps<'audio'>, 'src' | 'onError'> {
  name: string;
  tag?: ReactNode;
}

/** A named result with a player. It has no download button, because the file is in the vault. */
export function ResultPlayer({ name, tag, ...audio }: ResultPlayerProps) {
  return (
    <div className="result-player">
      <strong dir="auto">{name}</strong>
      {tag && <span className="result-player-tag">{tag}</span>}
      <audio
        {...audio}
        onPlay={(event) => takeAudioFocus(event.currentTarget)}
        aria-label={name}
        controls
        controlsList="nodownload noplaybackrate"
        preload="metadata"
      />
    </div>
  );
}
