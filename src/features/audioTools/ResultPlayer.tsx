import type { ComponentProps, ReactNode } from 'react';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import './ResultPlayer.css';

interface ResultPlayerProps extends Pick<ComponentProps<'audio'>, 'src' | 'onError'> {
  name: string;
  tag?: ReactNode;
}

/** A named result to listen to. Its file is in the vault, so there is no download here. */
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
